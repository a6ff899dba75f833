namespace LocalServer;

/// <summary>
/// Who follows whom in the feed, and what each player is told of it: likes, answers, followers, and posts of those whom he follows.
/// </summary>
sealed class FeedNoticeFeature(World world, FeedFeature feed, NeighbourPostFeature neighbours, PeopleFeature people)
{
    long Now => world.NowMilliseconds;

    public GetProfileAck Show(Player player, GetProfileReq request)
    {
        if (people.FindPerson(request.getPlayer) is not { } person) return ErrCodeFeedNoProfile;

        var posts = feed.PostsBefore(player, PostListTypeMain, long.MaxValue).Where(post => post.Author == person.Id);
        var profile = new Profile
        {
            playerID = person.Id,
            likeCount = posts.Sum(post => feed.LikesOf(post).Count()),
            followerCount = FollowersOf(person.Id).Count(mark => mark.Time <= Now),
            isFollowed = feed.IsFollowing(player.Id, person.Id),
        };
        if (person.Neighbour is { } neighbour)
        {
            // A neighbour also knows people of whom nobody here has heard.
            profile.followerCount += 3 + (int)(40 * neighbour.Dice("followers"));
            profile.followingCount = 2 + (int)(20 * neighbour.Dice("following"));
            profile.playerIntro = neighbours.AboutHimself(person.Id, player.SpeaksChinese);
        }
        else
        {
            profile.followingCount = feed.Book.Followers.Values.Count(followers => followers.Exists(mark => mark.Person == person.Id));
            profile.playerIntro = person.Info.biography;
        }

        return new() { profile = profile };
    }

    public FollowAck Follow(Player player, FollowReq request)
    {
        long id = request.followPlayerID;
        if (id == player.Id || !people.IsThere(id))
            return new() { followPlayerID = id, errCode = ErrCodeFeedNoProfile };

        var followers = world.Chats.Get<FeedBook>().Followers;
        if (FeedBook.Set(followers, id, player.Id, Now)) player.Raise(new Touched(id));
        AwaitNews(player);
        return new() { followPlayerID = id };
    }

    public UnFollowAck Unfollow(Player player, UnFollowReq request)
    {
        FeedBook.Set(world.Chats.Get<FeedBook>().Followers, request.unFollowPlayerID, player.Id, time: null);
        return new() { unFollowPlayerID = request.unFollowPlayerID };
    }

