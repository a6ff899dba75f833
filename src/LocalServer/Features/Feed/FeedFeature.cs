using System.Text.Json;

namespace LocalServer;

/// <summary>The feed, in which players post, like and answer, alongside their neighbours.</summary>
sealed class FeedFeature(World world, NeighbourPostFeature neighbours, MuteFeature mutes, FileFeature files)
{
    /// <summary>Maximum length of a post or an answer with its translations, in characters.</summary>
    const int MaxContentLength = 16_000;

    static readonly string[] kinds = ["text", "image", "audio", "video", "userdefined"];

    /// <summary>For reading only: changes aren't saved.</summary>
    public FeedBook Book => world.Chats.Peek<FeedBook>();

    FeedBook WritableBook => world.Chats.Get<FeedBook>();

    long Now => world.NowMilliseconds;

    public PullPostListAck List(Player player, PullPostListReq request)
    {
        var older = PostsBefore(player, request.type, FeedPage.StartOf(request.timestamp));
        var (page, next) = FeedPage.GetPage(older, request.numOfPosts, request.timestamp, post => post.Time);
        return new()
        {
            type = request.type,
            postList = [.. page.Select(post => Describe(player, post))],
            nextPullPoint = next,
        };
    }

    public CreatePostAck Write(Player player, CreatePostReq request)
    {
        if (FeedBook.FindSent(Book.Posts, player.Id, request.clientID) is { } sent)
            return new() { post = Describe(player, sent), clientID = request.clientID };
        if (CheckWords(player, request.content).Fails(out var err))
            return new() { errCode = err, clientID = request.clientID };

        // A neighbour may already have a post at this time, since neighbours' posts are derived from the clock.
        long time = TimeAfter(Book.Posts);
        while (neighbours.Find(time) != null) time++;

        var post = new FeedItem(time, player.Id, time, request.content) { ClientId = request.clientID };
        WritableBook.Add(post, oldest: Now - NeighbourPostFeature.HistoryDuration);
        player.Raise(new Posted(post));
        return new() { post = Describe(player, post), clientID = request.clientID };
    }

    public PullCommentsAck ListAnswers(Player player, PullCommentsReq request)
    {
        if (Find(request.mainPostID) is not { Post: 0 } post)
            return new() { errCode = ErrCodeFeedPostNotExists, mainPostID = request.mainPostID };

        long before = FeedPage.StartOf(request.timestamp);
        var older = AnswersTo(player, post).Where(answer => answer.Time < before);
        var (page, next) = FeedPage.GetPage(older, request.numOfComments, request.timestamp, answer => answer.Time);
        return new()
        {
            mainPostID = post.Id,
            comments = [.. page.Select(answer => DescribeAnswer(player, answer))],
            nextPullTimeStamp = next,
        };
    }

    public CreateCommentAck Answer(Player player, CreateCommentReq request)
    {
        var answer = new CreateCommentAck { mainPostID = request.mainPostID, clientID = request.clientID };
        if (FeedBook.FindSent(Book.Answers.GetValueOrDefault(request.mainPostID, []), player.Id, request.clientID) is { } sent)
        {
            answer.comment = DescribeAnswer(player, sent);
            return answer;
        }

        var answered = Find(request.commentPostID);
        answer.errCode = CheckAnswer(player, request, answered);
        if (answer.errCode != ErrCodeSuccess) return answer;

        var others = WritableBook.Answers.GetValueOrDefault(request.mainPostID, []);
        long time = TimeAfter(others);
        var written = new FeedItem(FeedId.PlayerAnswerId(time), player.Id, time, request.content)
        {
            Post = request.mainPostID,
            To = answered!.Author,
            ClientId = request.clientID,
        };
        WritableBook.AddAnswer(written);

        // The author of the post is also notified of answers to other people.
        foreach (long person in new[] { written.To, FindPost(written.Post)!.Author }.Distinct()) player.Raise(new Touched(person));
        answer.comment = DescribeAnswer(player, written);
        return answer;
    }

