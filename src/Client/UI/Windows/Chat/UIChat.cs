namespace UI;

/// <summary>
/// The chat, including the home of the player's alliance. Each page is a separate part with its own class, and this window connects them.
/// All rooms share the input row.
/// </summary>
[OverTab(CITY, TRAIN, WORLD, ClosesOn = CloseTriggers.TabCovered, KeepOpenFor = [ALLIANCE])]
public sealed partial class UIChat : SceneUI, IHasParts
{
    const int ChatOpenedStatistic = 10146014;

    [PopupField("animation")] internal ChannelSidebar Sidebar;
    [PopupField("animation")] internal ChatRoomView Room;
    [PopupField("animation")] internal ChatAlliancePage Alliance;
    [PopupField("animation")] internal ChatSender Post;
    [PopupField("animation")] internal ChatPrivatePage Private;
    [PopupField("animation/middle/cont_input/btn_send_world")] internal CrossServerSender CrossServerSender;
    [PopupField("animation/middle")] internal ChatFeedPage Feed;
    [PopupField("animation")] internal ChatSidePanels SidePanels;

    WindowPart[] parts = [];

    public override string assetPath => "Chat/Ui2502Chat_New";

    /// <summary>Room for the channels' names.</summary>
    public override float LeftMargin => 240;

    public override int SortingLayer => CustomSortingLayer.SceneUI;

    public override bool IsDisableDrag { get; set; } = true;

    public override bool HideIfPop => false;

    /// <summary>The tab that was selected last.</summary>
    public ChatTabs CurrentTab
    {
        get;
        private set
        {
            field = value;
            CurrentChat.I.Tab = value;
        }
    }

    /// <inheritdoc cref="ChatRoomView.CurrentChannel"/>
    public string CurrentChannel => Room.CurrentChannel;

    internal UIChatData? OpenData => InitData as UIChatData;

    public static void ResetAllianceMoveCityTime() => AllianceHome.ClearMoveRecord();

    /// <returns>Whether the chat has been opened.</returns>
    public static bool StartChatWithSomeone(UnifyPlayerInfo player) => StartChatWithSomeone(PrivateChatData.Of(player));

    /// <inheritdoc cref="StartChatWithSomeone(UnifyPlayerInfo)"/>
    public static bool StartChatWithSomeone(PlayerSummary player) => StartChatWithSomeone(PrivateChatData.Of(player));

    /// <inheritdoc cref="StartChatWithSomeone(UnifyPlayerInfo)"/>
    public static bool StartChatWithSomeone(PrivateChatData player)
    {
        if (LChatRoomMgr.I.GetCustomRoomNum() >= MetaConfig.PrivateChatCreateChatroomCntLimit)
        {
            FloatTips.FloatKey("ChatCreate_Fail");
            return false;
        }

        if (!MenuOepnUtils.CheckFuncOpenState("UnlockChatBtn", isShowFalseTips: true)) return false;

        PopupManager.I.ClearAllDeepUI();
        if (WndMgr.IsUIShow<UIChat>())
        {
            var chat = WndMgr.Get<UIChat>()!;
            chat.Private.Partner = player;
            chat.Sidebar.TurnOn(ChatTabs.PrivateChat);
            chat.OnTabClick(ChatTabs.PrivateChat, mainMenuChange: true, force: true);
        }
        else
        {
            string from = MainTabs.Current;
            MainTabs.Switch(
                ALLIANCE, new UIChatData { CurrChatTab = ChatTabs.PrivateChat, privateChatTarget = player, CurrentTabKey = from });
        }

        return true;
    }

    /// <summary>Opens the chat with a location or picture attached, which is sent along with the player's own text.</summary>
    public static void StartShareProcess(ShareDataBase shareData)
    {
        if (!MenuOepnUtils.CheckFuncOpenState("UnlockChatBtn", isShowFalseTips: true)) return;

        PopupManager.I.ClearAllDeepUI();
        if (WndMgr.IsUIShow<UIChat>())
        {
            WndMgr.Get<UIChat>()!.Room.Input.Attach(shareData);
        }
        else
        {
            MainTabs.Switch(ALLIANCE, new UIChatData
            {
                CurrChatTab = LPlayer.I.IsPlayerInUnion() ? ChatTabs.Alliance : ChatTabs.World,
                CurrentTabKey = MainTabs.Current,
                shared = shareData,
            });
        }
    }

    /// <inheritdoc cref="StartShareProcess"/>
    public static void ShareScreenShot(byte[]? imageData)
    {
        if (imageData != null) StartShareProcess(ShareHelper.CreateShareScreenShotData(imageData));
    }

    /// <summary>Opens a private conversation.</summary>
    public void UpdatePrivateChannel(ChatRoom room) => Private.UpdatePrivateChannel(room);

    /// <summary>The first Enter focuses the input row, the next one sends its text.</summary>
    protected internal override void OnEnter()
    {
        if (IsLoaded) Room.Input.Focus();
    }

    /// <remarks>The back key may be pressed while the chat is still loading.</remarks>
    public override bool CloseExpanded() =>
        IsLoaded && (Private.CloseSettings() || Room.CloseTopmost() || Alliance.CloseTopmost() || Sidebar.Fold());

