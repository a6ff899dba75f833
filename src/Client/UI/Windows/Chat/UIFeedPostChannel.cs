namespace UI;

/// <summary>A list of posts, including those that the player is currently sending.</summary>
public sealed class UIFeedPostChannel : UIFeedChannel
{
    /// <summary>Width of the list on a single-column page.</summary>
    const float DefaultWidth = 904;

    readonly List<Post> showData = [];

    /// <summary>Posts and comments whose changed like isn't confirmed yet. Clicks on their like buttons are ignored.</summary>
    readonly HashSet<long> unconfirmedLikes = [];

    SceneObject answerPrototype = null!;
    int storedCount;

    public PostListType postListType { get; private set; }

    protected override int Count => showData.Count;

    protected override bool IsWriting => List.ItemList.Any(row => row.UserObjectData is FeedPostView { IsWriting: true });

    public override void StartControl(SceneObject rootGO, string shownChannel)
    {
        postListType = LFeedHelper.ChannelToPostListType(shownChannel);
        answerPrototype = rootGO.Child("itemtoclone/cont_comment");
        unconfirmedLikes.Clear();
        Subscribe();
        base.StartControl(rootGO, shownChannel);
    }

    protected override void Ask(PullTimming page)
    {
        if (page == PullTimming.History)
            LFeedPostMgr.I.PullHistoryPost(postListType);
        else
            LFeedPostMgr.I.PullLatestPost(postListType);
    }

    /// <summary>Sorts the posts by time. If two have the same time, the unconfirmed one comes first.</summary>
    protected override void Rebuild()
    {
        var confirmed = LFeedPostMgr.I.GetAllPostsSendByGS(postListType);
        storedCount = confirmed.Count;
        showData.Clear();
        showData.AddRange(
            LFeedPostMgr.I.GetUnAckedPosts().Select(waiting => waiting.post).Concat(confirmed).OrderBy(post => post.createTime));
    }

    protected override SkelnLoopListViewItem CreateRow(int index)
    {
        var item = List.NewListViewItem("cont_post_left")!;
        var row = (FeedPostView)(item.UserObjectData ??= new FeedPostView(item.SceneObject, answerPrototype, OnClickLike));
        float extra = Math.Max(0, List.RectTransform.Size.X - DefaultWidth);
        row.Show(showData[index - 1], extra, sizeChanged: () => OnItemSizeChanged(item.ItemIndex));
        return item;
    }

    void Subscribe()
    {
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_RECEIVE_POST, (PullTimming page, PostListType type) => OnPostsReceived(page, type),
            this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_CREATE_PREVIEW_POST, () => RefreshDataAndShowItems(ListViewMoveType.ToBottom), this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_CREATE_POST_ACK, OnPosted, this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_UPLOAD_FILE_FAILED, Redraw, this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_REMOVE_POST_SEND_BY_MUTE_PLAYER, Redraw, this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_REMOVE_COMMENT_SEND_BY_MUTE_PLAYER, Redraw, this);

        EventMgr.RegisterEvent(TEventType.EVENT_FEED_RECEIVE_COMMENT, (PullTimming page, long post) => ShowAnswers(page, post), this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_CREATE_COMMENT_ACK, (CreateCommentAck answer) => OnAnswered(answer), this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_LIKE_ACK, (LikeAck answer) => OnLiked(answer.postID), this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_LIKE_CANCEL_ACK, (LikeCancelAck answer) => OnLiked(answer.postID), this);

        EventMgr.RegisterEvent(TEventType.EVENT_FEED_NEW_POST_NTF, LoadLatest, this);
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, unconfirmedLikes.Clear, this);
        if (postListType == PostListTypeFollow)
            EventMgr.RegisterEvent(TEventType.EVENT_FEED_FOLLOW_ACK, LoadLatest, this);
        MessageMgr.RegisterMsg<LiveFeedDingDongNtf>(this, _ => LoadLatest());
    }

    void Redraw() => RefreshDataAndShowItems(ListViewMoveType.NoMovement);

    /// <summary>Called when the server has accepted or refused a post. If the player is at the end of the list, stays there.</summary>
    void OnPosted() => RefreshDataAndShowItems(IsAtEnd ? ListViewMoveType.ToBottom : ListViewMoveType.NoMovement);

    void OnPostsReceived(PullTimming page, PostListType type)
    {
        if (type == postListType || type == PostListTypeErr)
            OnPageLoaded(page, hasMore: LFeedPostMgr.I.GetAllPostsSendByGS(type).Count > storedCount);
    }

    void OnClickLike(FeedEntry entry)
    {
        if (!unconfirmedLikes.Add(entry.Id)) return;

        if (entry.IsLiked)
            LFeed.I.CancelLike(entry.Post.postID, entry.Id);
        else
            LFeed.I.Like(entry.Post.postID, entry.Id);
    }

    void OnLiked(long id)
    {
        unconfirmedLikes.Remove(id);
        Redraw();
    }

    /// <summary>Increases the post's comment count, and requests its latest comments, including the new one.</summary>
    void OnAnswered(CreateCommentAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        if (showData.Find(post => post.postID == answer.mainPostID) is { } post) post.commentCount++;
        LFeedCommentMgr.I.PullLatestComment(answer.mainPostID);
    }

    /// <summary>Shows comments that have arrived. For the latest comments on the last post, scrolls to the end.</summary>
    void ShowAnswers(PullTimming page, long postId)
    {
        bool isBelowLast = page == PullTimming.Latest && showData is [.., var last] && last.postID == postId;
        RefreshDataAndShowItems(isBelowLast ? ListViewMoveType.ToBottom : ListViewMoveType.NoMovement);
    }
}
