namespace Logic;

/// <summary>
/// The player's friends, friend requests and blocked players. The server sends these three lists. Friends and requests are sorted with the
/// latest first.
/// </summary>
public sealed class LFriend : SessionIns<LFriend>
{
    /// <summary>Players whose friend requests have been answered, in the order in which the server confirms it.</summary>
    readonly Queue<long> answered = [];

    readonly HashSet<long> asked = [];

    public List<Friend> MyFriends { get; private set; } = [];
    public List<FriendApply> MyApplyList { get; private set; } = [];
    public List<BlackListItem> MyBlackList { get; private set; } = [];

    public void Init()
    {
        MessageMgr.RegisterMsg<FriendsListAck>(this, answer => ShowFriends(answer.friendList));
        MessageMgr.RegisterMsg<FriendApplyListAck>(this, answer => ShowRequests(answer.apply));
        MessageMgr.RegisterMsg<PlayerChatBlockInfoListAck>(this, answer => ShowBlocked(answer.players));
        MessageMgr.RegisterMsg<FriendNewAddNtf>(this, OnNewFriend);
        MessageMgr.RegisterMsg<FriendNewApplyNtf>(this, OnNewRequest);
        MessageMgr.RegisterMsg<FriendRemoveNtf>(this, OnFriendLost);
        MessageMgr.RegisterMsg<FriendApplyOptAck>(this, OnAnswered);
        MessageMgr.RegisterMsg<FriendApplyOptNtf>(this, notice => OnRefused(notice.targetId));
        MessageMgr.RegisterMsg<FriendRemoveAck>(this, answer => ShowSuccess(answer.err, "CONTACTS_ContactRemoved"));
        MessageMgr.RegisterMsg<PlayerQueryAck>(this, OnFound);
        MessageMgr.RegisterMsg<PlayerChatBlockAck>(this, OnBlocked);
        this.Forward<FriendVisitNtf>(TEventType.FriendVisitNtf);

        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, ClearRequests, this);
        ClearRequests();
        GetData();
    }

    /// <summary>Called after a reconnect, since answers may have been lost.</summary>
    void ClearRequests()
    {
        asked.Clear();
        answered.Clear();
    }

    public void GetData()
    {
        MessageMgr.Send(new FriendsListReq());
        MessageMgr.Send(new FriendApplyListReq());
        MessageMgr.Send(new PlayerChatBlockInfoListReq());
    }

    public bool IsFriend(long playerId) => MyFriends.Exists(friend => friend.summary?.playerId == playerId);

    /// <summary>Whether that player has sent a friend request that hasn't been answered yet.</summary>
    public bool IsApply(long playerId) => MyApplyList.Exists(request => request.summary?.playerId == playerId);

    /// <summary>Whether a friend request has been sent to that player since the last reconnect and hasn't been answered yet.</summary>
    public bool HasRequested(long playerId) => asked.Contains(playerId);

    public bool IsBlack(long playerId) => MyBlackList.Exists(entry => entry.summary?.playerId == playerId);

    /// <summary>Returns the text key of a reason why a friend request isn't possible; null if none is known.</summary>
    public string? ReasonAgainst(long playerId) =>
        GetRequestError(playerId) ?? (HasRequested(playerId) ? "ERRCODE_friendapplyduplicate" : null);

    /// <summary>Sends a friend request to another player, or shows why that isn't possible.</summary>
    public void AddFriend(long playerId)
    {
        if (GetRequestError(playerId) is { } problem)
            FloatTips.FloatKey(problem);
        else if (playerId != LPlayer.I.PlayerID)
            MessageMgr.SendOnce(new FriendApplyReq { targetId = playerId }, answer => OnRequestSent(playerId, answer));
    }

    public void FriendApplyOptReq(long playerId, RelationOpt answer)
    {
        if (answered.Contains(playerId)) return;

        answered.Enqueue(playerId);
        MessageMgr.Send(new FriendApplyOptReq { opt = answer, targetId = playerId });
    }

    public void DelFriend(long playerId) => MessageMgr.SendOnce(new FriendRemoveReq { targetId = playerId });

    /// <summary>Called when the player has written to a friend. The list of friends is sorted by this time.</summary>
    public void FriendUpdateContactReq(long playerId) => MessageMgr.Send(new FriendUpdateContactReq { targetId = playerId });

    public void VisitFriend(long playerId)
    {
        if (IsFriend(playerId)) MessageMgr.Send(new FriendVisitReq { targetId = playerId });
    }

    public void MutePlayerReq(long playerId)
    {
        if (!IsBlack(playerId)) ChangeBlackList(playerId, ChatBlockAction.ChatBlockAdd);
    }

    public void UnMutePlayerReq(long playerId)
    {
        if (IsBlack(playerId)) ChangeBlackList(playerId, ChatBlockAction.ChatBlockRm);
    }

    public static void ChangeBlackList(long playerId, ChatBlockAction action) =>
        MessageMgr.SendOnce(new PlayerChatBlockReq { targetId = playerId, action = action });

    /// <summary>
    /// Removes a player's posts, comments and notices, and subtracts their chat messages from the unread ones. Called when they are
    /// blocked, in the feed or elsewhere, before they are added to the block list.
    /// </summary>
    internal static void RemoveContentOf(long playerId)
    {
        LFeedPostMgr.I.RemovePostsOf(playerId);
        LFeedCommentMgr.I.RemoveCommentsOf(playerId);
        LFeedNoticeMgr.I.RemoveNoticesOf(playerId);
        LChatMessageMgr.I.ClearUnreadOf(playerId);
    }

    string? GetRequestError(long playerId)
    {
        if (MyFriends.Count >= MetaConfig.FriendMaxNum) return "CONTACTS_ContactList";
        if (IsFriend(playerId)) return "CONTACTS_addedplayer";
        if (IsApply(playerId)) return "CONTACTS_AskedTip";
        if (IsBlack(playerId)) return "CONTACTS_unblocking";
        return null;
    }

    void ShowFriends(IEnumerable<Friend> friends)
    {
        MyFriends = [.. friends.OrderByDescending(friend => friend.contactTime).ThenByDescending(friend => friend.timestamp)];
        EventMgr.FireEvent(TEventType.FriendsListRefresh);
    }

    void ShowRequests(IEnumerable<FriendApply> requests)
    {
        MyApplyList = [.. requests.OrderByDescending(request => request.timestamp)];
        EventMgr.FireEvent(TEventType.FriendApplyListRefresh);
    }

    void ShowBlocked(IEnumerable<BlackListItem> players)
    {
        MyBlackList = [.. players.OrderByDescending(player => player.summary?.playerId)];
        ShowFriends(MyFriends.FindAll(friend => !IsBlack(friend.summary?.playerId ?? 0)));
        EventMgr.FireEvent(TEventType.FriendBlackListRefresh);
    }

    void OnNewFriend(FriendNewAddNtf notice)
    {
        if (notice.friend is not { summary: { } player } friend || IsFriend(player.playerId)) return;

        if (asked.Remove(player.playerId))
            FloatTips.FloatMsg(LocalizationMgr.Format("CONTACTS_Accepted", UIHelper.PlainName(player.head?.name)));
        DropRequest(player.playerId);
        ShowFriends(MyFriends.Append(friend));
    }

    void OnFriendLost(FriendRemoveNtf notice) =>
        ShowFriends(MyFriends.FindAll(friend => friend.summary?.playerId != notice.targetId));

    void OnNewRequest(FriendNewApplyNtf notice)
    {
        if (notice.apply is not { summary: { } player } request || IsApply(player.playerId)) return;

        ShowRequests(MyApplyList.Append(request));
    }

    void OnRequestSent(long playerId, FriendApplyAck answer)
    {
        ShowSuccess(answer.err, "CONTACTS_Requested2");

        // If that player had also sent a request, they are already friends.
        bool waits = answer.err is ErrCodeSuccess or ErrCodeFriendApplyDuplicate && !IsFriend(playerId);
        if (waits) asked.Add(playerId);
        EventMgr.FireEvent(TEventType.FriendApplyListRefresh);
    }

    void OnAnswered(FriendApplyOptAck answer)
    {
        if (answered.TryDequeue(out long playerId) && answer.err == ErrCodeSuccess)
            DropRequest(playerId);
    }

    void OnRefused(long playerId)
    {
        if (asked.Remove(playerId)) EventMgr.FireEvent(TEventType.FriendApplyListRefresh);
    }

    void OnFound(PlayerQueryAck answer)
    {
        if (answer is { err: ErrCodeSuccess, summary: { } player })
            EventMgr.FireEvent(TEventType.FriendsSearchRefresh, player);
    }

    void OnBlocked(PlayerChatBlockAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        bool isBlocked = answer.action == ChatBlockAction.ChatBlockAdd;
        if (isBlocked)
        {
            DropRequest(answer.targetId);
            RemoveContentOf(answer.targetId);
            MessageMgr.Send(new PlayerChatBlockInfoListReq());
        }
        else
        {
            ShowBlocked(MyBlackList.FindAll(entry => entry.summary?.playerId != answer.targetId));
            MessageMgr.Send(new FriendsListReq());
        }

        FloatTips.FloatKey(isBlocked ? "Player_Block_Success" : "Player_Block_Undo_Tips");
    }

    void DropRequest(long playerId)
    {
        if (IsApply(playerId))
            ShowRequests(MyApplyList.FindAll(request => request.summary?.playerId != playerId));
    }

    /// <summary>Shows a toast if the request succeeded. Refusals have their own toast.</summary>
    static void ShowSuccess(ErrCode err, string key)
    {
        if (err == ErrCodeSuccess) FloatTips.FloatKey(key);
    }
}
