namespace UI;

/// <summary>
/// The chat and, on its second channel, the home of the player's alliance. A belt at the side leads from channel to channel; all of them
/// share the message list and the row to write in.
/// </summary>
[OverTab(CITY, TRAIN, WORLD, Until = Until.TabCovered, StaysFor = [ALLIANCE])]
public sealed partial class UIChat : SceneUI
{
    const string Root = "animation/", Middle = Root + "middle/", Belt = Root + "left/skeln_tab_group";
    const int OpenedChat = 10146014;

    /// <summary>In seconds: a short break of the connection isn't worth a word.</summary>
    const float ChatOfflineTimeout = 10;

    [PopupField(Root + "middle")] SceneObject middleRoot;
    [PopupField(Root + "left")] SceneObject leftRoot;
    [PopupField(Root + "left/leftBarTitle/titleText")] Text leftBarTitleText;
    [PopupField(Belt)] SkelnTabGroup leftTabRoot;
    [PopupField(Middle + "BG")] SceneObject chatTopBG;
    [PopupField(Middle + "chatCanvas")] SceneObject mainChatCanvas;
    [PopupField(Middle + "chatCanvasCrossServer")] SceneObject chatCanvasCrossServer;
    [PopupField(Middle + "normalChatCanvas")] SceneObject normalChatCanvas;
    [PopupField(Middle + "JoinAllicenBtn")] SceneObject joinAllianceBtn;
    [PopupField(Middle + "sp_network_di")] SceneObject networkStateBar;
    [PopupField(Middle + "loading_network")] SceneObject loadingEffect;
    [PopupField(Middle + "pinnedMessage")] PinnedLine pinnedMessage;
    [PopupField(Middle + "cont_input")] ChatInput input;
    [PopupField(Root + "middle_left")] AllianceHome home;
    [PopupField(Root + "SetBtn")] SceneObject setBtn;
    [PopupField(Root + "msgMenu")] ChatMessageMenu messageMenu;

    UIChatMessageChannel messageChannel = null!;
    UIChatData? uiChatData;
    float offlineSince;

    /// <summary>Until the page and the button of the main menu have changed.</summary>
    const float MembersDelay = .01f;

    public override string assetPath => "Chat/Ui2502Chat_New";

    /// <summary>The names of the channels.</summary>
    public override float LeftRim => 260;

    public override int SortingLayer => CustomSortingLayer.SceneUI;

    public override bool IsDisableDrag { get; set; } = true;

    /// <summary>Hidden, it would no longer know where it was opened.</summary>
    public override bool HideIfPop => false;

    /// <summary>The tab that was chosen last.</summary>
    public ChatTabs CurrentTab
    {
        get;
        private set => ShownChat.I.Tab = field = value;
    }

    /// <summary>The room whose lines are shown; empty while none is.</summary>
    public string CurrentChannel
    {
        get;
        private set => ShownChat.I.Channel = field = value;
    } = "";

    /// <summary>Where they are shown.</summary>
    public SceneObject CurrentCanvas { get; private set; } = null!;

    public static void ResetAllianceMoveCityTime() => AllianceHome.ForgetMove();

    /// <summary>Back to where the chat was opened.</summary>
    public override void Pop()
    {
        if (PopupManager.I.FindPopup<UIAllianceMain>() != null) PopupManager.I.ClosePopup<UIAllianceMain>();

        string from = uiChatData?.CurrentTabKey ?? "";
        MainTabs.Switch(from is "" or ALLIANCE ? TRAIN : from);
    }

    /// <summary>As if the tab's button was pressed.</summary>
    public void SwitchTab(ChatTabs tab)
    {
        leftTabRoot.TurnTabOnByTag($"{(int)tab}");
        OnTabClick(tab, mainMenuChange: false, force: false);
    }

    /// <param name="mainMenuChange">The button of the main menu shows which chat is open.</param>
    /// <param name="force">Shows the page anew although it is open.</param>
    public void OnTabClick(ChatTabs tab, bool mainMenuChange, bool force)
    {
        if (tab == ChatTabs.CrossServer && !IsCrossServerReady())
        {
            leftTabRoot.TurnTabOnByTag($"{(int)CurrentTab}");
            return;
        }

        BILog.UserClick($"{Name}.{tab}", $"{CurrentTab}", $"{tab}");
        bool isNew = tab != CurrentTab || force;
        CurrentTab = tab;
        LChatMessageMgr.I.UpdateCD(CoolDownOf(tab));
        if (!isNew) return;

        ShowPage(tab, mainMenuChange);
        FitMembers(tab);
        if (tab == ChatTabs.Alliance && !LPlayer.I.IsPlayerInUnion() && MenuOepnUtils.CheckFuncOpenState("UnlockUnionBtn"))
            LAllianceMgr.I.ShowAllianceMain(Name);
    }

