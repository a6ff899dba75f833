namespace UI;

/// <summary>A list of posts, with what the player is just posting among them.</summary>
public sealed class UIFeedPostChannel : UIFeedChannel
{
    /// <summary>The width of the list on a page of one column.</summary>
    const float UsualWidth = 904;

    readonly List<Post> showData = [];

    /// <summary>What the player has liked or no longer likes, and the server hasn't confirmed: clicks on it do nothing.</summary>
    readonly HashSet<long> unconfirmedLikes = [];

    SceneObject answerPrototype = null!;
    int countInStore;

    public PostListType postListType { get; private set; }

    protected override int Count => showData.Count;

    protected override bool IsWriting => List.ItemList.Any(row => row.UserObjectData is FeedPostView { IsWriting: true });

    public override void StartControl(SceneObject rootGO, string shownChannel)
    {
        postListType = LFeedHelper.ChannelToPostListType(shownChannel);
        answerPrototype = rootGO.Child("itemtoclone/cont_comment");
        unconfirmedLikes.Clear();
        Listen();
        base.StartControl(rootGO, shownChannel);
    }

    protected override void Ask(PullTimming page)
    {
        if (page == PullTimming.History)
            LFeedPostMgr.I.PullHistoryPost(postListType);
        else
            LFeedPostMgr.I.PullLatestPost(postListType);
    }

    /// <summary>Posts stand in the order of their time. Of two at the same time the one that isn't confirmed comes first.</summary>
    protected override void Rebuild()
    {
        var confirmed = LFeedPostMgr.I.GetAllPostsSendByGS(postListType);
        countInStore = confirmed.Count;
        showData.Clear();
        showData.AddRange(
            LFeedPostMgr.I.GetUnAckedPosts().Select(waiting => waiting.post).Concat(confirmed).OrderBy(post => post.createTime));
    }

    protected override SkelnLoopListViewItem MakeRow(int index)
    {
        var item = List.NewListViewItem("cont_post_left")!;
        var row = (FeedPostView)(item.UserObjectData ??= new FeedPostView(item.SceneObject, answerPrototype, OnClickLike));
        float extra = Math.Max(0, List.RectTransform.Size.X - UsualWidth);
        row.Show(showData[index - 1], extra, sizeChanged: () => OnItemSizeChanged(item.ItemIndex));
        return item;
    }

    void Listen()
    {
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_RECEIVE_POST, (PullTimming page, PostListType type) => OnPosts(page, type), this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_CREATE_PREVIEW_POST, () => RefreshDataAndShowItems(ListViewMoveType.ToBottom), this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_CREATE_POST_ACK, OnPosted, this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_UPLOAD_FILE_FAILED, Redraw, this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_REMOVE_POST_SEND_BY_MUTE_PLAYER, Redraw, this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_REMOVE_COMMENT_SEND_BY_MUTE_PLAYER, Redraw, this);

        EventMgr.RegisterEvent(TEventType.EVENT_FEED_RECEIVE_COMMENT, (PullTimming page, long post) => ShowAnswers(page, post), this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_CREATE_COMMENT_ACK, (CreateCommentAck answer) => OnAnswered(answer), this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_LIKE_ACK, (LikeAck answer) => OnLiked(answer.postID), this);
        EventMgr.RegisterEvent(TEventType.EVENT_FEED_LIKE_CANCEL_ACK, (LikeCancelAck answer) => OnLiked(answer.postID), this);

        EventMgr.RegisterEvent(TEventType.EVENT_FEED_NEW_POST_NTF, LoadNews, this);
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, unconfirmedLikes.Clear, this);
        if (postListType == PostListTypeFollow)
            EventMgr.RegisterEvent(TEventType.EVENT_FEED_FOLLOW_ACK, LoadNews, this);
        MessageMgr.RegisterMsg<LiveFeedDingDongNtf>(this, _ => LoadNews());
    }

    void Redraw() => RefreshDataAndShowItems(ListViewMoveType.NoMovement);

    /// <summary>Called when a post is confirmed, and gets its buttons. A player at the end of the list goes on seeing all of it.</summary>
    void OnPosted() => RefreshDataAndShowItems(IsReadingTheEnd ? ListViewMoveType.ToBottom : ListViewMoveType.NoMovement);

    void OnPosts(PullTimming page, PostListType type)
    {
        if (type == postListType || type == PostListTypeErr)
            OnPage(page, hasMore: LFeedPostMgr.I.GetAllPostsSendByGS(type).Count > countInStore);
    }

    void OnClickLike(FeedWords words)
    {
        if (!unconfirmedLikes.Add(words.Id)) return;

        if (words.IsLiked)
            LFeed.I.CancelLike(words.Post.postID, words.Id);
        else
            LFeed.I.Like(words.Post.postID, words.Id);
    }

    void OnLiked(long id)
    {
        unconfirmedLikes.Remove(id);
        Redraw();
    }

    /// <summary>Counts the new answer and fetches it, with the latest of its post.</summary>
    void OnAnswered(CreateCommentAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        if (showData.Find(post => post.postID == answer.mainPostID) is { } post) post.commentCount++;
        LFeedCommentMgr.I.PullLatestComment(answer.mainPostID);
    }

    /// <summary>
    /// Shows the answers that have arrived. Below the last post they would stand out of sight, so the list goes to its end.
    /// </summary>
    void ShowAnswers(PullTimming page, long postId)
    {
        bool isBelowLast = page == PullTimming.Latest && showData is [.., var last] && last.postID == postId;
        RefreshDataAndShowItems(isBelowLast ? ListViewMoveType.ToBottom : ListViewMoveType.NoMovement);
    }
}
