namespace LocalServer.Tests;

public sealed class ClockTests
{
    [Theory]
    [InlineData(365, 365, -365)] // it was ahead, and is corrected
    [InlineData(0, -365, 365)] // an empty battery, then the correct time from the network
    [InlineData(0, -365, 364.9)] // set by hand
    [InlineData(1, -365, 1)] // off for a day, with a clock that stays wrong
    [InlineData(365, 365, 0)] // off for a year
    public void The_server_clock_runs_on_steadily_when_the_system_clock_is_changed(double passed, double first, double then)
    {
        var awake = TestPlayer.New();
        var asleep = TestPlayer.New();
        var start = awake.Player.Now;

        foreach (double each in (double[])[first, then])
        {
            awake.Pass(each * 86400);
            asleep = asleep.Restart(each * 86400);
        }

        Assert.InRange((awake.Player.Now - start).TotalDays, passed - .01, passed + .01);
        Assert.InRange((asleep.Player.Now - start).TotalDays, passed - .01, passed + .01);
    }
}
