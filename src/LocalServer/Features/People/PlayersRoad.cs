namespace LocalServer;

/// <summary>
/// When each stage was won by the first of the players. The neighbours follow on this road, some days behind: it is all that is saved for
/// them.
/// </summary>
sealed class PlayersRoad
{
    const int StepsPastTheEnd = 12;
    const long StepTime = 2 * TimeSpan.MillisecondsPerDay;

    /// <summary>Everybody who looks within it sees the same numbers.</summary>
    const long Moment = 5 * TimeSpan.MillisecondsPerMinute;

    readonly List<long> won = [];

    /// <summary>Call it whenever a player may have come further than all before.</summary>
    public void Reach(int stagesWon, DateTimeOffset time)
    {
        long now = time.ToUnixTimeMilliseconds();
        while (won.Count < Math.Min(stagesWon, Neighbour.LastStage)) won.Add(now);

        // The last stage can be won again and again. The neighbours still grow for a while, then only players do.
        bool isPastTheEnd = won.Count is >= Neighbour.LastStage and < Neighbour.LastStage + StepsPastTheEnd;
        if (isPastTheEnd && now - won[^1] >= StepTime) won.Add(now);
    }

    /// <summary>How many of the steps are done by somebody who needs that long for each. It never falls.</summary>
    /// <param name="delay">In milliseconds.</param>
    public double Followed(DateTimeOffset time, double delay)
    {
        long now = time.ToUnixTimeMilliseconds() / Moment * Moment;
        double steps = 0;
        foreach (long start in won) steps += Math.Clamp((now - start) / delay, 0, 1);
        return steps;
    }
}
