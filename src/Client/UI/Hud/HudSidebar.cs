namespace UI;

public enum MainUIRightSidebarStatus { Unfold, Fold }

public sealed partial class UIMainPopup
{
    [PopupField("content/Right_Buttom")] public HudSidebar Sidebar;

    public void OnNumMailRedPointRefresh() => Sidebar.OnNumMailRedPointRefresh();

    public void RefreshRedData()
    {
        if (!IsShow) return;

        Chest.Refresh();
        Sidebar.RefreshRedData();
    }

    /// <inheritdoc cref="HudSidebar.GetMyPowerPlace"/>
    public void UpdateRankBtnText() => Sidebar.GetMyPowerPlace();
}

/// <summary>
/// The column of buttons on the right edge, which can be folded into one. On a wide screen, it is a row beside the menu and is never
/// folded.
/// </summary>
public sealed class HudSidebar(SceneObject root) : HudPart(root)
{
    /// <summary>The path of the events' button in the main screen, for guides.</summary>
    public const string EventsButton = "content/Right_Buttom/ActivityBtn/Button";

    const int MaxBagCount = 99;
    const int MaxShownRank = 1000;

    [PopupField("")] Canvas canvas;
    [PopupField("MassAndAlliacne")] LayoutGroup allianceButtons;
    [PopupField("button_top/btn_increase")] SceneObject topUnFoldBtn;
    [PopupField("button_top/btn_shrink")] SceneObject topFoldBtn;
    [PopupField("button_down/btn_increase")] SceneObject bottomUnFoldBtn;
    [PopupField("button_down/btn_increase/red/Text")] Text bottomUnFoldBtnRedText;
    [PopupField("button_down/btn_shrink")] SceneObject bottomFoldBtn;
    [PopupField("MailBtn")] SceneObject mailBtnBottom;
    [PopupField("MailBtn/Tip/Text")] Text mailBtnRedPointNumBottom;
    [PopupField("BagBtn")] SceneObject bagBtn;
    [PopupField("BagBtn/red/Text")] Text bagRedNum;
    [PopupField("RankBtn")] SceneObject rankBtn;
    [PopupField("RankBtn/Button/Text")] Text rankText;
    [PopupField("ActivityBtn")] SceneObject activityBtnRoot;
    [PopupField("ActivityBtn/red/Text")] Text activityRedNum;

    MainUIRightSidebarStatus curSideBarStatus;

    bool IsFolded => !Screen.IsWide && curSideBarStatus == MainUIRightSidebarStatus.Fold;

    static bool HasMail => IsOpen("UnlockMailBtn");

    static bool HasTasks =>
        IsOpen("ChapterQuestOpenLV") && LSwitchMgr.I.IsFunctionOpen(SwitchConfig.ChapterQuest) && IsOpen("UnlockDailyQuestBtn");

    static bool HasActivities => MenuOepnUtils.ActivityCenterOpenState && ActivityMgr.I.ActiveActCount > 0;

    public void OnSwitchSiderBarStatus(bool isFold)
    {
        curSideBarStatus = isFold ? MainUIRightSidebarStatus.Fold : MainUIRightSidebarStatus.Unfold;
        OnUpdateRightSidebarBtnsShow();
    }

    [PopupEvent(TEventType.RefreshMainUIRightSidebar)]
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    [PopupEvent(TEventType.AllianceJoining)]
    [PopupEvent(TEventType.AllianceExitSuccess)]
    public void OnUpdateRightSidebarBtnsShow()
    {
        canvas.OverrideSorting = Screen.IsWide;
        canvas.SortingOrder = HudMenu.AboveMenuOrder;
        ShowButtons();
        ShowHandles();
    }

    [PopupEvent(TEventType.NumMailUnreadChanged)]
    public void OnNumMailRedPointRefresh()
    {
        ShowCount(mailBtnRedPointNumBottom, LMail.I.GetMailRedPointNum());
        OnUpdateRightSidebarBtnsShow();
    }

    [PopupEvent(TEventType.ActvListNtf)]
    [PopupEvent(TEventType.RefreshActvRedPoint)]
    [PopupEvent(TEventType.UpdateAllTechList)]
    public void RefreshActivtyRedNum()
    {
        ShowCount(activityRedNum, ActivityMgr.I.GetRedNum());
        OnUpdateRightSidebarBtnsShow();
    }

