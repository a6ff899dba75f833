using static Testing.LevelScreen;

namespace Testing;

/// <summary>The arena's windows, mostly with a player who has just won stage 20.</summary>
public class ArenaSeasonTests
{
    const string Content = "Animation/content";

    [Fact]
    public void A_refused_challenge_is_not_fought_and_can_be_tried_again() => Run(21, (level, game) =>
    {
        game.OpenArena();
        game.Script.Replace<ArenaChallengeAck>(_ => new ArenaChallengeAck { err = ErrCodeArenaChallengers });
        game.Challenge("left");
        game.Seconds(3);
        Assert.True(game.IsShown("Centre/left"));

        game.Click("Centre/left/FlagAndName/sp_icon");
        game.Click("Centre/left/FlagAndName/sp_icon");
        game.Within(8, () => game.IsShown(Start));
        Assert.Equal(2, game.Recorder.All<ArenaChallengeReq>().Count());
    });

    /// <summary>The season ends an hour before the next one begins, and with it the offered opponents.</summary>
    [Fact]
    public void An_opponent_chosen_as_the_next_season_begins_can_be_fought() => Run(21, (level, game) =>
    {
        var end = DateTimeOffset.FromUnixTimeSeconds(ArenaGameData.I.SeasonEndTime).UtcDateTime;
        game.Restart(secondsAway: (end - Platform.Clock.UtcNow).TotalSeconds - 60);
        game.UntilHud();
        game.CloseOffers();
        game.OpenArena();
        game.Click("Root/Down/Challenge_button");
        game.WaitFor<UIArenaChallenge>();
        Platform.Host.SetDate(end.AddHours(1));
        game.Within(10, () => ArenaGameData.I.SeasonEndTime > new DateTimeOffset(end).ToUnixTimeSeconds());
        game.Seconds(1);

        game.Click("Centre/left/FlagAndName/sp_icon");

        game.Within(8, () => game.IsShown(Start));
    });

    /// <summary>Otherwise the window would cover the field of a fight that is already paid for.</summary>
    [Theory]
    [InlineData("Group/button2")]
    [InlineData("Group/button3")]
    public void Windows_opened_before_the_server_agrees_close_for_the_fight(string button) => Run(21, (level, game) =>
    {
        game.OpenArena();
        game.Script.Delay<ArenaChallengeAck>(1);
        game.Challenge("left");
        game.Click(button);

        game.Within(8, () => game.IsShown(Start));
        game.Seconds(1);
        Assert.False(PopupManager.I.AnyPopup);
    });

    /// <summary>Soldiers who were merged on the board also leave the defence.</summary>
    [Fact]
    public void After_a_merge_the_arena_in_the_city_asks_for_new_defenders() => Run(21, (level, game) =>
    {
        const string dot = "BuildingTitle_7/RedIcon";
        var camp = game.Player.Camp;
        int[] soldiers = [.. Enumerable.Range(0, Camp.CellCount).Where(pos => Board.IsSoldier(camp.Cells[pos]))];
        camp.Cells[soldiers[1]] = camp.Cells[soldiers[0]];
        game.Player.Board().Notify();
        game.Click("Menu/Skill");
        game.Seconds(1);
        Assert.False(game.IsShown(dot));

        game.Click("Menu/Train");
        MessageMgr.Send(new CampAutoComposeReq());
        game.Seconds(1);
        game.Click("Menu/Skill");

        game.Within(2, () => game.IsShown(dot));
    });

    [Fact]
    public void A_soldier_gained_while_the_player_is_in_the_city_can_defend_at_once() => Run(24, (level, game) =>
    {
        const string dot = "BuildingTitle_7/RedIcon";
        const int chest = 5010001;
        game.Click("Menu/Skill");
        game.Seconds(1);
        Assert.False(game.IsShown(dot));

        game.Grant(Amount.Item(chest));
        MessageMgr.Send(new TreasureBoxOpenReq { ID = chest });

        game.Within(2, () => game.IsShown(dot));
    });

    [Fact]
    public void Going_back_before_the_server_agrees_still_starts_the_paid_fight() => Run(21, (level, game) =>
    {
        game.OpenArena();
        game.Script.Delay<ArenaChallengeAck>(1.5f);
        game.Challenge("left");
        game.Seconds(.5f);
        game.Back();

        game.Within(8, () => game.IsShown(Start));
    });

    [Fact]
    public void A_second_click_on_challenge_before_the_answer_requests_no_more_opponents() => Run(21, (level, game) =>
    {
        game.OpenArena();
        int before = game.Recorder.All<ArenaRefreshChallengerReq>().Count();
        var challenge = game.PositionOf("Root/Down/Challenge_button");
        game.Script.Delay<ArenaRefreshChallengerAck>(1.5f);

        game.Tap(challenge);
        game.Seconds(.6f);
        game.Tap(challenge);

        game.WaitFor<UIArenaChallenge>();
        Assert.Equal(before + 1, game.Recorder.All<ArenaRefreshChallengerReq>().Count());
    });

