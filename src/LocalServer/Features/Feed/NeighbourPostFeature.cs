using System.Text.Json;

namespace LocalServer;

/// <summary>
/// Generates what neighbours do in the feed: they post, like, answer and follow. All of it is derived from the time and from what players
/// do there.
/// </summary>
sealed class NeighbourPostFeature(World world, NeighbourFeature neighbours, TalkFeature talk, FileFeature files)
{
    /// <summary>For how many days the neighbours' posts can be read.</summary>
    const int DaysKept = 14;

    const int MinPosts = 6, MaxPosts = 10;

    const long Second = TimeSpan.MillisecondsPerSecond;
    const long Minute = TimeSpan.MillisecondsPerMinute;
    const long Hour = TimeSpan.MillisecondsPerHour;
    const long Day = TimeSpan.MillisecondsPerDay;

    /// <summary>In milliseconds.</summary>
    public const long HistoryDuration = DaysKept * Day;

    /// <summary>About one in this many posts has a photo.</summary>
    const int PostsPerPhoto = 4;

    /// <summary>In the same order as the phrases that go with them.</summary>
    public static readonly string[] Photos = ["duels", "harvest", "castles", "rallies", "beasts", "stages"];

    readonly Phrases phrases = new(world.Tables);

    long Now => world.NowMilliseconds;

    /// <summary>Latest first.</summary>
    public IEnumerable<FeedItem> PostsBefore(long time)
    {
        long today = Now / Day;
        time = Math.Min(time, Now + 1);
        for (long day = Math.Min(time / Day, today); day > today - DaysKept; day--)
        {
            foreach (var post in PostsOf(day).Reverse())
            {
                if (post.Time < time) yield return post;
            }
        }
    }

    /// <summary>Returns what neighbours are going to post today and tomorrow.</summary>
    public IEnumerable<FeedItem> UpcomingPosts()
    {
        long today = Now / Day;
        return PostsOf(today).Concat(PostsOf(today + 1)).Where(post => post.Time > Now);
    }

    public FeedItem? Find(long id)
    {
        bool isKnown = id <= Now && id >= Now - HistoryDuration;
        return isKnown ? PostsOf(id / Day).FirstOrDefault(post => post.Id == id) : null;
    }

    /// <summary>
    /// Returns who likes a post and when, including future likes. Most come early: a player's post gets all of them within an hour, a
    /// neighbour's within nine.
    /// </summary>
    public IEnumerable<Mark> LikesOf(FeedItem post)
    {
        bool isPlayers = !neighbours.Has(post.Author);
        double roll = FixedDice.Roll("likes", post.Id);
        int count = isPlayers ? 3 + (int)(10 * roll) : 1 + (int)(16 * Math.Pow(roll, 1.5));
        var likers = Shuffled("likers", post);
        for (int i = 0; i < Math.Min(count, likers.Length); i++)
        {
            double part = (i + FixedDice.Roll("like", post.Id, i)) / count;
            long after = isPlayers ? 15 * Second + (long)(part * part * 58 * Minute) : (long)(part * part * 9 * Hour);
            yield return new(likers[i].Id, post.Time + after);
        }
    }

    /// <summary>Returns the neighbours' answers, oldest first. Some may still be in the future.</summary>
    public IEnumerable<FeedItem> AnswersTo(FeedItem post)
    {
        if (phrases["comment"] is not [_, ..] candidates) yield break;

        bool isPlayers = !neighbours.Has(post.Author);
        double roll = FixedDice.Roll("answers", post.Id);
        int count = isPlayers ? 1 + (int)(2 * roll) : (int)(2.6 * roll);
        var speakers = Shuffled("speakers", post);
        int first = (int)(candidates.Length * FixedDice.Roll("answer", post.Id));
        for (int i = 0; i < count; i++)
        {
            double part = i + .2 + .6 * FixedDice.Roll("answer time", post.Id, i);
            long time = post.Time + (long)(part * (isPlayers ? 4 * Minute : 2 * Hour));
            yield return new(FeedId.NeighbourAnswerId(post.Id, i), speakers[i].Id, time, "")
            {
                Post = post.Id,
                To = post.Author,
                Text = candidates[(first + i) % candidates.Length].Fill(speakers[i].StageAt(world.Now)),
            };
        }
    }

