namespace UI;

/// <summary>Home of the player's alliance, above its chat: its name and resources, and buttons for everything in it.</summary>
public sealed partial class AllianceHome(SceneObject root) : UIWidgetBase(root)
{
    const string Buttons = "bg/AllianceBtnPanel/";
    const string Counters = "bg/Menu_flex/BG/";

    /// <summary>Distance of the announcement and the chat from the top while the counters are shown.</summary>
    const float NoticeTop = 312, ChatTop = 740;

    /// <summary>Distance by which the announcement and the chat move up when the counters are collapsed.</summary>
    const float CountersHeight = 100;

    /// <summary>Distance of the chat from the top on a wide screen while the menu above it is open.</summary>
    const float ChatTopBelowMenu = 864;

    /// <summary>In seconds, between a confirmed change of the settings and the update of the page.</summary>
    const float SettingsDelay = .3f;

    [PopupField("bg/Name")] Text allianceName;
    [PopupField("bg/power/BG/txt")] Text alliancePower;
    [PopupField("bg/Flag")] SceneObject unionFlagRoot;
    [PopupField("bg/AllianceIcon")] Image allianceSymbolIcon;
    [PopupField("bg/AllianceBg")] Image allianceBg;
    [PopupField("bg/Menu_flex")] SceneObject menuFlex;
    [PopupField("bg/Button_flex/Arrow")] Transform foldArrow;
    [PopupField("bg/NoticePanel")] AllianceSettingInfoWidget allianceSettingInfo;
    [PopupField("bg/AllianceBtnPanel")] SceneObject allianceBtnList;
    [PopupField(Buttons + "AllianceScrollViewRoot/AllianceScrollView")] ScrollViewPro allianceBtnListSV;
    [PopupField("bg/Buttom")] SceneObject bottomButtons;
    [PopupField("bg/Buttom/Btn/TaskBtn")] AllianceTaskButton task;
    [PopupField("BtnList/Group1/TaskBtn")] AllianceTaskButton menuTask;

    readonly UIAllianceBtnListItemInfo[] entries =
        [.. Enum.GetValues<UIAllianceBtnListItemEnum>().Where(type => type != UIAllianceBtnListItemEnum.TotalCount)
            .Select(type => new UIAllianceBtnListItemInfo(type))];

    /// <summary>Distance of the page's end from the bottom.</summary>
    readonly float foot = root.RectTransform.OffsetMin.Y;

    /// <summary>Called with the chat's new distance from the top.</summary>
    public Action<float>? ChatTopChanged { get; set; }

    static AllianceInfo? Own => LAllianceMgr.I.GetUnionInfo();

    /// <summary>Called when the alliance's page is shown.</summary>
    public void Open()
    {
        rootObj.Active = true;
        Arrange();
        ShowMoveButton();
        RequestUpdates();
        UpdateAllianceInfo();
    }

    public void Arrange()
    {
        // The announcement now says when the alliance closes. Only a broad page always shows it, so open it on other pages.
        bool hasToTell = LAllianceMgr.I.IsDisbanding && !Columns.IsBroad(rootObj);

        Unfold(true);
        ShowNotice(false);
        SetMenuActive(Screen.IsWide && !hasToTell);
        if (hasToTell) ShowNotice(true);
    }

    /// <summary>
    /// Called when the server has answered the player's request to disband the alliance, or to cancel the disbanding. An alliance with
    /// other players only closes a day later.
    /// </summary>
    [PopupEvent(TEventType.AllianceDisband)]
    void OnDisbandChanged()
    {
        if (rootObj.Active) Arrange();
    }

    /// <summary>Makes room at the bottom for the emoji drawer and for an attachment above the input row.</summary>
    public void SetBottomInset(float height)
    {
        var place = rootObj.RectTransform;
        place.OffsetMin = place.OffsetMin with { Y = foot + height };
        rootObj.GetOrAdd<BoxMask>().Enabled = height > 0;
    }

