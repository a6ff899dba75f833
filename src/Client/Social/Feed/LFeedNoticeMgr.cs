namespace Logic;

/// <summary>Notices about other players' actions in the feed that concern the player.</summary>
public sealed class LFeedNoticeMgr : SessionIns<LFeedNoticeMgr>
{
    const int pullCount = 8;

    readonly FeedPages<NtfUnion> allNotices = new();

    public void Init()
    {
        MessageMgr.RegisterMsg<PullNtfListAck>(this, OnPage);
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, allNotices.ClearRequests, this);
    }

    /// <summary>Newest first.</summary>
    public IReadOnlyList<NtfUnion> GetAllNotices() => allNotices.Items;

    public void PullLatestNotice() => Pull(PullTimming.Latest);

    public void PullHistoryNotice() => Pull(PullTimming.History);

    /// <summary>Removes all notices about a player. A notice about several players' likes is only removed with the last of them.</summary>
    internal void RemoveNoticesOf(long playerId)
    {
        foreach (var likes in allNotices.Items.Select(notice => notice.ntfLike).OfType<NtfLike>())
            likes.likeCount -= likes.players.RemoveAll(person => person == playerId);

        allNotices.Items.RemoveAll(notice => notice is { ntfLike.players: [] }
            || (notice.ntfNewPost?.playerID ?? notice.ntfComment?.playerID ?? notice.ntfFollow?.followerID) == playerId);
        EventMgr.FireEvent(TEventType.EVENT_FEED_REMOVE_POST_SEND_BY_MUTE_PLAYER);
    }

    void Pull(PullTimming page) => MessageMgr.Send(new PullNtfListReq { timestamp = allNotices.Ask(page), numOfNtf = pullCount });

    void OnPage(PullNtfListAck answer)
    {
        var notices = answer.errCode == ErrCodeSuccess ? answer.ntfs : null;

        // The answer contains the time of the last notice on the page, so start the next page just before it.
        var timing = allNotices.Take(notices, answer.timestamps - 1);
        EventMgr.FireEvent(TEventType.EVENT_FEED_RECEIVE_NOTICE, timing);
    }
}
