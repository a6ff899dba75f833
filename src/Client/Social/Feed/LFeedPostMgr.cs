using Skeln.Social;

namespace Logic;

/// <summary>A post by the player that the server hasn't confirmed yet.</summary>
public sealed record UnAckedPost(long requestID, Post post);

/// <summary>The posts of the feed, in a separate list for each page, and the player's new posts.</summary>
public sealed class LFeedPostMgr : SessionIns<LFeedPostMgr>
{
    const int pullCount = 8;

    /// <summary>The pull point for the newest page of the popular posts.</summary>
    const long hotPostPullPoint = long.MaxValue;

    const int SentPictures = 10146005;

    readonly Dictionary<PostListType, FeedPages<Post>> allPosts = [];
    readonly List<UnAckedPost> unAckedPosts = [];

    /// <summary>Starts with the current time, so that the server can distinguish posts of this run from earlier ones.</summary>
    long requestIDCounter = GameTime.Time;

    public void Init()
    {
        MessageMgr.RegisterMsg<PullPostListAck>(this, OnPage);
        MessageMgr.RegisterMsg<CreatePostAck>(this, OnConfirmed);
        MessageMgr.RegisterMsg<LiveFeedNewPostNtf>(this, notice => EventMgr.FireEvent(TEventType.EVENT_FEED_NEW_POST_NTF, notice.post));
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, ClearRequests, this);
    }

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<Post> GetAllPostsSendByGS(PostListType listType) => PagesOf(listType).Items;

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<UnAckedPost> GetUnAckedPosts() => unAckedPosts;

    public void PullLatestPost(PostListType postListType)
    {
        long now = PagesOf(postListType).Ask(PullTimming.Latest);
        Pull(postListType, postListType == PostListTypeHot ? hotPostPullPoint : now);
    }

    public void PullHistoryPost(PostListType postListType) => Pull(postListType, PagesOf(postListType).Ask(PullTimming.History));

    /// <summary>If the text is empty, shows a toast and returns false.</summary>
    public bool SendTextPost(string textContent)
    {
        if (textContent.Trim() == "")
        {
            FloatTips.FloatKey("MAIL_neet_content");
            return false;
        }

        // Display the post while it is being translated.
        long request = Preview(PostContentHelper.CreatePostContent(PostContentHelper.CreateTextContent(textContent), LFeed.CreateMeta()));
        LFeed.Translate(textContent, content => Send(content, request));
        return true;
    }

    /// <summary>Posts a picture, sound or video. It is displayed immediately, and sent when the upload is complete.</summary>
    public void SendFileTypePost(PostContentType contentType, byte[] fileData, string? title = null)
    {
        string placeholder = LFeed.I.NextFakeCDNUrl;
        LFeed.I.CacheCDNData(placeholder, fileData);
        long request = Preview(ContentFor(placeholder));
        DataTransferMgr.UploadData(fileData, OnUploaded, _ => OnUploadFailed(request), folderPrefix: "feed");

        void OnUploaded(string address)
        {
            LFeed.I.ReplaceFakeCDNUrlWithReal(placeholder, address);
            EventMgr.FireEvent(TEventType.EVENT_FEED_UPLOAD_FILE_SUCCESS);
            Send(ContentFor(address), request);
            if (contentType == PostContentType.ImageType) Statistic.I.MakeStatistic(SentPictures, 1);
        }

        string ContentFor(string address)
        {
            PostContentBase content = contentType switch
            {
                PostContentType.ImageType => PostContentHelper.CreateImageContent(address, title),
                PostContentType.AudioType => PostContentHelper.CreateAudioContent(address),
                PostContentType.VideoType => PostContentHelper.CreateVideoContent(address),
                _ => throw new ArgumentException($"{contentType} has no file."),
            };
            return PostContentHelper.CreatePostContent(content, LFeed.CreateMeta());
        }
    }

    /// <summary>Posts shared game content.</summary>
    public void SendUserdefinedPost(string dataInStr)
    {
        string content = PostContentHelper.CreatePostContent(PostContentHelper.CreateUserDefinedContent(dataInStr), null);
        Send(content, Preview(content));
    }

    internal void ShowLike(long postId, bool isLiked)
    {
        var shown = allPosts.Values.SelectMany(pages => pages.Items).Distinct();
        foreach (var post in shown.Where(post => post.postID == postId && post.isLiked != isLiked))
        {
            post.isLiked = isLiked;
            post.likeCount = Math.Max(0, post.likeCount + (isLiked ? 1 : -1));
        }
    }

    internal void RemovePostsOf(long playerId)
    {
        foreach (var pages in allPosts.Values) pages.Items.RemoveAll(post => post.creatorID == playerId);
        foreach (var post in allPosts.Values.SelectMany(pages => pages.Items).Distinct())
        {
            int loadedCount = LFeedCommentMgr.I.GetAllComments(post.postID).Count(comment => comment.creatorID == playerId);
            bool isLast = post.lastComment?.creatorID == playerId;
            post.commentCount -= Math.Max(loadedCount, isLast ? 1 : 0);
            if (isLast) post.lastComment = null;
        }

        EventMgr.FireEvent(TEventType.EVENT_FEED_REMOVE_POST_SEND_BY_MUTE_PLAYER);
    }

    /// <summary>Called when the player has unfollowed someone.</summary>
    internal void RemoveFollowed(long playerId)
    {
        PagesOf(PostListTypeFollow).Items.RemoveAll(post => post.creatorID == playerId);
        EventMgr.FireEvent(TEventType.EVENT_FEED_REMOVE_POST_SEND_BY_MUTE_PLAYER);
    }

    FeedPages<Post> PagesOf(PostListType type) => allPosts.GetOrAdd(type, static _ => new(hasOldestFirst: true));

    void ClearRequests()
    {
        foreach (var pages in allPosts.Values) pages.ClearRequests();
    }

    static void Pull(PostListType type, long point) =>
        MessageMgr.Send(new PullPostListReq { timestamp = point, type = type, numOfPosts = pullCount });

    void OnPage(PullPostListAck answer)
    {
        // A refusal doesn't always contain the list that it is about.
        if (answer.type == PostListTypeErr) ClearRequests();

        var posts = answer.errCode == ErrCodeSuccess ? answer.postList : null;
        var timing = PagesOf(answer.type).Take(posts, answer.nextPullPoint);
        EventMgr.FireEvent(TEventType.EVENT_FEED_RECEIVE_POST, timing, answer.type);
        LFeedCommentMgr.I.CatchUp(answer.postList);
    }

    long Preview(string content)
    {
        long request = requestIDCounter++;
        var post = new Post { postID = -1, content = content, creatorID = LPlayer.I.PlayerID, createTime = GameTime.Time };
        unAckedPosts.Add(new(request, post));
        EventMgr.FireEvent(TEventType.EVENT_FEED_CREATE_PREVIEW_POST, post, request);
        return request;
    }

    static void Send(string content, long request)
    {
        Statistic.I.MakeStatistic(LChat.SentMessages, 1);
        RequestOutbox.I.Send(new CreatePostReq { content = content, clientID = request });
    }

    /// <summary>Called when the server has accepted or refused a post.</summary>
    void OnConfirmed(CreatePostAck answer)
    {
        unAckedPosts.RemoveAll(waiting => waiting.requestID == answer.clientID);
        if (answer.errCode == ErrCodeSuccess) AddToAll(answer.post);
        EventMgr.FireEvent(TEventType.EVENT_FEED_CREATE_POST_ACK, answer);
    }

    void AddToAll(Post post)
    {
        foreach (var pages in allPosts.Values)
            if (!pages.Items.Exists(existing => existing.postID == post.postID)) pages.Items.Add(post);
    }

    void OnUploadFailed(long request)
    {
        unAckedPosts.RemoveAll(waiting => waiting.requestID == request);
        FloatTips.FloatKey("Chat_refused");
        EventMgr.FireEvent(TEventType.EVENT_FEED_UPLOAD_FILE_FAILED);
    }
}
