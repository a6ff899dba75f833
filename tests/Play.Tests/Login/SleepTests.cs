namespace Testing;

/// <summary>The computer was asleep with the game open: nothing has run, and the clock is hours ahead.</summary>
public sealed class SleepTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)] // as on Windows, where the process time continues
    public void After_a_night_with_the_laptop_asleep_the_game_continues(bool isOneLongFrame) => Play.AtStage(24, game =>
    {
        game.GoToMap();
        var point = game.Feature<WildFeature>().FindNear(game.Player.City.Place!, 800, thing =>
            thing.IsPoint && WildFeature.CanUse(game.Player, game.Player.Tables.Get<Cfg.G.CR8Gather>(thing.Row))).First();
        MessageMgr.Send(new NewTroopReq { action = MarchActGather, targetID = point.Id });
        game.Within(5, () => game.Player.Marches.All.Count == 1);
        long day = game.Player.Day;

        game.Recorder.Clear();
        if (isOneLongFrame)
            Host.Step(26 * 3600);
        else
            Host.SetDate(Clock.UtcNow.AddHours(26));
        game.Seconds(1);
        Assert.NotEmpty(game.Recorder.All<HeartBeatReq>());

        game.Seconds(19);
        Assert.Equal(day + 1, game.Player.Day, 1.0);
        Assert.InRange(GameTime.Time - game.Player.NowMilliseconds, -2000, 2000);
        game.Within(10, () => game.Player.Marches.All.Count == 0 && !LMapEntityManager.I.GetPlayerTroops().Any());
        Tour.Add("sleep-morning");
    }, window: true);
}
