namespace LocalServer;

/// <summary>A post, or an answer to one.</summary>
/// <param name="Time">In milliseconds. No two posts share it, and neither do two answers of one post: pages end at a time.</param>
/// <param name="Content">What the author's program wrote; empty for a neighbour, who has <see cref="Text"/>.</param>
sealed record FeedItem(long Id, long Author, long Time, string Content)
{
    /// <summary>The post that it answers; 0 for a post itself.</summary>
    public long Post { get; init; }

    /// <summary>Whom it answers in particular: the author of the post, or of one of its answers.</summary>
    public long To { get; init; }

    /// <summary>The number that the author's program gave it; 0 for none.</summary>
    public long ClientId { get; init; }

    /// <summary>What a neighbour says, by language. Nothing of theirs is saved.</summary>
    public Dictionary<string, string>? Text { get; init; }

    /// <summary>The photo to which a neighbour says it.</summary>
    public string? Photo { get; init; }
}

/// <summary>Somebody who likes a post or an answer, or follows a person, and since when, in milliseconds.</summary>
sealed record Mark(long Person, long Time);

/// <summary>What players have done in the feed. What neighbours do there follows from it and from the clock.</summary>
sealed class FeedBook
{
    const int KeptPosts = 500;

    /// <summary>How many answers to each post are kept.</summary>
    const int KeptAnswers = 100;

    /// <summary>All posts together may have this many letters, and all answers as many again: each change writes the whole file.</summary>
    const int KeptLetters = 2_000_000;

    /// <summary>The oldest first.</summary>
    public List<FeedItem> Posts { get; set; } = [];

    /// <summary>The answers to each post, the oldest first.</summary>
    public Dictionary<long, List<FeedItem>> Answers { get; set; } = [];

    public IEnumerable<FeedItem> AllAnswers => Answers.Values.SelectMany(answers => answers);

    /// <summary>Who likes what, by the id of the post or answer.</summary>
    public Dictionary<long, List<Mark>> Likes { get; set; } = [];

    /// <summary>Which players follow somebody, and since when.</summary>
    public Dictionary<long, List<Mark>> Followers { get; set; } = [];

    /// <summary>A program that hasn't heard the answer, since the connection broke, sends the same words again.</summary>
    public static FeedItem? FindSent(List<FeedItem> among, long author, long clientId) =>
        clientId == 0 ? null : among.FindLast(item => item.Author == author && item.ClientId == clientId);

    /// <param name="oldest">What neighbours have posted before that time is gone, with all that was said to it.</param>
    public void Add(FeedItem post, long oldest)
    {
        Posts.Add(post);
        while (Posts.Count > KeptPosts || LettersIn(Posts) > KeptLetters) Posts.RemoveAt(0);
        ForgetGone(oldest);
    }

    public void AddAnswer(FeedItem answer)
    {
        var others = Answers.GetOrAdd(answer.Post);
        others.Add(answer);
        if (others.Count > KeptAnswers) others.RemoveAt(0);
        while (Answers.Values.Sum(LettersIn) > KeptLetters) Answers.Remove(Answers.Keys.Min());
    }

    /// <summary>Clears out the answers to posts that are gone, and the likes for all that is gone.</summary>
    void ForgetGone(long oldest)
    {
        HashSet<long> postIds = [.. Posts.Select(post => post.Id)];
        Answers.RemoveWhere((postId, _) => IsGone(postId));

        // Neighbours' answers aren't among these. They go with their posts, whose ids are in theirs.
        HashSet<long> answerIds = [.. AllAnswers.Select(answer => answer.Id)];
        Likes.RemoveWhere((id, _) => !answerIds.Contains(id) && IsGone(FeedId.TimeIn(id)));

        bool IsGone(long postId) => postId < oldest && !postIds.Contains(postId);
    }

    static int LettersIn(List<FeedItem> items) => items.Sum(item => item.Content.Length);

    /// <summary>Sets somebody's mark, or takes it away where no time is given.</summary>
    /// <returns>False if it was so before.</returns>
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
