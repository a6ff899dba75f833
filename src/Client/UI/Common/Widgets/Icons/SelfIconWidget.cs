namespace UI;

/// <summary>The player's own portrait, which is kept up to date until it is destroyed.</summary>
public sealed class SelfIconWidget : HeadIconWidget
{
    public SelfIconWidget(SceneObject? root) : base(root) => RefreshData();

    [PopupEvent(TEventType.PlayerChangeAvatar)]
    [PopupEvent(TEventType.PlayerChangeCustomHeadIcon)]
    [PopupEvent(TEventType.PlayerInfoReceived)]
    public void RefreshData()
    {
        var player = LPlayer.I;
        if (player.UseCustomHeadIcon && player.HaveCustomHeadIcon())
            InitData(player.CustomPlayerHead, isSelf: true);
        else
            InitData(player.AvatarCfgID, isSelf: true);
    }

    /// <summary>Called when a part of the shop has changed. The frame comes with the permanent month card.</summary>
    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnShopModuleRefreshed(ShopModuleEnum module)
    {
        if (module == ShopModuleEnum.MonthCard) RefreshData();
    }
}