    public LikeAck Like(Player player, LikeReq request) =>
        new() { postID = request.postID, mainPostID = request.mainPostID, errCode = SetLike(player, request.postID, isLiked: true) };

    public LikeCancelAck Unlike(Player player, LikeCancelReq request) =>
        new() { postID = request.postID, mainPostID = request.mainPostID, errCode = SetLike(player, request.postID, isLiked: false) };

    public ReportPostAck Report(Player player, ReportPostReq request)
    {
        if (Find(request.postID) is not { } item)
            return new() { postID = request.postID, errCode = ErrCodeFeedPostNotExists };

        return new() { postID = request.postID, errCode = mutes.Report(player, new PlayerMuteReq { targetId = item.Author }).err };
    }

    /// <summary>Views aren't counted, but the client learns whether the post still exists.</summary>
    public ViewPostAck View(Player player, ViewPostReq request) =>
        new() { errCode = Find(request.postID) == null ? ErrCodeFeedPostNotExists : ErrCodeSuccess };

    /// <summary>The feed and the chat share a list of blocked players.</summary>
    public MutePlayerAck Block(Player player, MutePlayerReq request)
    {
        var answer = mutes.Block(player, new PlayerChatBlockReq { targetId = request.mutePlayerID, action = ChatBlockAction.ChatBlockAdd });
        return new() { mutePlayerID = request.mutePlayerID, errCode = answer.err };
    }

    public UnMutePlayerAck Unblock(Player player, UnMutePlayerReq request)
    {
        var answer = mutes.Block(
            player, new PlayerChatBlockReq { targetId = request.unMutePlayerID, action = ChatBlockAction.ChatBlockRm });
        return new() { unMutePlayerID = request.unMutePlayerID, errCode = answer.err };
    }

    /// <summary>Returns a post or an answer; null if it no longer exists.</summary>
    public FeedItem? Find(long id) => FindPost(id) ?? FindAnswer(id);

    FeedItem? FindPost(long id) => Book.Posts.Find(post => post.Id == id) ?? neighbours.Find(id);

    FeedItem? FindAnswer(long id)
    {
        if (FeedId.IsPlayersAnswer(id)) return Book.AllAnswers.FirstOrDefault(answer => answer.Id == id);

        var post = FindPost(FeedId.TimeIn(id));
        return post == null ? null : AnswersOfNeighbours(post).FirstOrDefault(answer => answer.Id == id);
    }

    /// <summary>Returns everyone who has liked a post or an answer so far.</summary>
    public IEnumerable<Mark> LikesOf(FeedItem item)
    {
        var ofPlayers = Book.Likes.GetValueOrDefault(item.Id, []);

        // Neighbours only like posts, not answers.
        if (item.Post != 0) return ofPlayers;

        return ofPlayers.Concat(neighbours.LikesOf(item).Where(like => like.Time <= Now));
    }

    /// <summary>Latest first.</summary>
    public IEnumerable<FeedItem> PostsBefore(Player reader, PostListType list, long time)
    {
        var ofPlayers = Book.Posts.Where(post => post.Time < time).Reverse();
        var all = Merge(ofPlayers, neighbours.PostsBefore(time)).Where(post => !reader.HasBlocked(post.Author));
        return list == PostListTypeFollow
            ? all.Where(post => post.Author == reader.Id || IsFollowing(reader.Id, post.Author))
            : all;
    }

    public bool IsFollowing(long playerId, long personId) =>
        Book.Followers.GetValueOrDefault(personId, []).Exists(mark => mark.Person == playerId);

    IEnumerable<FeedItem> AnswersTo(Player reader, FeedItem post) => Book.Answers.GetValueOrDefault(post.Id, [])
        .Concat(AnswersOfNeighbours(post))
        .Where(answer => !reader.HasBlocked(answer.Author))
        .OrderByDescending(answer => answer.Time);