    /// <summary>Returns to the previous tab if it is known, otherwise to the battle's tab.</summary>
    public override void Pop()
    {
        if (PopupManager.I.IsOnTop<UIAllianceMain>()) PopupManager.I.ClosePopup<UIAllianceMain>();

        string from = OpenData?.CurrentTabKey ?? "";
        MainTabs.Switch(from is "" or ALLIANCE ? TRAIN : from);
    }

    /// <summary>Switches to a tab and selects its button.</summary>
    public void SwitchTab(ChatTabs tab)
    {
        Sidebar.TurnOn(tab);
        OnTabClick(tab, mainMenuChange: false, force: false);
    }

    /// <param name="mainMenuChange">Whether to update the main menu's button for the alliance and the chat.</param>
    /// <param name="force">Whether to refresh the page even if it is already open.</param>
    public void OnTabClick(ChatTabs tab, bool mainMenuChange, bool force)
    {
        if (tab == ChatTabs.CrossServer && !CrossServerSender.EnsureReady())
        {
            Sidebar.TurnOn(CurrentTab);
            return;
        }

        BILog.UserClick($"{Name}.{tab}", $"{CurrentTab}", $"{tab}", isModuleBI: false);
        bool isOther = tab != CurrentTab;
        CurrentTab = tab;
        LChatMessageMgr.I.UpdateCD(CoolDownOf(tab));
        if (!isOther && !force) return;

        // Anything open beside the previous page belongs to that page.
        if (isOther) PopupManager.I.ClearAllDeepUI();
        ShowPage(mainMenuChange);
        Alliance.UpdateMembersPanel();
    }

    /// <summary>Rebuilds the current tab's page.</summary>
    internal void ShowPage(bool mainMenuChange = false)
    {
        Feed.Close();
        Private.Close();
        Alliance.Close();
        Room.Close();

        SidePanels.DivideWidth();
        Sidebar.ShowTitle(CurrentTab);
        switch (CurrentTab)
        {
            case ChatTabs.World: Room.UpdateCurrentChannel(LChatRoomMgr.I.SelfWorldChatRoomID, Room.MainChatCanvas); break;
            case ChatTabs.Alliance: Alliance.Open(); break;
            case ChatTabs.PrivateChat: Private.OnClickPrivateChatTab(); break;
            case ChatTabs.CrossServer:
                Room.UpdateCurrentChannel(LChatRoomMgr.I.SelfCrossServerChatRoomID, Room.ChatCanvasCrossServer);
                break;
            case ChatTabs.Hot: Feed.ShowPosts(LFeedHelper.liveFeedHotChannel, RedPointConfigSocial.LiveFeedHot); break;
            case ChatTabs.Follow: Feed.ShowPosts(LFeedHelper.liveFeedFollowChannel, RedPointConfigSocial.LiveFeedMain); break;
            case ChatTabs.Notifications: Feed.ShowNotices(); break;
        }

        if (mainMenuChange && ButtonOf(CurrentTab) is { } button)
            EventMgr.FireEvent(TEventType.ChangeChatTypeByChatMenu, (int)button);
        SidePanels.Arrange();
    }

    protected override void OnLoad()
    {
        sceneObject.Child("animation/btn_close").OnClick(Pop);
        parts = FindParts<WindowPart>();
        foreach (var part in parts) part.Load(this);
    }

    protected override void OnShown()
    {
        CurrentTab = OpenData?.CurrChatTab ?? ChatTabs.Alliance;
        foreach (var part in parts) part.Show();
        Statistic.I.MakeStatistic(ChatOpenedStatistic, 1);
        UpdateEnable = true;

        Sidebar.SetInitialTab(CurrentTab);
        OnTabClick(CurrentTab, mainMenuChange: true, force: true);

        // Close sheets left over from the previous tab, which would otherwise stay open below the question for the player's name.
        PopupManager.I.CloseSheets();
        OwnName.EnsureChosen(orElse: Pop);
    }

    protected override void OnHidden(bool isClearAll)
    {
        foreach (var part in parts) part.Hide();
        CurrentChat.I.Tab = null;
    }

    protected override void Update(float deltaTime) => Room.Watch();

    /// <summary>Minimum time between two of the player's messages, in seconds.</summary>
    static float CoolDownOf(ChatTabs tab) => tab switch
    {
        ChatTabs.Alliance or ChatTabs.PrivateChat => MetaConfig.ChatCDTimesAlliance,
        ChatTabs.CrossServer => MetaConfig.CrossServeChatCD,
        _ => MetaConfig.ChatCDTimesWorld,
    };

    /// <summary>State of the main menu's button for this tab; null for the feed.</summary>
    static UIMainPopup.ChatState? ButtonOf(ChatTabs tab) => tab switch
    {
        ChatTabs.World => UIMainPopup.ChatState.World,
        ChatTabs.Alliance => UIMainPopup.ChatState.Alliance,
        ChatTabs.PrivateChat => UIMainPopup.ChatState.Private,
        ChatTabs.CrossServer => UIMainPopup.ChatState.CrossServer,
        _ => null,
    };

    [PopupEvent(TEventType.ChangeChatTypeByMainMenu)]
    void OnMainMenu(ChatTabs tab)
    {
        SwitchTab(tab);
        if (tab == ChatTabs.Alliance && !LPlayer.I.IsPlayerInUnion())
            FloatTips.FloatKey("UNION_not_joined_union");
    }

    [PopupEvent(TEventType.OnChatRoomNtf)]
    void OnRoomsChanged()
    {
        if (CurrentTab == ChatTabs.World && CurrentChannel == "") ShowPage();
    }
}