    /// <summary>The time of a page's last notice bounds it, and the next one begins below.</summary>
    public PullNtfListAck List(Player player, PullNtfListReq request)
    {
        long until = FeedPage.StartOf(request.timestamp);
        var older = Gather(player).Where(entry => entry.Time <= until).OrderByDescending(entry => entry.Time);
        var (page, next) = FeedPage.Cut(older, request.numOfNtf, request.timestamp, entry => entry.Time);
        return new()
        {
            ntfs = [.. page.Select(entry => entry.Notice)],
            timestamps = next,
        };
    }

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        if (player.IsOpen("UnlockChatBtn")) player.Schedule(new FeedNews(), player.Now);
    }

    /// <summary>Shows a new post at once to those who follow the player.</summary>
    public void OnPosted(Player player, Posted posted)
    {
        foreach (var mark in feed.Book.Followers.GetValueOrDefault(player.Id, []))
        {
            if (world.TryFindPlayer(mark.Person) is { Session: not null } follower && !follower.HasBlocked(player.Id))
                Tell(follower, posted.Post);
        }

        AwaitNews(player);
    }

    public void OnTouched(Player player, Touched touched)
    {
        if (touched.Person == player.Id || world.TryFindPlayer(touched.Person) is not { Session: not null } other) return;
        if (other.HasBlocked(player.Id)) return;

        other.Send(new LiveFeedDingDongNtf());
        other.FeedLife.ToldUntil = Now;
    }

    /// <summary>Neighbours have done something just now, or anybody while the player was away. Until he is back, it waits for him.</summary>
    public void OnNews(Player player, FeedNews _)
    {
        if (player.Session == null) return;

        long since = player.FeedLife.ToldUntil;
        player.FeedLife.ToldUntil = Now;

        // Clients count the calls, and show their number beside the notices.
        int news = Gather(player).Count(entry => entry.Time > since && entry.Notice.ntfNewPost == null);
        for (int i = 0; i < news; i++) player.Send(new LiveFeedDingDongNtf());

        var posts = neighbours.PostsBefore(Now + 1).TakeWhile(post => post.Time > since)
            .Concat(feed.Book.Posts.Where(post => post.Time > since));
        foreach (var post in posts.Where(post => Hears(player, post)).ToArray()) Tell(player, post);
        AwaitNews(player);
    }

    void Tell(Player player, FeedItem post)
    {
        player.Send(new LiveFeedNewPostNtf { post = feed.Describe(player, post) });
        player.FeedLife.ToldUntil = Math.Max(Now, post.Time);
    }

    /// <summary>Comes back when neighbours do the next thing that concerns the player. Until then nothing runs.</summary>
    void AwaitNews(Player player)
    {
        var posts = neighbours.ComingPosts().Where(post => Hears(player, post)).Select(post => post.Time);
        long next = Happenings(player).Concat(posts).Where(time => time > Now).DefaultIfEmpty(long.MaxValue).Min();
        if (next < long.MaxValue) player.Schedule(new FeedNews(), next);
    }

    /// <summary>What somebody had posted before the player followed him is no news.</summary>
    bool Hears(Player player, FeedItem post) => !player.HasBlocked(post.Author)
        && feed.Book.Followers.GetValueOrDefault(post.Author, []).Exists(mark => mark.Person == player.Id && mark.Time <= post.Time);

    IEnumerable<Mark> FollowersOf(long personId) =>
        feed.Book.Followers.GetValueOrDefault(personId, []).Concat(neighbours.FollowersOf(personId, feed.Book));

    IEnumerable<FeedItem> OwnPosts(Player player) => feed.Book.Posts.Where(post => post.Author == player.Id);

    /// <summary>When neighbours do something of which the player is told, in days past and to come.</summary>
    IEnumerable<long> Happenings(Player player)
    {
        var likes = OwnPosts(player).SelectMany(neighbours.LikesOf);
        var answers = OwnPosts(player).SelectMany(neighbours.AnswersTo).Select(answer => new Mark(answer.Author, answer.Time));
        var followers = neighbours.FollowersOf(player.Id, feed.Book);
        var marks = likes.Concat(answers).Concat(followers);
        return marks.Where(mark => !player.HasBlocked(mark.Person)).Select(mark => mark.Time);
    }

    /// <summary>All that the player is told, in no order, with the time of each.</summary>
    IEnumerable<(long Time, NtfUnion Notice)> Gather(Player player) =>
        [.. LikesFor(player), .. AnswersFor(player), .. FollowersFor(player), .. NewPostsFor(player)];

    /// <summary>All who like the same thing come together, at the time of the last.</summary>
    IEnumerable<(long Time, NtfUnion Notice)> LikesFor(Player player)
    {
        var ownAnswers = feed.Book.AllAnswers.Where(answer => answer.Author == player.Id);
        foreach (var item in OwnPosts(player).Concat(ownAnswers))
        {
            var ofOthers = feed.LikesOf(item).Where(like => like.Person != player.Id && !player.HasBlocked(like.Person));
            var likes = ofOthers.OrderByDescending(like => like.Time).ToArray();
            if (likes is []) continue;

            yield return (likes[0].Time, new()
            {
                ntfLike = new()
                {
                    likeCount = likes.Length,
                    players = [.. likes.Select(like => like.Person)],
                    postID = item.Post == 0 ? item.Id : item.Post,
                    preview = feed.ContentFor(player, item),
                },
            });
        }
    }

    IEnumerable<(long Time, NtfUnion Notice)> AnswersFor(Player player)
    {
        var ofPlayers = feed.Book.AllAnswers;
        var ofNeighbours = OwnPosts(player).SelectMany(neighbours.AnswersTo).Where(answer => answer.Time <= Now);
        foreach (var answer in ofPlayers.Concat(ofNeighbours))
        {
            if (answer.Author == player.Id || !Concerns(player, answer) || player.HasBlocked(answer.Author))
                continue;

            yield return (answer.Time, new()
            {
                ntfComment = new()
                {
                    playerID = answer.Author,
                    postID = answer.Post,
                    commentID = answer.Id,
                    preview = feed.ContentFor(player, answer),
                },
            });
        }
    }

    IEnumerable<(long Time, NtfUnion Notice)> FollowersFor(Player player)
    {
        foreach (var mark in FollowersOf(player.Id).Where(mark => mark.Time <= Now && !player.HasBlocked(mark.Person)))
            yield return (mark.Time, new() { ntfFollow = new() { followerID = mark.Person } });
    }

    /// <summary>The new posts of those whom the player follows.</summary>
    IEnumerable<(long Time, NtfUnion Notice)> NewPostsFor(Player player)
    {
        foreach (var post in feed.PostsBefore(player, PostListTypeFollow, long.MaxValue).Where(post => Hears(player, post)))
        {
            yield return (post.Time, new()
            {
                ntfNewPost = new() { playerID = post.Author, postID = post.Id, preview = feed.ContentFor(player, post) },
            });
        }
    }

    /// <summary>Whether an answer is to the player, or stands under a post of his.</summary>
    bool Concerns(Player player, FeedItem answer) =>
        answer.To == player.Id || feed.Book.Posts.Exists(post => post.Id == answer.Post && post.Author == player.Id);
}

/// <summary>Neighbours have something to do with the player in the feed about now.</summary>
sealed record FeedNews : PlayerEvent;

sealed class FeedLife
{
    /// <summary>In milliseconds: the player was told what has happened up to then.</summary>
    public long ToldUntil { get; set; }
}

static class FeedSection
{
    extension(Player player)
    {
        public FeedLife FeedLife => player.Section<FeedLife>();
    }
}
