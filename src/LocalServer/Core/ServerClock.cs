namespace LocalServer;

/// <summary>
/// The machine's clock, protected against changes. If the machine's clock is set back, this one continues from where it was, so that
/// nothing takes longer or pays out twice. If the machine's clock is then corrected, this one again continues instead of jumping ahead;
/// otherwise every start with a flat clock battery would take the game years into the future.
/// </summary>
sealed class ServerClock
{
    /// <summary>Smaller jumps are normal corrections of the machine's clock. The mark never moves by less than this.</summary>
    static readonly TimeSpan tolerance = TimeSpan.FromMinutes(1);

    /// <summary>The latest time seen, accurate to <see cref="tolerance"/>.</summary>
    long markTicks;

    /// <summary>How far this clock is ahead of the machine's.</summary>
    long leadTicks;

    /// <summary>The part of the lead that was requested with <see cref="Advance"/>. It is permanent.</summary>
    long chosenTicks;

    public long Mark => markTicks;

    public DateTimeOffset Read(DateTimeOffset machineTime) => machineTime.AddTicks(LeadAt(machineTime));

    /// <summary>Moves the mark forward once it is old enough, and makes up for a machine clock that was set back.</summary>
    public void Follow(DateTimeOffset machineTime)
    {
        leadTicks = LeadAt(machineTime);
        long time = machineTime.UtcTicks + leadTicks;
        if (time > markTicks + tolerance.Ticks) markTicks = time;
    }

    public void Advance(TimeSpan time)
    {
        leadTicks += time.Ticks;
        chosenTicks += time.Ticks;
    }

    long LeadAt(DateTimeOffset machineTime)
    {
        long sinceMark = machineTime.UtcTicks + leadTicks - markTicks;
        bool isSetBack = sinceMark < -tolerance.Ticks;

        // A clock that is set by hand is never right to the minute. A long absence looks the same, and also leads back to the machine's
        // date.
        bool isSetRight = sinceMark > Math.Max(2 * tolerance.Ticks, .9 * (leadTicks - chosenTicks));
        return isSetBack || isSetRight ? Math.Max(chosenTicks, leadTicks - sinceMark) : leadTicks;
    }
}
