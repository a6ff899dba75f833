namespace Logic;

/// <summary>What others did in the feed that concerns the player.</summary>
public sealed class LFeedNoticeMgr : SessionIns<LFeedNoticeMgr>
{
    const int pullCount = 8;

    readonly FeedPages<NtfUnion> allNotices = new();

    public void Init()
    {
        MessageMgr.RegisterMsg<PullNtfListAck>(this, OnPage);
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, allNotices.ForgetAsked, this);
    }

    /// <summary>Newest first.</summary>
    public IReadOnlyList<NtfUnion> GetAllNotices() => allNotices.Items;

    public void PullLatestNotice() => Pull(PullTimming.Latest);

    public void PullHistoryNotice() => Pull(PullTimming.History);

    void Pull(PullTimming page) => MessageMgr.Send(new PullNtfListReq { timestamp = allNotices.Ask(page), numOfNtf = pullCount });

    void OnPage(PullNtfListAck answer)
    {
        var notices = answer.errCode == ErrCodeSuccess ? answer.ntfs : null;

        // The time that is given is that of the page's last notice, so the next page begins before it.
        var taken = allNotices.Take(notices, answer.timestamps - 1);
        EventMgr.FireEvent(TEventType.EVENT_FEED_RECEIVE_NOTICE, taken);
    }
}
