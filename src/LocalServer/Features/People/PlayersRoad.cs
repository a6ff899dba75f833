namespace LocalServer;

/// <summary>When each stage was first won by any player. The neighbours follow this progress with a delay.</summary>
sealed class PlayersRoad
{
    const int StepsPastTheEnd = 12;
    const long StepDuration = 2 * TimeSpan.MillisecondsPerDay;

    /// <summary>In milliseconds: the neighbours' progress changes at most this often.</summary>
    const long UpdateInterval = 5 * TimeSpan.MillisecondsPerMinute;

    readonly List<long> won = [];

    /// <summary>Must be called whenever a player may have advanced further than all others before.</summary>
    public void Reach(int stagesWon, DateTimeOffset time)
    {
        long now = time.ToUnixTimeMilliseconds();
        while (won.Count < Math.Min(stagesWon, Neighbour.LastStage)) won.Add(now);

        // The neighbours keep growing for a while after a player has won the last stage.
        bool isPastTheEnd = won.Count is >= Neighbour.LastStage and < Neighbour.LastStage + StepsPastTheEnd;
        if (isPastTheEnd && now - won[^1] >= StepDuration) won.Add(now);
    }

    /// <summary>Returns the number of stages completed by a neighbour who follows the players with this delay.</summary>
    /// <param name="delay">In milliseconds.</param>
    public double Followed(DateTimeOffset time, double delay)
    {
        long now = time.ToUnixTimeMilliseconds() / UpdateInterval * UpdateInterval;
        double steps = 0;
        foreach (long start in won) steps += Math.Clamp((now - start) / delay, 0, 1);
        return steps;
    }
}
