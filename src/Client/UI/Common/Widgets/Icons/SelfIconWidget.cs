namespace UI;

/// <summary>The player's own head, which follows every change until it is destroyed.</summary>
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

    /// <summary>Called when a part of the shop has changed. The lasting month card brings the frame.</summary>
    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnShopModule(ShopModuleEnum module)
    {
        if (module == ShopModuleEnum.MonthCard) RefreshData();
    }
}
