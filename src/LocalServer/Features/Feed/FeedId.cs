namespace LocalServer;

/// <summary>
/// Ids of posts and answers. The id of a post is its time. The id of an answer is a time followed by two more digits: its own time for a
/// player's answer, that of the post for a neighbour's.
/// </summary>
static class FeedId
{
    const int AnswersPerTime = 100;

    /// <summary>The last two digits of a player's answer. Those of neighbours are different.</summary>
    const int PlayerSuffix = 99;

    /// <summary>Lower ids belong to posts.</summary>
    const long MinAnswerId = 10_000_000_000_000;

    public static long PlayerAnswerId(long time) => time * AnswersPerTime + PlayerSuffix;

    /// <param name="number">Number of the answer among the neighbours' answers to this post, from 0.</param>
    public static long NeighbourAnswerId(long post, int number) => post * AnswersPerTime + number;

    public static bool IsPlayersAnswer(long id) => id % AnswersPerTime == PlayerSuffix;

    /// <summary>Returns the id of the post, for the post itself or for a neighbour's answer to it.</summary>
    public static long TimeIn(long id) => id < MinAnswerId ? id : id / AnswersPerTime;
}
