namespace LocalServer;

/// <summary>A post, or an answer to one.</summary>
/// <param name="Time">In milliseconds. It is unique among all posts, or among the players' answers to a post, because pages are delimited
/// by time.</param>
/// <param name="Content">What the author's client has sent; empty for neighbours, who have <see cref="Text"/> instead.</param>
sealed record FeedItem(long Id, long Author, long Time, string Content)
{
    /// <summary>The post that this answers; 0 if it is a post itself.</summary>
    public long Post { get; init; }

    /// <summary>The person whom this answers: the author of the post or of another answer.</summary>
    public long To { get; init; }

    /// <summary>The number assigned by the author's client; 0 for none.</summary>
    public long ClientId { get; init; }

    /// <summary>A neighbour's text, by language. Nothing that neighbours write is saved.</summary>
    public Dictionary<string, string>? Text { get; init; }

    /// <summary>The photo in a neighbour's post.</summary>
    public string? Photo { get; init; }
}

/// <summary>A person who likes a post or an answer, or follows another person, and since when, in milliseconds.</summary>
sealed record Mark(long Person, long Time);

/// <summary>What players have done in the feed. The neighbours' activity is derived from this and from the time.</summary>
sealed class FeedBook
{
    const int MaxPosts = 500;

    /// <summary>How many answers are kept per post.</summary>
    const int MaxAnswersPerPost = 100;

    /// <summary>
    /// Maximum number of characters in all posts together, and the same again for all answers, because each change writes the whole file.
    /// </summary>
    const int MaxTotalLength = 2_000_000;

    /// <summary>Oldest first.</summary>
    public List<FeedItem> Posts { get; set; } = [];

    /// <summary>The answers to each post, oldest first.</summary>
    public Dictionary<long, List<FeedItem>> Answers { get; set; } = [];

    public IEnumerable<FeedItem> AllAnswers => Answers.Values.SelectMany(answers => answers);

    /// <summary>Likes, by the id of the post or answer.</summary>
    public Dictionary<long, List<Mark>> Likes { get; set; } = [];

    /// <summary>The players who follow a person, and since when, by that person's id.</summary>
    public Dictionary<long, List<Mark>> Followers { get; set; } = [];

    /// <summary>Finds a post or answer that a client sends again, because the connection broke before it was confirmed.</summary>
    public static FeedItem? FindSent(List<FeedItem> among, long author, long clientId) =>
        clientId == 0 ? null : among.FindLast(item => item.Author == author && item.ClientId == clientId);

    /// <param name="oldest">Neighbours' posts from before this time no longer exist, so their answers and likes are removed.</param>
    public void Add(FeedItem post, long oldest)
    {
        Posts.Add(post);
        while (Posts.Count > MaxPosts || LengthOf(Posts) > MaxTotalLength) Posts.RemoveAt(0);
        RemoveOrphans(oldest);
    }

    public void AddAnswer(FeedItem answer)
    {
        var others = Answers.GetOrAdd(answer.Post);
        others.Add(answer);
        if (others.Count > MaxAnswersPerPost) others.RemoveAt(0);
        while (Answers.Values.Sum(LengthOf) > MaxTotalLength) Answers.Remove(Answers.Keys.Min());
    }

    /// <summary>
    /// Removes what belongs to posts and answers that no longer exist. Skips those since <paramref name="oldest"/>, because they may be
    /// neighbours', which aren't saved.
    /// </summary>
    void RemoveOrphans(long oldest)
    {
        HashSet<long> postIds = [.. Posts.Select(post => post.Id)];
        Answers.RemoveWhere((postId, _) => IsGone(postId));

        // Neighbours' answers aren't included. They disappear with their posts, whose ids they contain.
        HashSet<long> answerIds = [.. AllAnswers.Select(answer => answer.Id)];
        Likes.RemoveWhere((id, _) => !answerIds.Contains(id) && IsGone(FeedId.TimeIn(id)));

        bool IsGone(long postId) => postId < oldest && !postIds.Contains(postId);
    }

    static int LengthOf(List<FeedItem> items) => items.Sum(item => item.Content.Length);

    /// <summary>Adds a person's mark, or removes it if no time is given.</summary>
    /// <returns>False if nothing has changed.</returns>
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
