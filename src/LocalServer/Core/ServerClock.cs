namespace LocalServer;

/// <summary>
/// The machine's clock, except that it goes on from where it was when that is set back: nothing waits longer, or pays again.
/// </summary>
sealed class ServerClock
{
    /// <summary>Less than this is a correction of the machine's clock; it is also how often the mark is saved.</summary>
    static readonly TimeSpan tolerance = TimeSpan.FromMinutes(1);

    /// <summary>The latest time that was read, to within <see cref="tolerance"/>.</summary>
    long markTicks;

    /// <summary>How far this clock is ahead of the machine's.</summary>
    long leadTicks;

    public long Mark => markTicks;

    /// <summary>Tells the time, and moves the mark when that is long enough ago.</summary>
    public DateTimeOffset Read(DateTimeOffset machineTime)
    {
        long sinceMark = machineTime.UtcTicks + leadTicks - markTicks;
        if (sinceMark < -tolerance.Ticks) leadTicks -= sinceMark;
        if (sinceMark > tolerance.Ticks) markTicks += sinceMark;
        return machineTime.AddTicks(leadTicks);
    }

    public void PutForward(TimeSpan time) => leadTicks += time.Ticks;
}
