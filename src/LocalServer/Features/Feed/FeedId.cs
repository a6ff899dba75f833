namespace LocalServer;

/// <summary>
/// The ids of posts and answers. A post's is its time. An answer's is a time that is followed by two more digits: its own time for a
/// player's answer, that of the post for a neighbour's.
/// </summary>
static class FeedId
{
    const int AnswersPerTime = 100;

    /// <summary>The last two digits of a player's answer. Those of neighbours end in others.</summary>
    const int OfPlayer = 99;

    /// <summary>Smaller ids are those of posts.</summary>
    const long FirstAnswer = 10_000_000_000_000;

    public static long OfPlayersAnswer(long time) => time * AnswersPerTime + OfPlayer;

    /// <param name="number">Counts the neighbours' answers to that post.</param>
    public static long OfNeighboursAnswer(long post, int number) => post * AnswersPerTime + number;

    public static bool IsPlayersAnswer(long id) => id % AnswersPerTime == OfPlayer;

    /// <summary>The id of the post itself, for a post and for a neighbour's answer.</summary>
    public static long TimeIn(long id) => id < FirstAnswer ? id : id / AnswersPerTime;
}
