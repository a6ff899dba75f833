namespace UI;

/// <summary>
/// Divides a wide window between the open page and a side panel with players, other conversations, or another page of the feed. The
/// alliance's page uses the full width.
/// </summary>
sealed class ChatSidePanels(SceneObject root) : WindowPart<UIChat>(root)
{
    const float SidebarWidth = 116;

    /// <summary>Width needed for two player cards side by side.</summary>
    const float TwoColumnWidth = 960;

    /// <summary>Width of the side panel beside a chat if there is only room for one player card per row.</summary>
    const float OneColumnWidth = 560;

    /// <summary>Combined width of the margins to the left and right of the side panel.</summary>
    const float Margins = 32;

    /// <summary>Maximum number of conversations visible above the players. The half one hints that there are more.</summary>
    const float MaxVisibleChats = 4.5f;

    const float ChatRowHeight = 168;

    /// <summary>Combined height of the top and bottom borders around the conversations.</summary>
    const float ChatListPadding = 48;

    /// <summary>Height of the button below the conversations, shown if there are several.</summary>
    const float ChatListButtonHeight = 108;

    [PopupField("middle")] SceneObject page;
    [PopupField("Beside")] SceneObject beside;
    [PopupField("Beside/TalksBeside")] SceneObject talks;
    [PopupField("Beside/NoticesBeside")] SceneObject notices;
    [PopupField("Beside/NoticesBeside/Page")] UIFeedNoticePage noticePage;
    [PopupField("Beside/PeopleBeside")] SceneObject peopleBeside;
    [PopupField("Beside/PeopleBeside/People")] ChatPeople people;
    [PopupField("Beside/PostsBeside")] SceneObject posts;
    [PopupField("Beside/PostsBeside/Page")] SceneObject postPage;

    readonly UIFeedPostChannel postChannel = new();

    /// <summary>Width of the side panel, which is taken from the open page.</summary>
    float sidePanelWidth;

    (bool IsWide, bool IsBroad) lastLayout;

    /// <summary>Cards per row when the players have a whole page.</summary>
    public int PeoplePerRow
    {
        get
        {
            float width = Window.sceneObject.Get<CanvasScaler>().ColumnWidth - SidebarWidth;
            return Math.Clamp((int)(width / (TwoColumnWidth / 2)), 1, 4);
        }
    }

    static bool HasLoadedPosts => LFeedPostMgr.I.GetAllPostsSendByGS(PostListTypeHot) is not [];

    ChatTabs Tab => Window.CurrentTab;

    /// <summary>
    /// False for the alliance, and on the private tab while no conversation is open: choosing someone to write to takes the whole page.
    /// </summary>
    bool HasSidePanels => Tab is not (ChatTabs.Alliance or ChatTabs.PrivateChat) || Window.Private.HasOpenChat;

    /// <summary>Shows the matching content beside the open page, if there is room.</summary>
    public void Arrange()
    {
        DivideWidth();
        ChatTabs? tab = sidePanelWidth > 0 ? Tab : null;
        beside.Active = tab != null;

        talks.Active = tab is ChatTabs.PrivateChat && LChatRoomMgr.I.GetCustomRoom() is not [];
        peopleBeside.Active = tab is not (null or ChatTabs.Notifications);
        ShowNotices(tab is ChatTabs.Hot or ChatTabs.Follow);
        ShowPosts(tab is ChatTabs.Notifications);

        FitChatList();
        ShowPeople();
    }

    /// <summary>Divides the window between the page and the side panel, and adjusts their contents to the new widths.</summary>
    public void DivideWidth()
    {
        var column = Window.sceneObject.Get<CanvasScaler>();
        bool isBroad = column.IsBroad;
        float half = (column.ColumnWidth - SidebarWidth) / 2;
        bool isTight = half < TwoColumnWidth;
        bool isTalk = Tab is ChatTabs.World or ChatTabs.CrossServer or ChatTabs.PrivateChat;
        float width = 0;
        if (isBroad && HasSidePanels) width = isTight && isTalk ? OneColumnWidth : half;

        SetSidePanelWidth(width);
        if (isBroad) people.CardsPerRow = isTight ? 1 : 2;
        ArrangePages(isBroad);
    }

