namespace LocalServer;

/// <summary>What holds for one day: the next begins with a new one. Ask for it by <see cref="Player.Today"/>.</summary>
abstract class DailySection
{
    [Formerly("Day")]
    public long day;
}
