/*
 * Fills the head block, the VIP badge and the research counter, and sets up the click handlers of
 * the main screen. InitMainFlush and InitMainClick create the widgets, so they have to run before
 * SetFlushData, FlushVipInfo and SetMainClickData, which use them unchecked. Events then call the
 * refresh methods again, while OnBuildBtnStatusUpdate limits its own pace and remembers what it
 * last wrote. ClearMainFlush is the counterpart at the end.
 */
using Game.Data;
using static UI.MainMenuConst;
using Formation = Dizi.Game.Data.GameData;

namespace UI;

// The upper left corner: the player's head, the VIP badge and the research queues.
public sealed partial class UIMainPopup
{
    /// <summary>
    /// The pause is compared with differences of GameTime.Time, so it must use the same unit.
    /// </summary>
    const int VipSwitch = 32, BuildRefreshPause = 1001;

    /// <summary>
    /// One key per queue; the number of keys is the most queues the counter can show.
    /// </summary>
    static readonly string[] BuildQueueKeys = ["Unlock_build_Queue1", "Unlock_build_Queue2", "Unlock_build_Queue3"];

    [PopupField("content/Left_Top/Head")] SceneObject _headObj;
    [PopupField("content/Left_Top/Head/Name")] Text playerName;
    [PopupField("content/Left_Top/SettingBtn")] SceneObject _settingBtn;
    [PopupField("content/MainBtns/btns/BG/SkinObjs")] SceneObject SkinBtnSceneObject;
    [PopupField("content/MainBtns/btns/BG/SkinObjs/ChangeSkinBtn/red/Text")] Text skinRedNum;

    MainHeadWidget headWidget = null!;
    MainAdEventWidget adEventWidget = null!;
    BtnDescWidget vipBtn = null!;
    /// <summary>
    /// Lights up when skins and help desk messages add up to more than zero, so either is enough.
    /// </summary>
    RedWidget skinRed = null!;

    /// <summary>Server time of the last look at the research queues.</summary>
    long checkBuildBtnCdTime;
    (int Busy, int Open) shownQueues = (-1, -1);

    /// <summary>Whether the player has reached that stage; if not, a toast says so.</summary>
    public bool IsFunctionUnlock(int levelId)
    {
        bool isOpen = GameData.I.LevelData.CanToDoByGameLevel(levelId, false);
        if (!isOpen) FloatTips.FloatMsg(LocalizationMgr.Format("DIZI_37", levelId));
        return isOpen;
    }

    /// <summary>Fills the head block.</summary>
    public void SetFlushData()
    {
        var player = LPlayer.I;
        // A power of 0 hides both the number and its background.
        _headObj.Child("headbg").Active = _headObj.Child("Power").Active = player.TotalPower != 0;
        playerName.Value = player.PlayerName;

        PlayerAssetsMgr.I.GetShowAction(out long stamina, out long most);
        string power = Game.Utils.ResourceUtils.GetResourceShowStr(player.TotalPower, 1, 0);
        // The last value is the stamina bar: 60 of 120 gives 0.5. A limit of 0 gives an empty bar
        // instead of a division by zero.
        headWidget.SetData(player.AvatarCfgID, player.FrameId, $"{LSkill.I.GetMainCityLevel()}", power, most > 0 ? (float)stamina / most : 0);
        OnRefreshSkinRed();
    }

    public void FlushVipInfo()
    {
        bool isOpen = LSwitchMgr.I.IsFunctionOpen(VipSwitch) && IsOpen("Unlock_vip");
        // Visibility is set before the data is looked up, so an unlocked badge shows even while
        // its info is missing and then keeps its former text.
        vipBtn.SetRootVisible(isOpen);
        if (!isOpen || GameData.I.vipGameData.GetSelfVipInfo() is not { } vip) return;

        vipBtn.SetData($"VIP{vip.vipLv}");
        // The dot stays until the free gift has been taken.
        vipBtn.SetRedData(!vip.isGetFree);
    }

    public void OnRefreshSkinRed() => ShowCount(skinRedNum, ShopSkinMgr.I.GetSkinRedCount());

    /// <summary>The dot on the head: new skins, or an answer from the help desk.</summary>
    public void SetSkinRed() => skinRed.SetData(ShopSkinMgr.I.GetSkinRedCount() + AIhelpService.Instance.UnReadMessageCount > 0);

