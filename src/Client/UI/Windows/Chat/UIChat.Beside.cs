namespace UI;

// What a broad page shows beside the open channel: who is there, the other talks, or another page of the feed.
public sealed partial class UIChat
{
    const string BesideRoot = Root + "Beside/";

    /// <summary>Of the page alone, of the alliance's beside what its buttons open, and of what opens beside it.</summary>
    const float Breadth = 2500, HomeBreadth = 1840, ColumnWidth = 1080;

    /// <summary>Less has no room for two columns beside the belt of channels.</summary>
    const float LeastBreadth = 2060, BeltWidth = 116;

    /// <summary>Around what stands beside the open channel.</summary>
    const float Margins = 32;

    /// <summary>The talks have room for so many above the people. One takes so much, their paper the rest, and the button under several.</summary>
    const int MostTalks = 4;
    const float TalkHeight = 160, TalksRest = 48, TalksButton = 108;

    [PopupField(Root + "Beside")] SceneObject beside;
    [PopupField(BesideRoot + "TalksBeside")] SceneObject talksBeside;
    [PopupField(BesideRoot + "PeopleBeside")] SceneObject peopleBeside;
    [PopupField(BesideRoot + "PeopleBeside/People")] ChatPeople people;
    [PopupField(BesideRoot + "NoticesBeside/Page")] UIFeedNoticePage noticesBeside;
    [PopupField(BesideRoot + "PostsBeside/Page")] SceneObject postsBeside;
    [PopupField(Middle + "PeopleToWriteTo")] ChatPeople peopleToWriteTo;

    readonly UIFeedPostChannel postsBesideChannel = new();

    /// <summary>What the open channel leaves to its neighbours.</summary>
    float left;

    (bool IsWide, bool IsBroad) arrangedFor;

    static bool KnowsPosts => LFeedPostMgr.I.GetAllPostsSendByGS(PostListType.PostListTypeHot) is not [];

    bool ShowsHome => CurrentTab == ChatTabs.Alliance && LPlayer.I.IsPlayerInUnion();

    bool HasTalk => CurrentTab == ChatTabs.PrivateChat && CurrentChannel != "";

    /// <summary>Who has nobody to talk with yet chooses somebody on the whole page.</summary>
    bool HasNeighbours => CurrentTab is not (ChatTabs.Alliance or ChatTabs.PrivateChat) || HasTalk;

    void BindBeside()
    {
        people.Chosen = player =>
        {
            if (CurrentTab == ChatTabs.PrivateChat)
                StartChatWithSomeone(player);
            else if (IsOnFeed)
                UIFeedPlayerProfile.Show(player.ID);
            else
                UIOtherPlayerData.Open(player.ID);
        };
        peopleToWriteTo.Chosen = player => StartChatWithSomeone(player);
    }

    /// <summary>The page is as broad as what it shows, and what has been opened from it, allow.</summary>
    void FitWidth()
    {
        bool isAtLeft = Columns.IsAtLeft(sceneObject);
        float room = Screen.Units.X - LeftRim - (isAtLeft ? ColumnWidth : 0);
        float breadth = Math.Min(room, ShowsHome && isAtLeft ? HomeBreadth : Breadth);
        bool isColumn = breadth < (ShowsHome ? HomeBreadth : LeastBreadth) || CurrentTab == ChatTabs.Alliance && !ShowsHome;
        Columns.Widen(sceneObject, isColumn ? 0 : breadth);

        bool isBroad = Columns.IsBroad(sceneObject);
        float half = isBroad && HasNeighbours ? (breadth - BeltWidth) / 2 : 0;
        middleRoot.RectTransform.OffsetMax += new Vector2(left - half, 0);
        left = half;
        beside.RectTransform.Size = beside.RectTransform.Size with { X = half - Margins };
        if (arrangedFor == (Screen.IsWide, isBroad)) return;

        arrangedFor = (Screen.IsWide, isBroad);
        if (ShowsHome && home.rootObj.Active) home.Arrange();
        if (IsOnFeed) postChannel.RefreshDataAndShowItems(ListViewMoveType.NoMovement);
    }