    /// <summary>Requests the values shown on the buttons, since the server doesn't announce all of their changes.</summary>
    static void RequestUpdates()
    {
        if (LPlayer.I.IsPlayerInUnion()) LAllianceMgr.I.UnionReq(LPlayer.I.UnionID);
        LAllianceAltar.I.ReqUnionAltar();
        AllianceGiftGameData.I.RefreshUnionGiftInfo();
        AllianceWarRecordGameData.I.ReqPvpInfo();
    }

    [PopupEvent(TEventType.QuestInfoAck)]
    [PopupEvent(TEventType.QuestChangeNtf)]
    [PopupEvent(TEventType.ChestChangeNtf)]
    [PopupEvent(TEventType.ChestRewardAck)]
    void ShowTaskPoints()
    {
        task.Refresh();
        menuTask.Refresh();
    }

    [PopupEvent(TEventType.AllianceInfoChange)]
    [PopupEvent(TEventType.ChatGetAllUnionCustomRooms)]
    public void UpdateAllianceInfo()
    {
        ShowTaskPoints();
        RefreshBtnList();
        if (Own is not { } alliance) return;

        allianceName.Value = Formula.GetUnionFullName(alliance.NickName, alliance.Name);
        UIHelper.SetAllianceFlag(unionFlagRoot, alliance.Flag);
        UpdateAllianceIcon(alliance.Flag);
        exitAllianceTxt.Value = LocalizationMgr.Get(AllianceExit.Texts.NameAtHome);
        RefreshNewAddInfo();

        allianceSettingInfo.SetData(
            LocalizationMgr.Format("UNION_leader", UIHelper.PlainName(alliance.LeaderName)),
            LocalizationMgr.Format("Alliance_Member_Config_Symbol", alliance.Num, alliance.MaxNum),
            LocalizationMgr.Format("UNION_lang", LAllianceMgr.I.GetUnionLang(alliance.Lang)),
            LocalizationMgr.Get(alliance.NeedApply ? "UNION_need_apply" : "UNION_anyone_can_join"));
        OnSecond();
    }

    /// <summary>Updates the countdown until the alliance closes, and the numbers on the buttons.</summary>
    public void OnSecond()
    {
        ShowDisbandCountdown();
        RefreshRedPoints();
    }

    /// <summary>While the alliance is being disbanded, shows the time left instead of its announcement.</summary>
    void ShowDisbandCountdown()
    {
        long left = (Own?.disbandTimestamp ?? 0) - GameTime.Time;
        if (left > 0)
            allianceSettingInfo.RefreshAnnouncement(LocalizationMgr.Format("Union_Dismiss_Content", UIHelper.GetFormatTime(left)));
    }

    void RefreshRedPoints()
    {
        foreach (var entry in entries) entry.RefreshRedPoint();
        foreach (var (type, button) in menuEntries)
            entries.First(entry => entry.type == type).ShowCountOn(rootObj.Child(button));

        Count(Menu + "Group2/BoardBtn", AllianceMsgBoardGameData.I.HaveSelfUnionNewMsg ? 1 : 0);
        Count(Menu + "Group1/IntegrationBtn", LAllianceHelp.I.HelpListCount);
        Count("IntegrationList/AssistanceBtn", LAllianceHelp.I.HelpListCount);
        Count(Counters + "item/sp_di", LAllianceMgr.I.RequestCount);

        void Count(string button, int news) => UIAllianceBtnListItemInfo.Count(rootObj.Child(button), news);
    }

    public override void Destroy()
    {
        rallies.Dispose();
        menuRallies.Dispose();
        base.Destroy();
    }

