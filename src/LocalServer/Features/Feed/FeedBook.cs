namespace LocalServer;

/// <summary>A post, or an answer to one.</summary>
/// <param name="Time">In milliseconds. No two posts share it, and neither do two answers of one post: pages end at a time.</param>
/// <param name="Content">As the author's program wrote it; empty for a neighbour, who has <see cref="Text"/>.</param>
sealed record FeedItem(long Id, long Author, long Time, string Content)
{
    /// <summary>The post that it answers; 0 for a post itself.</summary>
    public long Post { get; init; }

    /// <summary>Whom it answers in particular: the author of the post, or of one of its answers.</summary>
    public long To { get; init; }

    /// <summary>What a neighbour says, by language. Nothing of theirs is saved.</summary>
    public Dictionary<string, string>? Text { get; init; }

    /// <summary>The photo to which a neighbour says it.</summary>
    public string? Photo { get; init; }
}

sealed record Mark(long Person, long Time);

/// <summary>What players have done in the feed. What neighbours do there follows from it and from the clock.</summary>
sealed class FeedBook
{
    const int KeptPosts = 500;

    /// <summary>The oldest first.</summary>
    public List<FeedItem> Posts { get; set; } = [];

    /// <summary>By the post, the oldest first.</summary>
    public Dictionary<long, List<FeedItem>> Answers { get; set; } = [];

    /// <summary>By the id of what is liked.</summary>
    public Dictionary<long, List<Mark>> Likes { get; set; } = [];

    /// <summary>Which players follow somebody, and since when.</summary>
    public Dictionary<long, List<Mark>> Followers { get; set; } = [];

    public void Add(FeedItem post)
    {
        Posts.Add(post);
        if (Posts.Count <= KeptPosts) return;

        long oldest = Posts[0].Id;
        foreach (var answer in Answers.GetValueOrDefault(oldest, [])) Likes.Remove(answer.Id);
        Answers.Remove(oldest);
        Likes.Remove(oldest);
        Posts.RemoveAt(0);
    }

    /// <summary>False if it was so before.</summary>
    public static bool Set(Dictionary<long, List<Mark>> marks, long about, long person, long? time)
    {
        var all = marks.GetValueOrDefault(about, []);
        bool isThere = all.Exists(mark => mark.Person == person);
        if (isThere == time.HasValue) return false;

        if (time is { } now)
            all.Add(new(person, now));
        else
            all.RemoveAll(mark => mark.Person == person);
        marks[about] = all;
        return true;
    }
}