    /// <summary>
    /// Returns the neighbours who follow a player, and since when, which may be in the future: the first one to answer each of the player's
    /// posts, and about a third of those whom the player follows.
    /// </summary>
    public IEnumerable<Mark> FollowersOf(long playerId, FeedBook book)
    {
        List<Mark> marks = [];
        foreach (var post in book.Posts.Where(post => post.Author == playerId))
        {
            if (AnswersTo(post).FirstOrDefault() is { } first)
                marks.Add(new(first.Author, first.Time + Minute));
        }

        foreach (var (personId, followers) in book.Followers)
        {
            bool followsBack = neighbours.Has(personId) && FixedDice.Roll("follows back", personId, playerId) < 1 / 3.0;
            var own = followers.Find(mark => mark.Person == playerId);
            if (followsBack && own != null) marks.Add(new(personId, own.Time + 3 * Minute));
        }

        return marks.OrderBy(mark => mark.Time).DistinctBy(mark => mark.Person);
    }

    /// <summary>Returns what a neighbour says about themselves; empty for a player.</summary>
    public string BioOf(long personId, bool inChinese)
    {
        if (neighbours.Find(personId) is not { } neighbour || phrases["about"] is not [_, ..] candidates)
            return "";

        var phrase = candidates[(int)(candidates.Length * neighbour.Dice("about"))];
        return phrase.Fill(neighbour.StageAt(world.Now))[Language(inChinese)];
    }

    /// <summary>
    /// Returns the content of a post or an answer in the clients' format. What players write is returned as it is, what neighbours write in
    /// the reader's language.
    /// </summary>
    public string ContentOf(FeedItem item, bool inChinese)
    {
        if (item.Text == null) return item.Content;

        string meta = JsonSerializer.Serialize(new { playerID = item.Author, playerName = neighbours.Find(item.Author)?.Name });
        if (item.Photo != null)
        {
            return JsonSerializer.Serialize(new
            {
                contentTypeInString = "image",
                contentTypeInEnum = 1,
                meta,
                imageContent = new
                {
                    mediaUrl = files.PhotoAddress(item.Photo),
                    title = item.Text[Language(inChinese)],
                    titleTranslated = item.Text,
                },
            });
        }

        return JsonSerializer.Serialize(new
        {
            contentTypeInString = "text",
            contentTypeInEnum = 0,
            meta,
            textContent = new { content = item.Text[Language(inChinese)], contentTranslated = item.Text },
        });
    }

    static string Language(bool inChinese) => inChinese ? "zh_CN" : "en";

    /// <summary>Returns the posts of a day, oldest first.</summary>
    IEnumerable<FeedItem> PostsOf(long day)
    {
        if (phrases["post"] is []) yield break;

        int count = MinPosts + (int)((MaxPosts - MinPosts + 1) * FixedDice.Roll("posts", day));
        for (int i = 0; i < count; i++)
        {
            double part = (i + .9 * FixedDice.Roll("post time", day, i)) / count;
            long time = day * Day + (long)(part * Day);
            yield return PostAt(time, turn: day * MaxPosts + i, wantsPhoto: i % PostsPerPhoto == 2);
        }
    }

    /// <param name="turn">Increases from post to post, so that people, phrases and photos alternate.</param>
    FeedItem PostAt(long time, long turn, bool wantsPhoto)
    {
        var author = talk.Regulars[FixedDice.TakeTurns(talk.Regulars.Count, turn)];
        bool hasPhoto = wantsPhoto && phrases["photo"].Length == Photos.Length;
        int photo = FixedDice.TakeTurns(Photos.Length, turn / PostsPerPhoto);
        var phrase = hasPhoto ? phrases["photo"][photo] : phrases.Draw("post", turn);
        return new(time, author.Id, time, "")
        {
            Text = phrase.Fill(author.StageAt(DateTimeOffset.FromUnixTimeMilliseconds(time))),
            Photo = hasPhoto ? Photos[photo] : null,
        };
    }

    Neighbour[] Shuffled(string purpose, FeedItem post)
    {
        var others = talk.Regulars.Where(person => person.Id != post.Author);
        return [.. others.OrderBy(person => FixedDice.Roll(purpose, post.Id, person.Id))];
    }
}
