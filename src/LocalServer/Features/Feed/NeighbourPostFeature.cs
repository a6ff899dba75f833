using System.Text.Json;

namespace LocalServer;

/// <summary>
/// What the neighbours do in the feed: they post, like, answer and follow. All of it follows from the clock and from what players post.
/// </summary>
sealed class NeighbourPostFeature(World world, NeighbourFeature neighbours, TalkFeature talk, FileFeature files)
{
    /// <summary>Further back nobody reads.</summary>
    const int DaysKept = 14;

    const int FewestPosts = 6, MostPosts = 10;

    const long Second = TimeSpan.MillisecondsPerSecond;
    const long Minute = TimeSpan.MillisecondsPerMinute;
    const long Hour = TimeSpan.MillisecondsPerHour;
    const long Day = TimeSpan.MillisecondsPerDay;

    /// <summary>In milliseconds.</summary>
    public const long TimeKept = DaysKept * Day;

    /// <summary>One post in this many shows a photo.</summary>
    const int PostsPerPhoto = 4;

    /// <summary>In the order of the words that go with them.</summary>
    public static readonly string[] Photos = ["duels", "harvest", "castles", "rallies", "beasts", "stages"];

    readonly Phrases phrases = new(world.Tables);

    long Now => world.NowMilliseconds;

    /// <summary>The latest first.</summary>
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

    /// <summary>What somebody will post within a day.</summary>
    public IEnumerable<FeedItem> ComingPosts()
    {
        long today = Now / Day;
        return PostsOf(today).Concat(PostsOf(today + 1)).Where(post => post.Time > Now);
    }

    public FeedItem? Find(long id)
    {
        bool isKnown = id <= Now && id >= Now - TimeKept;
        return isKnown ? PostsOf(id / Day).FirstOrDefault(post => post.Id == id) : null;
    }

    /// <summary>
    /// Who likes the post and when, most of them early: a player's within the hour, a neighbour's within nine. Some are still to come.
    /// </summary>
    public IEnumerable<Mark> LikesOf(FeedItem post)
    {
        bool isPlayers = !neighbours.Has(post.Author);
        double dice = FixedDice.Roll("likes", post.Id);
        int count = isPlayers ? 3 + (int)(10 * dice) : 1 + (int)(16 * Math.Pow(dice, 1.5));
        var likers = Shuffled("likers", post);
        for (int i = 0; i < Math.Min(count, likers.Length); i++)
        {
            double part = (i + FixedDice.Roll("like", post.Id, i)) / count;
            long after = isPlayers ? 15 * Second + (long)(part * part * 58 * Minute) : (long)(part * part * 9 * Hour);
            yield return new(likers[i].Id, post.Time + after);
        }
    }

    /// <summary>What neighbours answer, some of it in days to come. The oldest first.</summary>
    public IEnumerable<FeedItem> AnswersTo(FeedItem post)
    {
        if (phrases["comment"] is not [_, ..] words) yield break;

        bool isPlayers = !neighbours.Has(post.Author);
        double dice = FixedDice.Roll("answers", post.Id);
        int count = isPlayers ? 1 + (int)(2 * dice) : (int)(2.6 * dice);
        var speakers = Shuffled("speakers", post);
        int first = (int)(words.Length * FixedDice.Roll("answer", post.Id));
        for (int i = 0; i < count; i++)
        {
            double part = i + .2 + .6 * FixedDice.Roll("answer time", post.Id, i);
            long time = post.Time + (long)(part * (isPlayers ? 4 * Minute : 2 * Hour));
            yield return new(FeedId.OfNeighboursAnswer(post.Id, i), speakers[i].Id, time, "")
            {
                Post = post.Id,
                To = post.Author,
                Text = words[(first + i) % words.Length].Fill(speakers[i].StageAt(world.Now)),
            };
        }
    }

    /// <summary>The first to answer a player follows him from then on, and so does one in three whom he follows.</summary>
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

    /// <summary>What a neighbour says about himself; empty for a player.</summary>
    public string AboutHimself(long personId, bool inChinese)
    {
        if (neighbours.Find(personId) is not { } neighbour || phrases["about"] is not [_, ..] words)
            return "";

        var phrase = words[(int)(words.Length * neighbour.Dice("about"))];
        return phrase.Fill(neighbour.StageAt(world.Now))[Language(inChinese)];
    }

    /// <summary>The post as a player's program would have written it, in the reader's language.</summary>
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
                    mediaUrl = files.AddressOfPhoto(item.Photo),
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

    /// <summary>The posts of a day, the oldest first.</summary>
    IEnumerable<FeedItem> PostsOf(long day)
    {
        if (phrases["post"] is []) yield break;

        int count = FewestPosts + (int)((MostPosts - FewestPosts + 1) * FixedDice.Roll("posts", day));
        for (int i = 0; i < count; i++)
        {
            double part = (i + .9 * FixedDice.Roll("post time", day, i)) / count;
            long time = day * Day + (long)(part * Day);
            yield return PostAt(time, turn: day * MostPosts + i, wantsPhoto: i % PostsPerPhoto == 2);
        }
    }

    /// <param name="turn">Rises from post to post: people, words and photos take turns by it.</param>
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
