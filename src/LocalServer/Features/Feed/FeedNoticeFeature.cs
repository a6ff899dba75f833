namespace LocalServer;

/// <summary>
/// Who follows whom in the feed, and the notices that players get: likes, answers, new followers, and posts by people they follow.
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
            // Neighbours also have followers, and follow people, who don't exist in this game.
            profile.followerCount += 3 + (int)(40 * neighbour.Dice("followers"));
            profile.followingCount = 2 + (int)(20 * neighbour.Dice("following"));
            profile.playerIntro = neighbours.BioOf(person.Id, player.SpeaksChinese);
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
        if (id == player.Id || !people.Exists(id))
            return new() { followPlayerID = id, errCode = ErrCodeFeedNoProfile };

        var followers = world.Chats.Get<FeedBook>().Followers;
        if (FeedBook.Set(followers, id, player.Id, Now)) player.Raise(new Touched(id));
        ScheduleNews(player);
        return new() { followPlayerID = id };
    }

    public UnFollowAck Unfollow(Player player, UnFollowReq request)
    {
        FeedBook.Set(world.Chats.Get<FeedBook>().Followers, request.unFollowPlayerID, player.Id, time: null);
        return new() { unFollowPlayerID = request.unFollowPlayerID };
    }

    /// <summary>
    /// The answer contains the time of the last notice on the page. The client then requests the next page from just before that.
    /// </summary>
    public PullNtfListAck List(Player player, PullNtfListReq request)
    {
        long until = FeedPage.StartOf(request.timestamp);
        var older = Gather(player).Where(entry => entry.Time <= until).OrderByDescending(entry => entry.Time);
        var (page, next) = FeedPage.GetPage(older, request.numOfNtf, request.timestamp, entry => entry.Time);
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

    /// <summary>Notifies the player's followers immediately if they are online.</summary>
    public void OnPosted(Player player, Posted posted)
    {
        foreach (var mark in feed.Book.Followers.GetValueOrDefault(player.Id, []))
        {
            if (world.TryFindPlayer(mark.Person) is { Session: not null } follower && !follower.HasBlocked(player.Id))
                Notify(follower, posted.Post);
        }

        ScheduleNews(player);
    }

    public void OnTouched(Player player, Touched touched)
    {
        if (touched.Person == player.Id || world.TryFindPlayer(touched.Person) is not { Session: not null } other) return;
        if (other.HasBlocked(player.Id)) return;

        other.Send(new LiveFeedDingDongNtf());
        other.FeedLife.ToldUntil = Now;
    }

    /// <summary>
    /// Neighbours' activity is reported as it happens. Anything that happened while the player was offline waits for the next login.
    /// </summary>
    public void OnNews(Player player, FeedNews _)
    {
        if (player.Session == null) return;

        long since = player.FeedLife.ToldUntil;
        player.FeedLife.ToldUntil = Now;

        // Clients count these messages, and show the number next to the notices.
        int news = Gather(player).Count(entry => entry.Time > since && entry.Notice.ntfNewPost == null);
        for (int i = 0; i < news; i++) player.Send(new LiveFeedDingDongNtf());

        var posts = neighbours.PostsBefore(Now + 1).TakeWhile(post => post.Time > since)
            .Concat(feed.Book.Posts.Where(post => post.Time > since));
        foreach (var post in posts.Where(post => ShouldNotify(player, post)).ToArray()) Notify(player, post);
        ScheduleNews(player);
    }

    void Notify(Player player, FeedItem post)
    {
        player.Send(new LiveFeedNewPostNtf { post = feed.Describe(player, post) });
        player.FeedLife.ToldUntil = Math.Max(Now, post.Time);
    }

    /// <summary>Schedules the next notice, for when neighbours do something that concerns the player.</summary>
    void ScheduleNews(Player player)
    {
        var posts = neighbours.UpcomingPosts().Where(post => ShouldNotify(player, post)).Select(post => post.Time);
        long next = NeighbourEventTimes(player).Concat(posts).Where(time => time > Now).DefaultIfEmpty(long.MaxValue).Min();
        if (next < long.MaxValue) player.Schedule(new FeedNews(), next);
    }

    /// <summary>Whether the player is notified of a post. Posts from before they followed the author aren't news.</summary>
    bool ShouldNotify(Player player, FeedItem post) => !player.HasBlocked(post.Author)
        && feed.Book.Followers.GetValueOrDefault(post.Author, []).Exists(mark => mark.Person == player.Id && mark.Time <= post.Time);

    IEnumerable<Mark> FollowersOf(long personId) =>
        feed.Book.Followers.GetValueOrDefault(personId, []).Concat(neighbours.FollowersOf(personId, feed.Book));

    IEnumerable<FeedItem> OwnPosts(Player player) => feed.Book.Posts.Where(post => post.Author == player.Id);

    /// <summary>Returns when neighbours like or answer the player's posts or follow the player, in the past and in the future.</summary>
    IEnumerable<long> NeighbourEventTimes(Player player)
    {
        var likes = OwnPosts(player).SelectMany(neighbours.LikesOf);
        var answers = OwnPosts(player).SelectMany(neighbours.AnswersTo).Select(answer => new Mark(answer.Author, answer.Time));
        var followers = neighbours.FollowersOf(player.Id, feed.Book);
        var marks = likes.Concat(answers).Concat(followers);
        return marks.Where(mark => !player.HasBlocked(mark.Person)).Select(mark => mark.Time);
    }

    /// <summary>Returns all notices for the player with their times, in no particular order.</summary>
    IEnumerable<(long Time, NtfUnion Notice)> Gather(Player player) =>
        [.. LikesFor(player), .. AnswersFor(player), .. FollowersFor(player), .. NewPostsFor(player)];

    /// <summary>Combines all likes for the same post or answer in one notice, with the time of the latest.</summary>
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

    /// <summary>Returns notices of new posts by people whom the player follows.</summary>
    IEnumerable<(long Time, NtfUnion Notice)> NewPostsFor(Player player)
    {
        foreach (var post in feed.PostsBefore(player, PostListTypeFollow, long.MaxValue).Where(post => ShouldNotify(player, post)))
        {
            yield return (post.Time, new()
            {
                ntfNewPost = new() { playerID = post.Author, postID = post.Id, preview = feed.ContentFor(player, post) },
            });
        }
    }

    /// <summary>Whether an answer is addressed to the player, or belongs to one of their posts.</summary>
    bool Concerns(Player player, FeedItem answer) =>
        answer.To == player.Id || feed.Book.Posts.Exists(post => post.Id == answer.Post && post.Author == player.Id);
}

/// <summary>It is time to notify the player of activity in the feed.</summary>
sealed record FeedNews : PlayerEvent;

sealed class FeedLife
{
    /// <summary>In milliseconds: the player has been notified of everything up to this time.</summary>
    public long ToldUntil { get; set; }
}

static class FeedSection
{
    extension(Player player)
    {
        public FeedLife FeedLife => player.Section<FeedLife>();
    }
}