    protected override void OnInit()
    {
        rootObj.Child("bg/Button_flex").OnClick(() => Unfold(!menuFlex.Active));
        rootObj.Child(Buttons + "NoticeBtn").OnClick(() => ShowNotice(true));
        rootObj.Child("bg/NoticePanel/BackBtn").OnClick(() => ShowNotice(false));
        BindMenu();

        // Requests the player's current daily tasks.
        QuestGameData.I.UnLockQuestRequest();
    }

    [PopupEvent(TEventType.RefreshVMAck)]
    void RefreshNewAddInfo()
    {
        if (Own is not { } alliance) return;

        alliancePower.Value = PublicFunc.FormatNumber(alliance.Power);
        rootObj.Get<Text>(Counters + "item/sp_di/num").Value = $"{alliance.Num}/{alliance.MaxNum}";
        rootObj.Get<Text>(Counters + "item2/sp_di/num").Value = $"{PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Silver)}";
        rootObj.Get<Text>(Counters + "item3/sp_di/num").Value = $"{alliance.PowerRank}";
    }

    [PopupEvent(TEventType.UnionAltarAck)]
    [PopupEvent(TEventType.UnionAltarCollectAck)]
    [PopupEvent(TEventType.UnionTechNtf)]
    [PopupEvent(TEventType.UnionGiftInfoAck)]
    void RefreshBtnList() => allianceBtnListSV.SetRows(entries, ShowEntry, resetPos: false);

    void ShowEntry(SceneObject cell, UIAllianceBtnListItemInfo entry)
    {
        var button = cell.Child("Item");
        entry.UpdateShowInfo(cell);
        if (entry.type == UIAllianceBtnListItemEnum.War) rallies.Init(button, "rallyTroopTips", hide: false);
        BindEntry(button, entry.type);
    }

    [PopupEvent(TEventType.PvpInfoAck)]
    void OnBattlesChanged()
    {
        rallies.Refresh();
        menuRallies.Refresh();
    }

    [PopupEvent(TEventType.AllianceInfoDetail)]
    void RefreshAnnouncement()
    {
        allianceSettingInfo.RefreshAnnouncement();
        ShowDisbandCountdown();
    }

    [PopupEvent(TEventType.AllianceSettingChange)]
    void OnSettingChanged() => NTimer.CountDown(SettingsDelay, () =>
    {
        if (rootObj.Alive is { Active: true }) UpdateAllianceInfo();
    });

    void UpdateAllianceIcon(uint flag)
    {
        LAllianceMgr.I.GetUnionFlagDisplayInfo(flag, out _, out _, out int sign, out _);
        UIHelper.SetImage(allianceSymbolIcon, sign, "Alliance");
        var colors = LAllianceMgr.I.GetAllianceBannerColorBar();
        int shading = LAllianceMgr.UnionFlag2Table(flag).Shading;
        if (shading < colors.Count) allianceBg.Color = colors[shading];
    }

    /// <summary>Shows or hides the counters, and moves everything below them.</summary>
    void Unfold(bool isOpen)
    {
        menuFlex.Active = isOpen;
        foldArrow.LocalScale = new(isOpen ? 1 : -1, 1, 1);
        if (Columns.IsBroad(rootObj)) return;

        float missing = isOpen ? 0 : CountersHeight;
        var notice = allianceSettingInfo.rootObj.RectTransform;
        notice.AnchoredPosition = notice.AnchoredPosition with { Y = missing - NoticeTop };
        PositionChat();
    }

    void PositionChat()
    {
        if (Columns.IsBroad(rootObj)) return;

        bool isBelowMenu = Screen.IsWide && menuListPanel.Active;
        float belowNotice = menuFlex.Active ? ChatTop : ChatTop - CountersHeight;
        ChatTopChanged?.Invoke(isBelowMenu ? ChatTopBelowMenu : belowNotice);
    }

    void ShowNotice(bool isShown)
    {
        bool isBroad = Columns.IsBroad(rootObj);
        allianceSettingInfo.SetRootVisible(isShown || isBroad);
        allianceBtnList.Active = !isShown || isBroad;
    }
}
