namespace LocalServer;

/// <summary>
/// The machine's clock. When somebody sets that back, this one goes on from where it was: nothing waits longer, or pays again. When the
/// machine's is then set right, this one goes on again, or each start with a flat battery would bring the game years ahead.
/// </summary>
sealed class ServerClock
{
    /// <summary>Less than this is a correction of the machine's clock; it is also how often the mark is saved.</summary>
    static readonly TimeSpan tolerance = TimeSpan.FromMinutes(1);

    /// <summary>The latest time that was seen, to within <see cref="tolerance"/>.</summary>
    long markTicks;

    /// <summary>How far this clock is ahead of the machine's.</summary>
    long leadTicks;

    /// <summary>How much of that was asked for, and stays for good.</summary>
    long chosenTicks;

    public long Mark => markTicks;

    public DateTimeOffset Read(DateTimeOffset machineTime) => machineTime.AddTicks(LeadAt(machineTime));

    /// <summary>Moves the mark when that is long enough ago, and gains what the machine's clock has lost.</summary>
    public void Follow(DateTimeOffset machineTime)
    {
        leadTicks = LeadAt(machineTime);
        long time = machineTime.UtcTicks + leadTicks;
        if (time > markTicks + tolerance.Ticks) markTicks = time;
    }

    public void PutForward(TimeSpan time)
    {
        leadTicks += time.Ticks;
        chosenTicks += time.Ticks;
    }

    long LeadAt(DateTimeOffset machineTime)
    {
        long sinceMark = machineTime.UtcTicks + leadTicks - markTicks;
        bool isSetBack = sinceMark < -tolerance.Ticks;

        // Whoever sets a clock by hand doesn't meet the minute. A long absence looks alike: it leads back to the machine's date.
        bool isSetRight = sinceMark > Math.Max(2 * tolerance.Ticks, .9 * (leadTicks - chosenTicks));
        return isSetBack || isSetRight ? Math.Max(chosenTicks, leadTicks - sinceMark) : leadTicks;
    }
}
