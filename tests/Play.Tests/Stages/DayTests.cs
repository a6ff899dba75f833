namespace Testing;

public sealed class DayTests
{
    const int Hours = 24, HoursBetweenKills = 6;

    /// <summary>The player leaves the game open and plays a little every hour, while the server is killed from time to time.</summary>
    [Fact, Trait("Long", "yes")]
    public void After_a_whole_day_of_play_nothing_is_lost_and_nothing_leaks() => Play.AtStage(30, game =>
    {
        // Windows opened in one hour stay cached until the next login. A leak would grow in each of the other 18 hours.
        const int few = 12, littleMemory = 20_000_000, littleSpace = 500_000;

        var monkey = new Monkey(game, new Random(1));
        PlayFor(HoursBetweenKills);
        var morning = Census();
        PlayFor(Hours - HoursBetweenKills);
        var evening = Census();

        Assert.InRange(evening.Timers - morning.Timers, int.MinValue, few);
        Assert.InRange(evening.Callbacks - morning.Callbacks, int.MinValue, few);
        Assert.InRange(evening.Objects, 0, 2 * morning.Objects);
        // A window that was first opened after the morning uses more memory, but that isn't a leak.
        Assert.InRange(evening.Memory, 0, morning.Memory / morning.Objects * Math.Max(morning.Objects, evening.Objects) + littleMemory);
        Assert.InRange(evening.Saved - morning.Saved, long.MinValue, littleSpace);

        void PlayFor(int hours)
        {
            for (int hour = 1; hour <= hours; hour++)
            {
                monkey.Play(300);
                monkey.ReturnToBoard();
                Assert.Equal(Holdings.Kept(game.LastPlayed), Holdings.Shown());

                Host.SetDate(Clock.UtcNow.AddHours(1));
                if (hour % HoursBetweenKills == 0) KillServer();
                game.Seconds(10);
                monkey.ReturnToBoard();
            }
        }

        void KillServer()
        {
            var kept = Holdings.Kept(game.LastPlayed);
            game.StopServer();
            game.Seconds(5);
            game.StartServer();
            Assert.Equal(kept with { Assets = "" }, Holdings.Kept(game.LastPlayed) with { Assets = "" });
            game.Seconds(20);
        }

        (int Objects, int Timers, int Callbacks, long Memory, long Saved) Census()
        {
            game.Recorder.Clear();
            long saved = Directory.GetFiles(Folders.Data, "*", SearchOption.AllDirectories).Sum(file => new FileInfo(file).Length);
            return (game.ObjectCount, NTimer.Count, FrameUpdateMgr.HandlerCount, GC.GetTotalMemory(forceFullCollection: true), saved);
        }
    });
}
