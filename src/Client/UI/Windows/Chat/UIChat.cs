namespace UI;

/// <summary>
/// The chat and, on its second channel, the home of the player's alliance. It holds the pages together: each is a part with a class of its
/// own. All rooms share the list of lines and the row to write in.
/// </summary>
[OverTab(CITY, TRAIN, WORLD, Until = Until.TabCovered, StaysFor = [ALLIANCE])]
public sealed partial class UIChat : SceneUI, IHasParts
{
    const int OpenedChat = 10146014;

    [PopupField("animation")] internal ChannelBelt Belt;
    [PopupField("animation")] internal ChatRoomView Room;
    [PopupField("animation")] internal ChatAlliancePage Alliance;
    [PopupField("animation")] internal ChatPost Post;
    [PopupField("animation")] internal ChatPrivatePage Private;
    [PopupField("animation/middle/cont_input/btn_send_world")] internal ChatBottlePost BottlePost;
    [PopupField("animation/middle")] internal ChatFeedPage Feed;
    [PopupField("animation")] internal ChatNeighbours Neighbours;

    WindowPart[] parts = [];

    public override string assetPath => "Chat/Ui2502Chat_New";

    /// <summary>The names of the channels.</summary>
    public override float LeftRim => 240;

    public override int SortingLayer => CustomSortingLayer.SceneUI;

    public override bool IsDisableDrag { get; set; } = true;

    /// <summary>Hidden, it would no longer know where it was opened.</summary>
    public override bool HideIfPop => false;

    /// <summary>The tab that was chosen last.</summary>
    public ChatTabs CurrentTab
    {
        get;
        private set
        {
            field = value;
            ShownChat.I.Tab = value;
        }
    }

    /// <summary>The room whose lines are shown; empty while none is.</summary>
    public string CurrentChannel => Room.CurrentChannel;

    internal UIChatData? Wanted => InitData as UIChatData;

    public static void ResetAllianceMoveCityTime() => AllianceHome.ForgetMove();

    /// <returns>The chat has opened.</returns>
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
            chat.Belt.TurnOn(ChatTabs.PrivateChat);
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

    /// <summary>Opens the chat with a place or a picture, which goes out with the player's own words.</summary>
    public static void StartShareProcess(ShareDataBase shareData)
    {
        if (!MenuOepnUtils.CheckFuncOpenState("UnlockChatBtn", isShowFalseTips: true)) return;

        PopupManager.I.ClearAllDeepUI();
        if (WndMgr.IsUIShow<UIChat>())
        {
            WndMgr.Get<UIChat>()!.Room.Input.Hold(shareData);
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

    /// <summary>Opens one of the talks.</summary>
    public void UpdatePrivateChannel(ChatRoom room) => Private.UpdatePrivateChannel(room);

    /// <summary>The first Enter leads into the row to write in, and the next one sends what stands there.</summary>
    protected internal override void OnEnter()
    {
        if (IsLoaded) Room.Input.Focus();
    }

    /// <remarks>The key may come while the chat still loads.</remarks>
    public override bool FoldOpenOne() =>
        IsLoaded && (Private.CloseSettings() || Room.CloseTopmost() || Alliance.CloseTopmost() || Belt.Fold());

    /// <summary>Leads back to where the chat was opened.</summary>
    public override void Pop()
    {
        if (PopupManager.I.IsOnTop<UIAllianceMain>()) PopupManager.I.ClosePopup<UIAllianceMain>();

        string from = Wanted?.CurrentTabKey ?? "";
        MainTabs.Switch(from is "" or ALLIANCE ? TRAIN : from);
    }

    /// <summary>Turns to a tab as its button does.</summary>
    public void SwitchTab(ChatTabs tab)
    {
        Belt.TurnOn(tab);
        OnTabClick(tab, mainMenuChange: false, force: false);
    }

    /// <param name="mainMenuChange">The button of the main menu shows which chat is open.</param>
    /// <param name="force">Shows the page anew although it is open.</param>
    public void OnTabClick(ChatTabs tab, bool mainMenuChange, bool force)
    {
        if (tab == ChatTabs.CrossServer && !ChatBottlePost.IsReadyOrAsk())
        {
            Belt.TurnOn(CurrentTab);
            return;
        }

        BILog.UserClick($"{Name}.{tab}", $"{CurrentTab}", $"{tab}", isModuleBI: false);
        bool isOther = tab != CurrentTab;
        CurrentTab = tab;
        LChatMessageMgr.I.UpdateCD(CoolDownOf(tab));
        if (!isOther && !force) return;

        // What stands beside the last page belongs to that.
        if (isOther) PopupManager.I.ClearAllDeepUI();
        ShowPage(mainMenuChange);
        Alliance.FitMembers();
    }

    /// <summary>Shows the current tab's page as new.</summary>
    internal void ShowPage(bool mainMenuChange = false)
    {
        Feed.Close();
        Private.Close();
        Alliance.Close();
        Room.Close();

        Neighbours.Divide();
        Belt.ShowTitle(CurrentTab);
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
        Neighbours.Arrange();
    }

    protected override void OnLoad()
    {
        sceneObject.Child("animation/btn_close").OnClick(Pop);
        parts = FindParts<WindowPart>();
        foreach (var part in parts) part.Load(this);
    }

    protected override void OnShown()
    {
        CurrentTab = Wanted?.CurrChatTab ?? ChatTabs.Alliance;
        foreach (var part in parts) part.Show();
        Statistic.I.MakeStatistic(OpenedChat, 1);
        UpdateEnable = true;

        Belt.BeginWith(CurrentTab);
        OnTabClick(CurrentTab, mainMenuChange: true, force: true);

        // Under the question, a sheet of the tab that the player leaves would stay open.
        PopupManager.I.CloseSheets();
        OwnName.IsChosenOrAsk(orElse: Pop);
    }

    protected override void OnHidden(bool isClearAll)
    {
        foreach (var part in parts) part.Hide();
        ShownChat.I.Tab = null;
    }

    protected override void Update(float deltaTime) => Room.Watch();

    /// <summary>In seconds, between two lines of the player.</summary>
    static float CoolDownOf(ChatTabs tab) => tab switch
    {
        ChatTabs.Alliance or ChatTabs.PrivateChat => MetaConfig.ChatCDTimesAlliance,
        ChatTabs.CrossServer => MetaConfig.CrossServeChatCD,
        _ => MetaConfig.ChatCDTimesWorld,
    };

    /// <summary>What the button of the main menu shows; it knows nothing of the feed.</summary>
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
    void OnRooms()
    {
        if (CurrentTab == ChatTabs.World && CurrentChannel == "") ShowPage();
    }
}