    protected override void OnLoad()
    {
        messageChannel = new UIChatMessageChannel(messageMenu);
        sceneObject.Child(Root + "btn_close").OnClick(Pop);
        sceneObject.Child(Middle + "switchBtn").OnClick(() => SlideBelt(!isBeltOut));
        sceneObject.Child(Root + "left/maillBtn/sp_icon1").OnClick(() => PopupManager.I.ShowLayer<UIMail>());
        joinAllianceBtn.OnClick(JoinAlliance);
        setBtn.OnClick(AllianceHome.OpenSettings);
        foreach (var tab in sceneObject.Child(Belt + "/tabs").Children)
            tab.Get<SkelnTab>()
                .AddTabClickEvent((clicked, _) => OnTabClick((ChatTabs)int.Parse(clicked.TabTag), mainMenuChange: true, force: false));

        input.Sending = text =>
        {
            emojis.Toggle(false);
            return SendText(text);
        };
        input.SendingFile = SendFile;
        input.Recording = isOn => sceneObject.Child(Root + "recordingTip").Active = isOn;
        BindPrivate();
        BindCrossServer();
        BindEmojis();
        BindFeed();
        BindBeside();
        pinnedMessage.Chosen = messageChannel.GoTo;
        home.TalkMoved = MoveAllianceTalk;
        home.MenuToggled = isOpen => middleRoot.Active = !isOpen;
    }

    protected override void OnShown()
    {
        uiChatData = InitData as UIChatData;
        privateChatTarget = uiChatData?.privateChatTarget;
        CurrentTab = uiChatData?.CurrChatTab ?? ChatTabs.Alliance;
        offlineSince = Clock.RealTime;
        UpdateEnable = true;
        Every(1, OnSecond);
        HearServer();
        AskServer();

        leftTabRoot.SetDefaultTabOn($"{(int)CurrentTab}");
        OnTabClick(CurrentTab, mainMenuChange: true, force: true);
        ShowUnread();
        ShowBoardNews();
        ShowUnreadLetters();
        SayWhetherMuted();
    }

    protected override void OnHidden(bool isClearAll)
    {
        messageChannel.StopControl();
        input.DropRecording();
        CloseFeed();
        CloseBeside();
        CurrentChannel = "";
        ShownChat.I.Tab = null;
        firstWords.Clear();
        emojis.Toggle(false);
        SlideBelt(false);
        uiChatData = null;
    }

    protected override void Update(float deltaTime)
    {
        messageMenu.Watch();
        messageChannel.Watch();
        if (LChat.I.IsOnline) offlineSince = Clock.RealTime;
        bool isOffline = !IsOnFeed && Clock.RealTime - offlineSince > ChatOfflineTimeout;
        networkStateBar.Active = isOffline;
        loadingEffect.Active = !isOffline && !IsOnFeed && CurrentChannel != "" && messageChannel.GetChatShowDataCount() == 0
            && !LChatMessageMgr.I.HasPulledAllHistoryForChannel(CurrentChannel);
    }

    void HearServer()
    {
        MessageMgr.RegisterMsg<UnionLeaderDismissAck>(
            this,
            answer => FloatTips.FloatKey(answer.errCode == ErrCode.ErrCodeSuccess ? "Union_Impeach_Success" : "Union_Impeach_Failed"),
            silentRefusal: true);
        HearCrossServer();
    }

    static void AskServer()
    {
        Statistic.I.MakeStatistic(OpenedChat, 1);
        if (!MenuOepnUtils.CheckFuncOpenState("CrossServeOpen")) return;

        if (LChatRoomMgr.I.SelfCrossServerChatRoomID == null) LChatRoomMgr.I.GetCrossChatMsg(showMsg: false);
        MessageMgr.Send(new CrossChatCountReq());
    }

    void OnSecond()
    {
        if (CurrentTab == ChatTabs.Alliance) home.OnSecond();
    }

    /// <summary>In seconds, between two lines of the player.</summary>
    static float CoolDownOf(ChatTabs tab) => tab switch
    {
        ChatTabs.Alliance or ChatTabs.PrivateChat => MetaConfig.ChatCDTimesAlliance,
        ChatTabs.CrossServer => MetaConfig.CrossServeChatCD,
        _ => MetaConfig.ChatCDTimesWorld,
    };

    static bool IsCrossServerReady()
    {
        if (!MenuOepnUtils.CheckFuncOpenState("CrossServeOpen", isShowFalseTips: true)) return false;

        bool hasRoom = LChatRoomMgr.I.SelfCrossServerChatRoomID != null;
        if (!hasRoom) LChatRoomMgr.I.GetCrossChatMsg(showMsg: true);
        return hasRoom;
    }

    /// <summary>The alliance's page has its members beside it, where there is room.</summary>
    void FitMembers(ChatTabs tab)
    {
        if (tab != ChatTabs.Alliance)
            PopupManager.I.ClosePopup<UIAllianceMain>();
        else if (Screen.IsWide)
            NTimer.CountDown(MembersDelay, () =>
            {
                bool isOpen = IsShow && MainTabs.Current == ALLIANCE && CurrentTab == ChatTabs.Alliance;
                if (!isOpen || PopupManager.I.AnyPopup) return;

                if (ShowsHome)
                    AllianceHome.OpenMembers();
                else
                    PopupManager.I.ShowPanel<UIAllianceList_q5>();
            });
    }

    /// <summary>
    /// What stood in the members' place has closed, and they come back. Who closes them himself wants the room for the talk. Without an
    /// alliance all that one could join follow the welcome.
    /// </summary>
    [PopupEvent(TEventType.HideUI)]
    void OnWindowClosed(string name, WindowBase window)
    {
        bool makesRoom = ShowsHome ? window is HistoricPopup and not UIAllianceMain : window is UIAllianceWel_q5;
        if (CurrentTab == ChatTabs.Alliance && makesRoom) FitMembers(CurrentTab);
    }

    void JoinAlliance()
    {
        if (MenuOepnUtils.CheckFuncOpenState("UnlockUnionBtn", isShowFalseTips: true)) LAllianceMgr.I.ShowAllianceMain(Name);
    }
}
