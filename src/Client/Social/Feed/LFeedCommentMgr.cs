namespace Logic;

/// <summary>The loaded comments of each post. Loading begins when the player asks for older ones or writes one.</summary>
public sealed class LFeedCommentMgr : SessionIns<LFeedCommentMgr>
{
    const int pullCount = 5;

    readonly Dictionary<long, FeedPages<Comment>> allComments = [];

    /// <summary>Starts with the current time, so that the server can distinguish comments of this run from earlier ones.</summary>
    long lastRequestId = GameTime.Time;

    public void Init()
    {
        MessageMgr.RegisterMsg<PullCommentsAck>(this, OnPage);
        this.Forward<CreateCommentAck>(TEventType.EVENT_FEED_CREATE_COMMENT_ACK);
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, ClearRequests, this);
    }

    /// <summary>Newest first. Empty if none have been loaded.</summary>
    public IReadOnlyList<Comment> GetAllComments(long postId) => allComments.GetValueOrDefault(postId)?.Items ?? [];

    public void PullLatestComment(long postId) => Pull(postId, PullTimming.Latest);

    public void PullHistoryComment(long postId) => Pull(postId, PullTimming.History);

    /// <param name="commentObjectId">Id of the post or comment that this is a reply to.</param>
    public void Comment(long postId, long commentObjectId, string comment)
    {
        if (comment.Trim() != "")
            LFeed.Translate(comment, content => SendComment(postId, commentObjectId, content));
    }

    /// <summary>Reloads the comments of posts that have newer ones than those loaded.</summary>
    internal void CatchUp(IEnumerable<Post> posts)
    {
        foreach (var post in posts)
        {
            var existing = GetAllComments(post.postID);
            if (existing is [] || post.lastComment is not { } last) continue;

            bool isKnown = existing.Any(comment => comment.commentID == last.commentID);
            if (!isKnown) PullLatestComment(post.postID);
        }
    }

    internal void ShowLike(long postId, long commentId, bool isLiked)
    {
        // The latest comment is also part of its post, which can be in several lists.
        var lastOnes = Enum.GetValues<PostListType>().SelectMany(LFeedPostMgr.I.GetAllPostsSendByGS).Select(post => post.lastComment);
        var shown = GetAllComments(postId).Concat(lastOnes).OfType<Comment>().Distinct();
        foreach (var comment in shown.Where(comment => comment.commentID == commentId && comment.isLiked != isLiked))
        {
            comment.isLiked = isLiked;
            comment.likeCount = Math.Max(0, comment.likeCount + (isLiked ? 1 : -1));
        }
    }

    internal void RemoveCommentsOf(long playerId)
    {
        foreach (var pages in allComments.Values)
            pages.Items.RemoveAll(comment => comment.creatorID == playerId);
        EventMgr.FireEvent(TEventType.EVENT_FEED_REMOVE_COMMENT_SEND_BY_MUTE_PLAYER);
    }

    void SendComment(long postId, long commentObjectId, string content)
    {
        Statistic.I.MakeStatistic(LChat.SentMessages, 1);
        RequestOutbox.I.Send(
            new CreateCommentReq { mainPostID = postId, commentPostID = commentObjectId, content = content, clientID = ++lastRequestId });
    }

    void ClearRequests()
    {
        foreach (var pages in allComments.Values) pages.ClearRequests();
    }

    void Pull(long postId, PullTimming page)
    {
        var pages = allComments.GetOrAdd(postId, _ => new());
        MessageMgr.Send(new PullCommentsReq { mainPostID = postId, timestamp = pages.Ask(page), numOfComments = pullCount });
    }

    void OnPage(PullCommentsAck answer)
    {
        var comments = answer.errCode == ErrCodeSuccess ? answer.comments : null;
        var pages = allComments.GetValueOrDefault(answer.mainPostID);
        var timing = pages?.Take(comments, answer.nextPullTimeStamp) ?? PullTimming.Invalid;
        EventMgr.FireEvent(TEventType.EVENT_FEED_RECEIVE_COMMENT, timing, answer.mainPostID);
    }
}
