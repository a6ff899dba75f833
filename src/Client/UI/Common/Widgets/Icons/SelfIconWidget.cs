namespace UI;

/// <summary>The player's own head, which follows every change until it is destroyed.</summary>
public sealed class SelfIconWidget : HeadIconWidget
{
    public SelfIconWidget(SceneObject? root) : base(root)
    {
        EventMgr.RegisterEvent(TEventType.PlayerChangeAvatar, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.PlayerChangeCustomHeadIcon, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.PlayerInfoReceived, RefreshData, this);
        EventMgr.RegisterEvent(TEventType.ShopModuleRefresh, (ShopModuleEnum module) => OnShopModule(module), this);
        RefreshData();
    }

    public void RefreshData()
    {
        var player = LPlayer.I;
        if (rootObj == null)
            Clear();
        else if (player.UseCustomHeadIcon && player.HaveCustomHeadIcon())
            InitData(player.CustomPlayerHead, isSelf: true);
        else
            InitData(player.AvatarCfgID, isSelf: true);
    }

    public override void Clear()
    {
        EventMgr.UnregisterEvent(this);
        base.Clear();
    }

    /// <summary>Called when a part of the shop has changed. The lasting month card brings the frame.</summary>
    void OnShopModule(ShopModuleEnum module)
    {
        if (module == ShopModuleEnum.MonthCard) RefreshData();
    }
}