    IEnumerable<FeedItem> AnswersOfNeighbours(FeedItem post) => neighbours.AnswersTo(post).Where(answer => answer.Time <= Now);

    /// <summary>Merges two lists that are both sorted from latest to oldest.</summary>
    static IEnumerable<FeedItem> Merge(IEnumerable<FeedItem> some, IEnumerable<FeedItem> others)
    {
        using var one = some.GetEnumerator();
        using var other = others.GetEnumerator();
        bool hasOne = one.MoveNext(), hasOther = other.MoveNext();
        while (hasOne || hasOther)
        {
            if (hasOne && (!hasOther || one.Current.Time >= other.Current.Time))
            {
                yield return one.Current;
                hasOne = one.MoveNext();
            }
            else
            {
                yield return other.Current;
                hasOther = other.MoveNext();
            }
        }
    }

    /// <summary>Returns a unique time for the next entry of a list: now, or just after the last entry.</summary>
    long TimeAfter(List<FeedItem> earlier) => earlier is [.., var last] ? Math.Max(Now, last.Time + 1) : Now;

    ErrCode SetLike(Player player, long id, bool isLiked)
    {
        if (Find(id) is not { } item) return ErrCodeFeedPostNotExists;

        bool isNew = FeedBook.Set(WritableBook.Likes, id, player.Id, isLiked ? Now : null);
        if (isNew && isLiked) player.Raise(new Touched(item.Author));
        return ErrCodeSuccess;
    }

    /// <param name="answered">The post or answer that the player replies to; null if it no longer exists.</param>
    ErrCode CheckAnswer(Player player, CreateCommentReq request, FeedItem? answered)
    {
        if (answered == null || Find(request.mainPostID) is not { Post: 0 } post) return ErrCodeFeedPostNotExists;
        if (answered.Id != post.Id && answered.Post != post.Id) return ErrCodeFeedPostNotExists;
        return CheckWords(player, request.content);
    }

    ErrCode CheckWords(Player player, string content)
    {
        if (mutes.IsMuted(player.Id)) return ErrCodeUnavailable;
        if (content.Length > MaxContentLength) return ErrCodeFeedIllegalParams;

        try
        {
            string? kind = JsonElement.Parse(content).GetProperty("contentTypeInString").GetString();
            bool isFit = kinds.Contains(kind) && files.AreStored(content);
            return isFit ? ErrCodeSuccess : ErrCodeFeedIllegalParams;
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException or KeyNotFoundException)
        {
            return ErrCodeFeedIllegalParams;
        }
    }

    public Post Describe(Player reader, FeedItem post)
    {
        var answers = AnswersTo(reader, post).ToArray();
        var likes = LikesOf(post).ToArray();
        return new()
        {
            postID = post.Id,
            content = ContentFor(reader, post),
            creatorID = post.Author,
            createTime = post.Time,
            lastComment = answers is [var latest, ..] ? DescribeAnswer(reader, latest) : null,
            commentCount = answers.Length,
            likeCount = likes.Length,
            isLiked = likes.Any(like => like.Person == reader.Id),
        };
    }

    /// <summary>Returns the content with the current addresses of its files. That of a neighbour is in the reader's language.</summary>
    public string ContentFor(Player reader, FeedItem item) => files.WithCurrentAddresses(neighbours.ContentOf(item, reader.SpeaksChinese));

    Comment DescribeAnswer(Player reader, FeedItem answer)
    {
        var likes = LikesOf(answer).ToArray();
        return new()
        {
            commentID = answer.Id,
            content = ContentFor(reader, answer),
            creatorID = answer.Author,
            createTime = answer.Time,
            likeCount = likes.Length,
            isLiked = likes.Any(like => like.Person == reader.Id),
        };
    }
}

/// <summary>The player has posted something.</summary>
sealed record Posted(FeedItem Post) : PlayerEvent;

/// <summary>The player has followed this person, liked something by them, or answered them or under their post.</summary>
sealed record Touched(long Person) : PlayerEvent;