    /// <summary>The window has another shape, or something has opened beside it or has closed. What the player does here goes on.</summary>
    [PopupEvent(TEventType.ScreenArranged)]
    void OnArranged()
    {
        if (Screen.IsWide) SlideBelt(false);
        FitWidth();
        if (CurrentTab == ChatTabs.PrivateChat && CurrentChannel == "")
            ShowTalks();
        else
            ShowBeside();
    }

    void ShowBeside()
    {
        FitWidth();
        ChatTabs? tab = left > 0 ? CurrentTab : null;
        beside.Active = tab != null;
        FitTalks(tab == ChatTabs.PrivateChat);
        peopleBeside.Active = tab is not (null or ChatTabs.Notifications);
        ShowPeople();
        ShowNoticesBeside(tab is ChatTabs.Hot or ChatTabs.Follow);
        ShowPostsBeside(tab == ChatTabs.Notifications);
    }

    [PopupEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady)]
    [PopupEvent(TEventType.ChatReceiveHistoryMsgWithAdditionalDataReady)]
    [PopupEvent(TEventType.FriendsListRefresh)]
    [PopupEvent(TEventType.FriendBlackListRefresh)]
    [PopupEvent(TEventType.EVENT_FEED_RECEIVE_POST)]
    void ShowPeople()
    {
        if (peopleToWriteTo.rootObj.Active) peopleToWriteTo.Show("Chat_write_to", ChatPerson.ToWriteTo);
        if (!peopleBeside.Active) return;

        if (CurrentTab == ChatTabs.PrivateChat)
            people.Show("Chat_write_to", ChatPerson.ToWriteTo);
        else if (IsOnFeed)
            people.Show("Feed_people", ChatPerson.ToFollow, KnowsPosts ? CurrentChannel : "");
        else
            people.Show("Chat_who_is_here", ChatPerson.SpeakersIn(CurrentChannel), CurrentChannel);
    }

    void FitTalks(bool isShown)
    {
        talksBeside.Active = isShown;
        int talks = Math.Clamp(LChatRoomMgr.I.GetCustomRoom().Count, 1, MostTalks);
        float height = talks * TalkHeight + TalksRest + (talks > 1 ? TalksButton : 0);
        talksBeside.RectTransform.Size = talksBeside.RectTransform.Size with { Y = height };
    }

    void ShowNoticesBeside(bool isShown)
    {
        var paper = noticesBeside.rootObj.Parent!;
        if (paper.Active == isShown) return;

        paper.Active = isShown;
        if (!isShown)
        {
            noticesBeside.Hide();
            return;
        }

        noticesBeside.Show();
        ForgetNews(RedPointConfigSocial.Notice);

        // Their authors are who could be followed.
        if (!KnowsPosts) LFeedPostMgr.I.PullLatestPost(PostListType.PostListTypeHot);
    }

    /// <summary>The player sees what has just happened.</summary>
    [PopupEvent(TEventType.EVENT_FEED_RECEIVE_NOTICE)]
    void OnNotices()
    {
        if (noticePage.rootObj.Active || noticesBeside.rootObj.Parent!.Active) ForgetNews(RedPointConfigSocial.Notice);
    }

    void ShowPostsBeside(bool isShown)
    {
        var paper = postsBeside.Parent!;
        if (paper.Active == isShown) return;

        paper.Active = isShown;
        if (!isShown)
        {
            postsBesideChannel.StopControl();
            return;
        }

        postsBesideChannel.StartControl(postsBeside, LFeedHelper.liveFeedHotChannel);
        ForgetNews(RedPointConfigSocial.LiveFeedHot);
    }

    void CloseBeside()
    {
        ShowNoticesBeside(false);
        ShowPostsBeside(false);
        people.Hide();
        beside.Active = false;
    }
}
