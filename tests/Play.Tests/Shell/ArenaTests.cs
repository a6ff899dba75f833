using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using Dizi.UI;
using static cspb.BattleformationTp;
using static Testing.LevelScreen;

namespace Testing;

/// <summary>Tests the arena, opened the way a player does who has won stage 20.</summary>
public class ArenaTests
{
    const string Clock = "Time/Time", GoOn = "Root/Continue";

    static Game.Data.ArenaGameData Arena => ArenaGameData.I;

    [Fact]
    public void A_challenge_is_fought_to_its_end_and_reported() => Run(21, (level, game) =>
    {
        level.With([Archer + 4, Shield + 4, Rider + 4]);
        WeakenFirstOpponent(game);
        Open(game, UIArenaBattleDataType.Challenge);
        game.Back();
        level.Fight();
        Assert.Equal("02:00", game.Text(Clock));

        game.Within(60, () => game.IsShown("Root/Win"));
        Assert.Equal((20, 2), (game.Player.Arena.Score, (int)game.Player.Assets["item", 20010004]));
        game.Within(3, () => game.IsShown(GoOn));
        game.Click("Touch");
        game.Within(3, () => game.IsShown("Root/Down/Challenge_button"));
        Assert.False(Battle.IsInBattle);
        Assert.Null(Arena.imageArmy);
        Assert.False(game.IsShown("Root/Win"));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_fight_continues_and_counts_if_the_connection_breaks(bool endsMeanwhile) => Run(21, (level, game) =>
    {
        level.With([Archer + 4, Shield + 4, Rider + 4]);
        WeakenFirstOpponent(game);
        Open(game, UIArenaBattleDataType.Challenge);
        level.Fight();

        game.ResumeWithoutConnection(meanwhile: () =>
        {
            if (endsMeanwhile) game.Within(60, () => !Battle.IsFighting);
        });

        game.Within(60, () => game.IsShown("Root/Win"));
        game.Within(5, () => game.IsShown("Root/Group/num"));
        Assert.Equal((20, "+2"), (game.Player.Arena.Score, game.Text("Root/Group/num")));
    });

    /// <summary>The server sends the stage again if something can't be saved.</summary>
    [Fact]
    public void The_stages_army_doesnt_appear_when_the_server_sends_the_stage_again() => Run(21, (_, game) =>
    {
        Open(game, UIArenaBattleDataType.Challenge);
        int before = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Count();

        game.Player.Send(new AdventureInfoChangeNtf());
        game.Seconds(1);

        Assert.Equal(before, SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.Count());
    });

    [Fact]
    public void A_pause_stops_the_clock_and_giving_up_loses() => Run(21, (level, game) =>
    {
        Open(game, UIArenaBattleDataType.Challenge);
        level.Fight();
        game.Back();
        game.Seconds(2);
        Assert.Equal("02:00", game.Text(Clock));

        game.Click("Pause/Quit");
        game.Seconds(1);
        game.Click("ButtonGroup/BtnRedM1");
        game.Until(() => game.IsShown("Root/Lose"));

        Assert.False(Assert.Single(game.Recorder.All<ArenaChallengeOverReq>()).win);
    });

    [Fact]
    public void A_fight_without_a_winner_after_two_minutes_is_lost() => Run(21, (level, game) =>
    {
        Open(game, UIArenaBattleDataType.Challenge);
        level.Fight();
        FrameUpdateMgr.LateUpdate(UIArenaBattle.MaxBattleOverTime - 1);
        Assert.True(Battle.IsFighting);

        game.Seconds(1.1f);

        Assert.Equal("00:00", game.Text(Clock));
        game.Within(1, () => game.Recorder.All<ArenaChallengeOverReq>() is [{ win: false }]);
    });

    [Fact]
    public void The_defence_is_arranged_without_touching_the_attack() => Run(21, (level, game) =>
    {
        var formation = Dizi.Game.Data.FormationGameData.I;
        level.With([Archer], Shield);
        Open(game, UIArenaBattleDataType.Defense);
        int before = game.Player.Camp.DefenseCells.Count(unit => unit > 0);

        level.OpenBag();
        level.Drag(game.PositionOf(Card(0)), PositionOf(0));
        game.Back();
        game.Seconds(.5f);
        game.Click(Start);
        game.Frames(3);

        Assert.Equal(before + 1, game.Player.Camp.DefenseCells.Count(unit => unit > 0));
        Assert.Equal(BftDefault, formation.ContextType);
        Assert.False(WndMgr.IsUIShow<UIArenaBattle>());
        Assert.Equal([Archer], formation.GetFormation().Select(cell => cell.id).Where(unit => unit > 0));
    });

    [Fact]
    public void A_move_in_the_defence_while_disconnected_is_reverted() => Run(21, (level, game) =>
    {
        level.With([Archer, Shield]);
        Open(game, UIArenaBattleDataType.Defense);
        var formation = Dizi.Game.Data.FormationGameData.I;
        long[] Shown() => [.. formation.GetFormation().Select(cell => cell.id)];
        long[] before = Shown();

        game.ResumeWithoutConnection(meanwhile: () =>
        {
            level.Drag(PositionOf(Archer), PositionOf(0));
            Assert.NotEqual(before, Shown());
        });

        Assert.Equal(before, Shown());
        Assert.Equal(before, game.Player.Camp.DefenseCells);
    });

    /// <summary>Recalling the defence needs no room in the camp.</summary>
    [Fact]
    public void The_defence_can_be_recalled_even_if_the_camp_is_full() => Run(21, (level, game) =>
    {
        level.With([Archer, Shield, Rider], [.. Enumerable.Repeat(Archer, 100)]);
        Open(game, UIArenaBattleDataType.Defense);

        level.OpenBag();
        game.Click("Buttons/Content/Button2");
        game.Seconds(.6f);
        game.Click(game.All("UniformText/txt1").Single(label => game.Text(label) == "Confirm"));
        game.Seconds(.5f);

        Assert.Single(game.Player.Camp.DefenseCells, unit => unit > 0);
    });

    [Fact]
    public void In_the_arena_the_bag_places_and_takes_back_soldiers_but_doesnt_merge_them() => Run(21, (level, game) =>
    {
        level.With([Archer, Archer, Shield], Archer, Archer);
        Open(game, UIArenaBattleDataType.Challenge);
        level.OpenBag();

        level.Drag(game.PositionOf(Card(0)), game.PositionOf(Card(1)));
        level.Drag(game.PositionOf(Card(0)), PositionOf(Archer));
        level.Drag(PositionOf(Archer), PositionOf(Archer, skip: 1));
        Assert.Equal((2, 2), (level.Cells.Count(unit => unit == Archer), level.Cards[Archer]));

        level.Drag(PositionOf(Archer), game.PositionOf(Card(0)));
        Assert.Equal(3, level.Cards[Archer]);

        game.Click(Card(0));
        game.Click("Hero_Page_Button");
        game.Seconds(.3f);
        game.Press(Card(0));
        game.MoveTo(PositionOf(0));
        Tour.Add("arena-camp-drag");
        game.Release();
        game.Click("Root/ReturnButton");
        game.Seconds(.5f);

        Assert.Equal((2, 4), (level.Cards[Archer], level.Cells.Count(unit => unit > 0)));
        Assert.Equal($"{Dizi.GameLevelMgr.I.playerArmy.AliveSpriteCount}", game.Text("Self/SelfCount/Text"));
        level.Fight();
        game.Within(1, () => game.IsShown("HeroGroup/Hero1"));
    }, window: true);

    [Theory]
    [InlineData(0, false)]
    [InlineData(4, true)]
    public void The_result_accepts_a_click_only_after_showing_keys_and_chest(int keysWon, bool opensChest) => Run(21, (_, game) =>
    {
        ShowResult(game, keysWon);
        game.Click("Touch");
        Assert.Equal(("(5", "(-12)"), (game.Text("Rank/Text/num_sub"), game.Text("Grade/Text/num_sub")));

        game.Within(6, () => game.IsShown(GoOn));
        game.Seconds(.5f);

        Assert.Equal(opensChest, PopupManager.I.IsOnTop<UIGetRewardList>());
        Assert.All(Enumerable.Range(1, 4), slot =>
            Assert.True(WndMgr.Get<UIArenaSettlement>()!.GetComponent<Image>($"Root/Group/item{slot}")!.Grey));
    });

    [Fact]
    public void A_player_who_leaves_before_the_chest_opens_still_sees_its_contents() => Run(21, (_, game) =>
    {
        ShowResult(game, keysWon: 4);
        game.Back();

        game.Within(2, LevelScreen.IsOpen<UIGetRewardList>);
    });

    [Fact]
    public void A_player_who_leaves_before_the_server_answers_still_sees_the_chests_contents() => Run(21, (level, game) =>
    {
        level.With([Archer + 4, Shield + 4, Rider + 4]);
        game.Grant(Amount.Item(20010004, 3));
        WeakenFirstOpponent(game);
        Open(game, UIArenaBattleDataType.Challenge);
        game.Script.Delay<ArenaChallengeOverAck>(5);
        level.Fight();
        game.Within(60, () => game.IsShown("Root/Win"));

        game.Back();

        game.Within(6, LevelScreen.IsOpen<UIGetRewardList>);
    });

    [Fact]
    public void Tour_of_the_arena() => Run(21, (level, game) =>
    {
        level.With([Archer + 2, Shield + 2, Rider + 1, level.GiveHero()], Archer, Shield);
        Open(game, UIArenaBattleDataType.Challenge);
        Tour.Add("arena-challenge");
        level.OpenBag();
        Tour.Add("arena-camp");
        game.Back();
        game.Seconds(.5f);
        level.Fight();
        game.Seconds(3);
        Tour.Add("arena-fight");
        WndMgr.Hide<UIArenaBattle>();
        SceneBattleManager.IsWin = true;
        ShowResult(game, keysWon: 3, scoreChange: 30, placesUp: 7);
        game.Seconds(1.3f);
        Tour.Add("arena-result");
    }, window: true);

    static void WeakenFirstOpponent(PlayDriver game) =>
        game.Script.Change<ArenaRefreshChallengerAck>(offer => offer.list[0].pos = [.. new long[24], Shield, .. new long[24]]);

    static void Open(PlayDriver game, UIArenaBattleDataType task)
    {
        game.OpenArena();
        if (task == UIArenaBattleDataType.Defense)
            game.Click("Root/Down/Lineuo_button");
        else
            game.Challenge("left");
        game.Until(() => game.IsShown(Start));
        game.Seconds(.5f);
    }

    static void ShowResult(PlayDriver game, int keysWon, int scoreChange = -12, int placesUp = -5)
    {
        MessageMgr.Notify(typeof(ArenaChallengeOverAck), new ArenaChallengeOverAck
        {
            score = 1188, changeScore = scoreChange, changeRank = placesUp, keyNum = keysWon,
            rewards = [new() { typ = "vm", ID = Config.ConfigID.VM_Gold, val = 500 }],
        });
        WndMgr.Show<UIArenaSettlement>();
        game.Until(() => game.IsShown("Root/Information"));
        game.Seconds(.6f);
    }
}