    /// <summary>Refreshes the buttons and the bag's dot.</summary>
    [PopupEvent(TEventType.ShopRed)]
    [PopupEvent(TEventType.OnNestGuardDailyTreauseTimesNtf)]
    public void RefreshRedData()
    {
        OnUpdateRightSidebarBtnsShow();
        ShopBagMgr.I.CheckRedNotify(out int count);
        ShowCount(bagRedNum, Math.Min(count, MaxBagCount));
    }

    public override void Refresh()
    {
        RefreshActivtyRedNum();
        OnNumMailRedPointRefresh();
        RefreshRedData();
    }

    public override void OnTabSelected()
    {
        OnNumMailRedPointRefresh();
        GetMyPowerPlace();
    }

    /// <summary>Shows the player's rank by power below the ranking button.</summary>
    [PopupEvent(TEventType.RankListAck)]
    public void GetMyPowerPlace()
    {
        if (RankNewMgr.I.GetSelfRank(RankTypePower) is { } own)
            rankText.Value = own.place > MaxShownRank ? $"{MaxShownRank}+" : $"{own.place}";
    }

    protected override void OnLoad()
    {
        bagBtn.Child("BagBtn").OnClick(() => ShopMgr.I.OpenShopPanel(ShopTabEnum.Bag, isScrollEnd: false));
        rankBtn.Child("Button").OnClick(OnClickRankBtn);
        activityBtnRoot.Child("Button").OnClick(() => UIActivityMain.Open(null));
        if (Q5R8Config.I.OpenOldHUDMenu) return;

        mailBtnBottom.OnClick(OnClickMailBottomBtn);
        topFoldBtn.OnClick(() => OnSwitchSiderBarStatus(isFold: true));
        bottomFoldBtn.OnClick(() => OnSwitchSiderBarStatus(isFold: true));
        topUnFoldBtn.OnClick(() => OnSwitchSiderBarStatus(isFold: false));
        bottomUnFoldBtn.OnClick(() => OnSwitchSiderBarStatus(isFold: false));
    }

    protected override void OnShown() => GetMyPowerPlace();

    void OnClickRankBtn()
    {
        if (CheckIsOpen("RankUnlockLevel")) PopupManager.I.ShowLayer<UIRanking>();
        Hud.CloseMenu();
    }

    void OnClickMailBottomBtn()
    {
        if (!IsTutorialDone || !CheckIsOpen("UnlockMailBtn")) return;

        PopupManager.I.ShowLayer<UIMail>();
        Hud.CloseMenu();
    }

    /// <summary>Shows the buttons that the player has unlocked. A folded column keeps one.</summary>
    void ShowButtons()
    {
        Hud.Controls.BtnTask.Active = HasTasks;
        bagBtn.Active = IsFolded ? !HasTasks : IsOpen("Unlock_Backpack");
        mailBtnBottom.Active = !IsFolded && HasMail;
        rankBtn.Active = !IsFolded && IsOpen("RankUnlockLevel");
        activityBtnRoot.Active = !IsFolded && HasActivities;

        // While the column below is still short, two buttons side by side would cover the trials at the road.
        allianceButtons.Kind = Screen.IsWide || IsOpen("RankUnlockLevel") ? LayoutKind.Columns : LayoutKind.Rows;
    }

    /// <summary>
    /// Shows the buttons that fold and unfold the column. While it is folded, the numbers on the red dots of mail and events are added up.
    /// </summary>
    void ShowHandles()
    {
        SceneObject[] column = [Hud.Controls.BtnTask, bagBtn, mailBtnBottom, rankBtn, activityBtnRoot];
        bool canFold = !Screen.IsWide && !IsFolded && Array.Exists(column, button => button.Active);
        topFoldBtn.Active = canFold;
        bottomFoldBtn.Active = canFold;
        topUnFoldBtn.Active = IsFolded && HasTasks;
        bottomUnFoldBtn.Active = IsFolded;

        int letters = HasMail ? LMail.I.GetMailRedPointNum() : 0;
        int events = HasActivities ? ActivityMgr.I.GetRedNum() : 0;
        ShowCount(bottomUnFoldBtnRedText, letters + events);
    }
}
