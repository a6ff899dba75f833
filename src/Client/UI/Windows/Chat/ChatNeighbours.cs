namespace UI;

/// <summary>
/// Shares a broad window between the open page and what belongs beside it: people, the other talks, or another page of the feed. The
/// alliance needs all of it itself.
/// </summary>
sealed class ChatNeighbours(SceneObject root) : WindowPart<UIChat>(root)
{
    const float BeltWidth = 116;

    /// <summary>The width in which two people stand beside each other.</summary>
    const float TwoPeople = 960;

    /// <summary>The width of the people where only one finds room in a row. The talk beside them gets the rest.</summary>
    const float OnePerson = 560;

    /// <summary>The free space around the neighbours.</summary>
    const float Margins = 32;

    /// <summary>How many talks are in sight above the people. Half a one says that there are more.</summary>
    const float MostTalks = 4.5f;

    const float TalkHeight = 168;

    /// <summary>The rims of the paper on which the talks stand, above and below together.</summary>
    const float TalksRims = 48;

    /// <summary>The height of the button that stands under several talks.</summary>
    const float TalksButton = 108;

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

    /// <summary>The width that the open page leaves to its neighbours.</summary>
    float widthBeside;

    (bool IsWide, bool IsBroad) arrangedFor;

    /// <summary>How many people stand in a row on a page of their own, which may share the window with somebody's profile.</summary>
    public int PeopleInRow
    {
        get
        {
            float width = Window.sceneObject.Get<CanvasScaler>().ColumnWidth - BeltWidth;
            return Math.Clamp((int)(width / (TwoPeople / 2)), 1, 4);
        }
    }

    static bool KnowsPosts => LFeedPostMgr.I.GetAllPostsSendByGS(PostListTypeHot) is not [];

    ChatTabs Tab => Window.CurrentTab;

    /// <summary>A player who has nobody to talk with yet chooses somebody on the whole page.</summary>
    bool HasNeighbours => Tab is not (ChatTabs.Alliance or ChatTabs.PrivateChat) || Window.Private.HasTalk;

    /// <summary>Shows what belongs beside the open page, if there is room.</summary>
    public void Arrange()
    {
        Divide();
        ChatTabs? tab = widthBeside > 0 ? Tab : null;
        beside.Active = tab != null;

        talks.Active = tab is ChatTabs.PrivateChat && LChatRoomMgr.I.GetCustomRoom() is not [];
        peopleBeside.Active = tab is not (null or ChatTabs.Notifications);
        ShowNotices(tab is ChatTabs.Hot or ChatTabs.Follow);
        ShowPosts(tab is ChatTabs.Notifications);

        FitTalks();
        ShowPeople();
    }

    /// <summary>Divides the window between the page and its neighbours, and has what stands there follow its new width.</summary>
    public void Divide()
    {
        var column = Window.sceneObject.Get<CanvasScaler>();
        bool isBroad = column.IsBroad;
        float half = (column.ColumnWidth - BeltWidth) / 2;
        bool isTight = half < TwoPeople;
        bool isTalk = Tab is ChatTabs.World or ChatTabs.CrossServer or ChatTabs.PrivateChat;
        float width = 0;
        if (isBroad && HasNeighbours) width = isTight && isTalk ? OnePerson : half;

        SetWidthBeside(width);
        if (isBroad) people.InRow = isTight ? 1 : 2;
        ArrangePages(isBroad);
    }

    /// <summary>The page gets the rest.</summary>
    void SetWidthBeside(float width)
    {
        page.RectTransform.OffsetMax += new Vector2(widthBeside - width, 0);
        widthBeside = width;
        beside.RectTransform.Size = beside.RectTransform.Size with { X = width - Margins };
    }

    /// <summary>Has the alliance and the feed arrange themselves anew, but only when the screen has really taken another shape.</summary>
    void ArrangePages(bool isBroad)
    {
        if (arrangedFor == (Screen.IsWide, isBroad)) return;

        arrangedFor = (Screen.IsWide, isBroad);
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

    /// <summary>
    /// Called when the window has another shape, or something has opened or closed beside it. What the player does here goes on.
    /// </summary>
    [PopupEvent(TEventType.ScreenArranged)]
    void OnArranged()
    {
        if (Tab != ChatTabs.PrivateChat)
        {
            Arrange();
            return;
        }

        // The private page arranges its neighbours itself.
        Divide();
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
            people.Show("Chat_write_to", ChatPerson.ToWriteTo, ChatPerson.IsWorldLoading);
        else if (Window.Room.IsOnFeed)
            people.Show("Feed_people", ChatPerson.ToFollow, ChatPerson.IsWorldLoading, KnowsPosts ? room : "");
        else
            people.Show("Chat_who_is_here", ChatPerson.SpeakersIn(room), ChatPerson.IsLoading(room), room);
    }

    void FitTalks()
    {
        float count = Math.Clamp(LChatRoomMgr.I.GetCustomRoom().Count, 1, MostTalks);
        float height = count * TalkHeight + TalksRims + (count > 1 ? TalksButton : 0);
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
        ChatFeedPage.ForgetNews(RedPointConfigSocial.Notice);

        // The page proposes to follow the authors of posts.
        if (!KnowsPosts) LFeedPostMgr.I.PullLatestPost(PostListTypeHot);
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
        ChatFeedPage.ForgetNews(RedPointConfigSocial.LiveFeedHot);
    }

    /// <summary>Notices that come while their page is open don't count as news.</summary>
    [PopupEvent(TEventType.EVENT_FEED_RECEIVE_NOTICE)]
    void OnNotices()
    {
        if (Window.Feed.ShowsNotices || notices.Active) ChatFeedPage.ForgetNews(RedPointConfigSocial.Notice);
    }
}
