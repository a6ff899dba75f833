using Dizi.UI;
using static Testing.LevelScreen;

namespace Testing;

/// <summary>The connection breaks at a bad moment: fights, draws and research still count, and only once.</summary>
public sealed class BrokenConnectionTests
{
    const string LogInAgainButton = "ButtonGroup/BtnBlueM1";

    [Fact]
    public void A_stage_won_while_the_window_was_minimized_counts_and_so_does_the_next() => Run(4, (level, game) =>
    {
        level.With(Unbeatable).Open().Fight();
        long won = game.Player.Battles.Won;
        game.ResumeWithoutConnection(meanwhile: () =>
        {
            game.Within(60, () => WndMgr.IsUIShow<UISettlement>());
            Assert.Equal(4, game.Player.Progress.Stage);
        });

        Assert.Equal((5, won + 1), (game.Player.Progress.Stage, game.Player.Battles.Won));
        game.Seconds(2);
        game.Click(new[] { "Button_ok", "Button_return", "Button_next" }.First(name => game.IsShown(name)));
        game.Within(30, () =>
        {
            game.Back();
            game.Seconds(1);
            return game.TouchPoint("MenuRoot/Menu/Train") != null;
        });
        level.OpenAndSkipAdvice().Fight();
        game.Within(60, () => game.Player.Progress.Stage == 6);
        Assert.Equal(won + 2, game.Player.Battles.Won);
    });

    [Fact]
    public void A_stage_won_behind_the_disconnect_notice_counts_after_the_restart() => Run(4, (level, game) =>
    {
        level.With(Unbeatable).Open().Fight();
        game.Player.Session!.Close();
        game.Box();
        game.Within(60, () => Battle.IsFightDone);
        game.Seconds(1);

        game.Click(LogInAgainButton);
        game.Restart();
        game.UntilHud();

        Assert.Equal((5, 5), (game.Player.Progress.Stage, LevelGameData.I.CurrGameLevel));
        game.Restart();
        game.UntilHud();
        Assert.Equal(5, game.Player.Progress.Stage);
    });

    [Fact]
    public void A_challenge_accepted_as_the_connection_broke_costs_nothing() => Run(21, (_, game) =>
    {
        game.OpenArena();
        game.Script.CutAfter<ArenaChallengeAck>();
        game.Challenge("left");
        game.Box();
        Assert.Equal(1, game.Player.Arena.FreeFightsUsed);

        game.Click(LogInAgainButton);
        game.Restart();
        game.UntilHud();

        Assert.Equal((0, 0, 0), (game.Player.Arena.FreeFightsUsed, game.Player.Arena.Records.Count, ArenaData.ChallengeTimes));
    });

    [Fact]
    public void A_challenge_continues_if_the_connection_breaks_behind_the_clouds() => Run(21, (level, game) =>
    {
        level.With(Unbeatable);
        game.Script.Change<ArenaRefreshChallengerAck>(offer => offer.list[0].pos = [.. new long[24], Shield, .. new long[24]]);
        game.OpenArena();
        game.Challenge("left");
        game.Within(3, () => game.Player.Arena.Running != null);
        game.ResumeWithoutConnection();
        game.Within(10, () => game.IsShown(Start));
        game.Seconds(.5f);
        level.Fight();

        game.Within(120, () => game.IsShown("Root/Win"));
        Assert.Equal((20, 1), (game.Player.Arena.Score, game.Player.Arena.FreeFightsUsed));
    });

    [Fact]
    public void A_draw_whose_answer_was_lost_still_raises_the_price() => Play.AtStage(9, game =>
    {
        var draws = Dizi.Game.Data.HeroGameData.I;
        game.Grant(Amount.Gold(1_000_000));
        game.Script.Drop<RandomSoliderAck>();
        int made = draws.GoldNumCha;
        draws.RandomSoliderReq(DrawFeature.OrdinaryPool);
        game.Within(3, () => game.Player.Draws.Count > made);

        game.ResumeWithoutConnection();

        Assert.Equal((game.Player.Draws.Count, game.Player.Draws.Luck), (draws.GoldNumCha, draws.LuckyValue));
    });