    static void OnClickHead()
    {
        // The head does not react during the tutorial or while the chat is showing.
        if (!IsTutorialDone || WndMgr.IsUIShow<UIChat>()) return;

        PopupManager.I.ShowLayer<UIPlayerMain>();
        EventMgr.FireEvent(TEventType.HideTriggerGuide);
    }

    static void OnClickSettingBtn()
    {
        if (!IsTutorialDone) return;

        PopupManager.I.ShowPanel<UISet>(new UISetData());
        BILog.UserClick("UIManager.ClickSetUpBtn", "UIManager", "SettingPanel");
    }

    void InitMainClick()
    {
        vipBtn = new BtnDescWidget(sceneObject.Child("content/Left_Top/VipBtn/Button"));
        vipBtn.SetBtnClickCallBack(VipManager.I.OpenVip);
        adEventWidget = new MainAdEventWidget(sceneObject.Child("content/Left_Top/Grid/AdShopEventObj/AdShopEvent"));
        mWidget.BtnBuild.OnClick(OnBtnBuildClick);
        SkinBtnSceneObject.Child("ChangeSkinBtn").OnClick(() => PopupManager.I.ShowPanel<UIChangeSkin>());
        _chapterTaskNode.Child("TouchNode").OnClick(OnClickChapterTask);

        // Creates the shop widget, the shortcut list and the timed gift button that
        // SetMainClickData relies on.
        InitGiftButtons();
        InitWorldButtons();
    }

    void SetMainClickData()
    {
        ShowWorldType();
        FlushChangeShow();
        RefreshSomeNodeVis();
        FlushVipInfo();
        SetIceBtnShow();
    }

    void InitMainFlush()
    {
        headWidget = new MainHeadWidget(_headObj);
        // The handler needs nothing from the widget's argument, hence the discard.
        headWidget.SetClickHead(_ => OnClickHead());
        skinRed = new RedWidget(sceneObject.Child("content/Left_Top/Red"));
        InitSidebar();
    }

    void ClearMainFlush()
    {
        headWidget.Clear();
        protectWidget.Clear();
        rallyTroopTips?.Dispose();
        // Set to null so that later events, such as leaving the alliance, skip the tips instead of
        // refreshing disposed ones.
        rallyTroopTips = null;
    }

    void OnClickMainChat()
    {
        // The tutorial blocks the click silently, while a chat that is still locked tells the
        // player why.
        if (!IsTutorialDone || !IsOpenOrSayWhy("UnlockChatBtn")) return;

        WndMgr.Show<UIChat>();
        LeaveMenuAndGuide();
    }

    void OnBtnBuildClick()
    {
        PopupManager.I.ShowDialog<UIBuildingTechQueue>(new UIBuildingTechQueue.CreateData { TechTypeID = 0 });
        CloseMenu();
    }

    void LeaveMenuAndGuide()
    {
        CloseMenu();
        EventMgr.FireEvent(TEventType.HideTriggerGuide);
    }

    /// <summary>Counts the busy research queues, about once a second; a free one with something to research gets a dot.</summary>
    void OnBuildBtnStatusUpdate()
    {
        // The absolute difference also lets the check run when the server time has jumped
        // backwards; otherwise it would wait until the old time was reached again.
        if (curBtnKey is not (CITY or TRAIN) || Math.Abs(GameTime.Time - checkBuildBtnCdTime) < BuildRefreshPause) return;

        // Noted before the unlock check, so a hidden button is also looked at only once per pause.
        checkBuildBtnCdTime = GameTime.Time;
        mWidget.BtnBuild.Active = IsOpen("Unlock_build_Show");
        if (!mWidget.BtnBuild.Active) return;

        int busy = 0, open = 0;
        foreach (string key in BuildQueueKeys)
        {
            if (!IsOpen(key)) continue;
            // The index counts open queues, not keys: if only the first and third are open, they
            // are read as 0 and 1. A queue without info, or with a zero in either field, counts as
            // free.
            if (Formation.BuildingTech.GetTechLevelUpInfo(open++) is { endStamp: not 0, techTp: not 0 }) busy++;
        }

        // Rewrites the text only on a change. The initial (-1, -1) matches no real count, so the
        // first pass always writes, for example "1 / 2".
        if (shownQueues != (busy, open)) mWidget.TextBuild.Value = $"{busy} / {open}";
        shownQueues = (busy, open);
        // With all open queues busy the search for something to research is skipped.
        mWidget.GoRedBuild.Active = busy < open && Formation.BuildingTech.CanUpLevel() != null;
    }
}
