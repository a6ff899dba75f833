namespace LocalServer;

/// <summary>State that is reset every day. Access it through <see cref="Player.Today"/>.</summary>
abstract class DailySection
{
    [Formerly("Day")]
    public long day;
}
