namespace LocalServer;

/// <summary>
/// When each stage was first won by any player. The neighbours follow this progress some days later. Nothing else is saved for theirs.
/// </summary>
sealed class PlayersRoad
{
    const int StepsPastTheEnd = 12;
    const long StepDuration = 2 * TimeSpan.MillisecondsPerDay;

    /// <summary>In milliseconds: the numbers only change this often, so that everyone sees the same ones.</summary>
    const long Moment = 5 * TimeSpan.MillisecondsPerMinute;

    readonly List<long> won = [];

    /// <summary>Must be called whenever a player may have advanced further than all others before.</summary>
    public void Reach(int stagesWon, DateTimeOffset time)
    {
        long now = time.ToUnixTimeMilliseconds();
        while (won.Count < Math.Min(stagesWon, Neighbour.LastStage)) won.Add(now);

        // The last stage can be won again and again. The neighbours keep growing for a while, and after that only players do.
        bool isPastTheEnd = won.Count is >= Neighbour.LastStage and < Neighbour.LastStage + StepsPastTheEnd;
        if (isPastTheEnd && now - won[^1] >= StepDuration) won.Add(now);
    }

    /// <summary>Returns how many stages somebody has followed who needs this much time for each. The number never falls.</summary>
    /// <param name="delay">In milliseconds.</param>
    public double Followed(DateTimeOffset time, double delay)
    {
        long now = time.ToUnixTimeMilliseconds() / Moment * Moment;
        double steps = 0;
        foreach (long start in won) steps += Math.Clamp((now - start) / delay, 0, 1);
        return steps;
    }
}