    [Fact]
    public void A_draw_pressed_repeatedly_on_a_stalled_connection_is_charged_once() => Run(4, (level, game) =>
    {
        level.With(Strong).WithGold(10_000).OpenAndSkipAdvice();
        game.Recorder.Clear();
        game.Script.Lateness = 12;

        game.Click(Draw);
        for (int presses = 0; presses < 7; presses++)
        {
            game.Tap(game.PositionOf(Draw));
            game.Seconds(1.5f);
        }

        game.Seconds(3);
        Assert.Single(game.Recorder.All<RandomSoliderReq>());
    });

    [Fact]
    public void A_draw_waits_for_its_own_late_answer_while_earlier_requests_are_answered() => Run(4, (level, game) =>
    {
        level.With(Strong).WithGold(10_000).OpenAndSkipAdvice();
        game.Recorder.Clear();
        game.Script.Lateness = 8;

        KeepSendingRequests(6);
        game.Click(Draw);
        KeepSendingRequests(6);
        game.Tap(game.PositionOf(Draw));
        game.Seconds(6);

        Assert.Single(game.Recorder.All<RandomSoliderReq>());

        void KeepSendingRequests(int seconds)
        {
            for (int second = 0; second < seconds; second++)
            {
                // Sends two requests at the same moment, like those for the alliance's rallies and their number.
                Logic.GameTime.SyncServerTime();
                MessageMgr.Send(new PropReq());
                game.Seconds(1);
            }
        }
    });

    [Fact]
    public void Research_that_finished_while_disconnected_is_announced() => Play.AtStage(22, game =>
    {
        var techs = Dizi.Game.Data.BuildingTechData.I;
        game.Grant(Amount.Gold(10_000_000), new Amount(AssetType.Vm, CfgConst.FoodId, 1_000_000));
        foreach (int type in game.Player.Tables.All<CR8Tech>().Select(row => row.Type).Distinct())
            MessageMgr.Send(new ResearchCityTechReq { techTypeId = type });
        game.Within(5, () => techs.GetTechLevelUpInfo(0) != null);
        int[] running = [.. game.Player.Techs.Running.Keys];
        List<int> announced = [];
        EventMgr.RegisterEvent(TEventType.TechTimeOver, (int type) => announced.Add(type), game);

        game.ResumeWithoutConnection(meanwhile: () => game.Server.Shared.Get<ServerClock>().Advance(TimeSpan.FromDays(1)));

        Assert.Equal(running, announced);
        Assert.All(
            running, type => Assert.Equal((game.Player.Techs.LevelOf(type), 0), (techs.Find(type)!.CurLevel, techs.Find(type)!.EndStamp)));
    });

    [Fact]
    public void Land_lost_while_disconnected_no_longer_has_a_border() => Play.AtStage(45, game =>
    {
        game.Click("Menu/World");
        game.Within(20, () => TerritoryUtils.TerritoryLayer is { IsUpToDate: true, Lines.Count: > 0 });
        var land = game.Feature<LandFeature>();
        LandBuilding? lost = null;

        game.ResumeWithoutConnection(meanwhile: () =>
        {
            foreach (var building in game.Server.Alliances.Peek<LandBook>().Buildings.Where(building => building.IsClaimed).ToArray())
            {
                game.Feature<AllianceLandCourseFeature>().Remove(game.Player, building.Id);
                lost = building;
                if (land.OwnerOf(building.Place) != building.AllianceId) break;
            }
        });

        game.Within(10, () => TerritoryUtils.TerritoryLayer!.GetTerritoryId(lost!.Place.WorldPosition) != lost.AllianceId);
    });

    static Game.Data.ArenaGameData ArenaData => Game.Data.ArenaGameData.I;
}
