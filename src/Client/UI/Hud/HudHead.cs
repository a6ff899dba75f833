namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/Left_Top")] public HudHead Head;

    // The part is null until the screen has loaded.
    public void FlushVipInfo() => Head?.FlushVipInfo();

    /// <inheritdoc cref="HudHead.SetSkinRed"/>
    public void SetSkinRed() => Head.SetSkinRed();

    /// <summary>Whether the player has reached that stage; if not, a toast says so.</summary>
    public bool IsFunctionUnlock(int levelId)
    {
        bool isOpen = LevelGameData.I.CanToDoByGameLevel(levelId);
        if (!isOpen) FloatTips.FloatMsg(LocalizationMgr.Format("DIZI_37", levelId));
        return isOpen;
    }
}

/// <summary>The upper left corner, with the player's portrait and the VIP badge.</summary>
public sealed class HudHead(SceneObject root) : HudPart(root)
{
    [PopupField("Head")] SceneObject headObj;
    [PopupField("Head")] MainHeadWidget headWidget;
    [PopupField("Head/Name")] Text playerName;
    [PopupField("SettingBtn")] SceneObject settingBtn;
    [PopupField("VipBtn/Button")] BtnDescWidget vipBtn;
    [PopupField("Red")] RedWidget skinRed;

    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    public override void Refresh()
    {
        headObj.Active = MenuOepnUtils.PlayerHeadOpenState;
        settingBtn.Active = !headObj.Active && MenuOepnUtils.IsPassFirstGameLevel;
        SetFlushData();
        FlushVipInfo();
        SetSkinRed();
    }

    /// <summary>Updates the player's name, level, power and stamina. The portrait updates itself.</summary>
    [PopupEvent(TEventType.MainCitySkillLevelUp)]
    [PopupEvent(TEventType.GoldChange)]
    [PopupEvent(TEventType.PlayerChangeAvatar)]
    [PopupEvent(TEventType.PlayerChangeName)]
    [PopupEvent(TEventType.PlayerPowerChange)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    public void SetFlushData()
    {
        var player = LPlayer.I;
        headObj.Child("Power").Active = player.TotalPower != 0;
        headObj.Child("headbg").Active = player.TotalPower != 0;
        playerName.Value = player.PlayerName;

        headWidget.ShowPlayer();
        Hud.OnRefreshSkinRed();
    }

    [PopupEvent(TEventType.VipInfoChanged)]
    public void FlushVipInfo()
    {
        bool isOpen = LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Show_ui_vip) && IsOpen("Unlock_vip");
        vipBtn.SetRootVisible(isOpen);
        if (!isOpen || VipGameData.I.GetSelfVipInfo() is not { } vip) return;

        vipBtn.SetData($"VIP{vip.vipLv}");
        vipBtn.SetRedData(!vip.isGetFree);
    }

    /// <summary>Shows the number of new items in the profile: skins, replies from the help desk and friend requests.</summary>
    [PopupEvent(TEventType.AIHelpTip)]
    [PopupEvent(TEventType.FriendApplyListRefresh)]
    [PopupEvent(TEventType.RefreshSkinRed)]
    public void SetSkinRed() =>
        skinRed.SetData(ShopSkinMgr.I.GetSkinRedCount() + AIhelpService.Instance.UnReadMessageCount + LFriend.I.MyApplyList.Count);

    protected override void OnLoad()
    {
        headWidget.SetClickHead(_ => OnClickHead());
        vipBtn.SetBtnClickCallBack(VipManager.I.OpenVip);
        if (Q5R8Config.I.OpenOldHUDMenu) return;

        settingBtn.OnClick(OnClickSettingBtn);
        rootObj.Child("MailBtn").OnClick(OnClickHead);
    }

    static void OnClickHead()
    {
        if (!IsTutorialDone || WndMgr.IsUIShow<UIChat>()) return;

        PopupManager.I.ShowLayer<UIPlayerMain>();
        EventMgr.FireEvent(TEventType.HideTriggerGuide, "");
    }

    static void OnClickSettingBtn()
    {
        if (!IsTutorialDone) return;

        PopupManager.I.ShowPanel<UISet>(new UISetData());
        BILog.UserClick("UIManager.ClickSetUpBtn", "UIManager", "SettingPanel", isModuleBI: false);
    }
}