    [Theory]
    [InlineData("Root/Down/Challenge_button")]
    [InlineData("Root/Down/Lineuo_button")]
    public void Opening_the_ranking_isnt_interrupted_by_late_opponents_or_defence(string button) => Run(21, (level, game) =>
    {
        game.OpenArena();
        game.Script.Delay<ArenaRefreshChallengerAck>(1.5f);
        game.Script.Delay<BattleFormationNtf>(1.5f);
        game.Click(button);
        game.Click("Group/button2");
        game.WaitFor<UIArenaRank>();

        game.Seconds(2);
        Assert.True(game.IsShown("UIArenaRank(Clone)/Root"));
        Assert.True(game.IsShown("Root/Down/Lineuo_button"));
    });

    [Fact]
    public void A_click_outside_a_score_prize_claims_the_next_one() => Run(21, (level, game) =>
    {
        game.Resize(1080, 1920);
        game.OpenArena();
        game.Player.Arena.BestScore = 100;
        game.Feature<ArenaFeature>().Notify(game.Player);
        game.Click("Group/button1");
        game.WaitFor<UIArenaScoreReward>();
        game.Seconds(.5f);
        var claim = game.PositionOf("items/ButtonYe");

        foreach (int _ in (int[])[1, 2])
        {
            game.Tap(claim);
            game.WaitFor<UIGetRewardList>();
            game.Seconds(1);
        }

        Assert.Equal([1, 2], game.Player.Arena.Claimed);
    });

    [Fact]
    public void Tour_of_the_season() => Run(21, (level, game) =>
    {
        level.With(Unbeatable);
        game.OpenArena();
        Tour.Add("arena-main");
        game.Click("Root/TopBar/chest_di");
        game.Seconds(.3f);
        Tour.Add("arena-chest");
        game.Click("Root/TipsMask");
        game.Click("Root/TopBar/chest_di");
        game.Back(); // Only closes the chest's bubble, not the arena.

        Show<UIArenaRank>(game, "Group/button2", "arena-ranking");
        game.Click($"{Content}/Tab/Content/2");
        game.Seconds(.3f);
        Tour.Add("arena-daily-prizes");
        game.Click($"{Content}/Tab/Content/1");
        game.Seconds(.3f);
        game.Click(game.All("items/Head_q5")[1]);
        game.WaitFor<UIArenaPlayerInfo>();
        Tour.Add("arena-defence-of-another");
        game.Back();
        game.Back();
        if (game.IsShown("Group/button1")) // On a wide screen, the arena shows the rewards itself.
        {
            Show<UIArenaScoreReward>(game, "Group/button1", "arena-points");
            game.Back();
        }

        Show<UIArenaShop>(game, "Group/button3", "arena-shop");
        game.Back();
        game.Seconds(.5f);
        game.Click("Root/Down/Challenge_button");
        game.WaitFor<UIArenaChallenge>();
        Tour.Add("arena-opponents");
        game.Back();

        game.Player.Arena.Enter(new()
        {
            Target = 1000050,
            head = new() { name = "Quince", avatarCfgID = 2001 },
            Score = -5,
            RankUpdate = -3,
            tp = ArenaBattleTp.ABT_DefendFailed,
            isRobot = true,
            Ts = game.Player.NowSeconds - 30000,
        });
        game.Player.Arena.Enter(new()
        {
            Target = 1000051,
            head = new() { name = "Old Maud", avatarCfgID = 2002 },
            Score = 20,
            RankUpdate = 31,
            tp = ArenaBattleTp.ABT_ChanllengeSuccess,
            Ts = game.Player.NowSeconds - 4000,
        });
        game.Player.Send(new ArenaBattleRecordNtf { records = game.Player.Arena.Records });
        game.Frames(5);
        Show<UIArenaBattleReport>(game, "Root/Down/Recoro_button", "arena-records");

        // Another player attacks while the list is open.
        string before = game.Text($"{Content}/num");
        var attacker = game.Feature<PeopleFeature>().FindPerson(game.Feature<NeighbourFeature>().All[0].Id)!;
        game.Feature<ArenaFeature>().RecordDefence(game.Player, attacker, isWon: true, game.Player.Now);
        game.Within(5, () => game.Text($"{Content}/num") != before && !ArenaGameData.I.CheckHaveNewRecord());
    }, window: true);

    static void Show<T>(PlayDriver game, string button, string picture) where T : DeepUI.BasePopup
    {
        game.Click(button);
        game.WaitFor<T>();
        Tour.Add(picture);
    }
}