    /// <summary>Sets the side panel's width. The page gets the rest.</summary>
    void SetSidePanelWidth(float width)
    {
        page.RectTransform.OffsetMax += new Vector2(sidePanelWidth - width, 0);
        sidePanelWidth = width;
        beside.RectTransform.Size = beside.RectTransform.Size with { X = width - Margins };
    }

    /// <summary>Rearranges the alliance's and the feed's pages, but only if the layout has really changed.</summary>
    void ArrangePages(bool isBroad)
    {
        if (lastLayout == (Screen.IsWide, isBroad)) return;

        lastLayout = (Screen.IsWide, isBroad);
        Window.Alliance.Arrange();
        Window.Feed.Arrange();
    }

    protected override void OnLoad() => people.Chosen = player =>
    {
        if (Tab == ChatTabs.PrivateChat)
            UIChat.StartChatWithSomeone(player);
        else if (Window.Room.IsOnFeed)
            UIFeedPlayerProfile.Show(player.ID);
        else
            UIOtherPlayerData.Open(player.ID);
    };

    protected override void OnHidden()
    {
        ShowNotices(false);
        ShowPosts(false);
        people.Hide();
        beside.Active = false;
    }

    /// <summary>Called when the window's shape has changed, or when something has opened or closed beside it.</summary>
    [PopupEvent(TEventType.ScreenLayoutChanged)]
    void OnScreenLayoutChanged()
    {
        if (Tab != ChatTabs.PrivateChat)
        {
            Arrange();
            return;
        }

        // The private page rearranges the side panel itself.
        DivideWidth();
        Window.Private.Arrange();
    }

    [PopupEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady)]
    [PopupEvent(TEventType.ChatReceiveHistoryMsgWithAdditionalDataReady)]
    [PopupEvent(TEventType.FriendsListRefresh)]
    [PopupEvent(TEventType.FriendBlackListRefresh)]
    [PopupEvent(TEventType.EVENT_FEED_RECEIVE_POST)]
    void ShowPeople()
    {
        if (!peopleBeside.Active) return;

        string room = Window.CurrentChannel;
        if (Tab == ChatTabs.PrivateChat)
            people.Show("Chat_write_to", ChatPerson.ChatSuggestions, ChatPerson.IsWorldLoading);
        else if (Window.Room.IsOnFeed)
            people.Show("Feed_people", ChatPerson.FollowSuggestions, ChatPerson.IsWorldLoading, HasLoadedPosts ? room : "");
        else
            people.Show("Chat_who_is_here", ChatPerson.SpeakersIn(room), ChatPerson.IsLoading(room), room);
    }

    void FitChatList()
    {
        float count = Math.Clamp(LChatRoomMgr.I.GetCustomRoom().Count, 1, MaxVisibleChats);
        float height = count * ChatRowHeight + ChatListPadding + (count > 1 ? ChatListButtonHeight : 0);
        talks.RectTransform.Size = talks.RectTransform.Size with { Y = height };
    }

    void ShowNotices(bool isShown)
    {
        if (notices.Active == isShown) return;

        notices.Active = isShown;
        if (!isShown)
        {
            noticePage.Hide();
            return;
        }

        noticePage.Show();
        ChatFeedPage.ClearNews(RedPointConfigSocial.Notice);

        // The players beside the open page are the authors of posts, among others.
        if (!HasLoadedPosts) LFeedPostMgr.I.PullLatestPost(PostListTypeHot);
    }

    void ShowPosts(bool isShown)
    {
        if (posts.Active == isShown) return;

        posts.Active = isShown;
        if (!isShown)
        {
            postChannel.StopControl();
            return;
        }

        postChannel.StartControl(postPage, LFeedHelper.liveFeedHotChannel);
        ChatFeedPage.ClearNews(RedPointConfigSocial.LiveFeedHot);
    }

    /// <summary>Notifications that arrive while their page is open don't count as new.</summary>
    [PopupEvent(TEventType.EVENT_FEED_RECEIVE_NOTICE)]
    void OnNoticesReceived()
    {
        if (Window.Feed.ShowsNotices || notices.Active) ChatFeedPage.ClearNews(RedPointConfigSocial.Notice);
    }
}
