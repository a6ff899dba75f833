using Dizi.UI;
using ProtoBuf;
using static Testing.LevelScreen;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using FormationGameData = Dizi.Game.Data.FormationGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Testing;

public sealed class MishapTests
{
    [Theory]
    [InlineData("draw")]
    [InlineData("merge")]
    [InlineData("fight")]
    [InlineData("result")]
    public void After_an_end_in_the_middle_the_board_shows_what_the_server_keeps(string moment) => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Archer + 5, Shield + 5], Rider).Open();
        if (moment == "draw") game.Click(Draw);
        if (moment == "merge") game.Drag(PlaceOf(Archer + 5), PlaceOf(Archer + 5, skip: 1));
        if (moment is "fight" or "result") level.Fight();
        if (moment == "result") game.Within(60, () => Battle.IsFightDone);
        game.Frames(2);
        long gold = game.Player.Assets.Gold;
        long[] cells = level.Cells.ToArray();
        var cards = level.Cards.ToDictionary();

        game.Restart();
        game.UntilHud();
        level.Open();

        Assert.Equal((gold, moment == "result" ? 5 : 4), (CurrencyGameData.I.ResGold, LevelGameData.I.CurrGameLevel));
        Assert.Equal(cells, ShownCells);
        Assert.Equal(cards, FormationGameData.I.FormationBag);
    });

    [Theory]
    [InlineData("draw", false)]
    [InlineData("draw", true)]
    [InlineData("merge", false)]
    [InlineData("merge", true)]
    [InlineData("result", false)]
    [InlineData("result", true)]
    public void A_connection_cut_around_an_answer_loses_nothing_and_pays_once(string moment, bool answered) => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Archer + 5, Shield + 5], Rider).Open();
        long before = game.Player.Assets.Gold;
        if (moment == "draw") Cut<RandomSoliderAck>(() => game.Click(Draw));
        if (moment == "merge")
            Cut<FormationComposeAck>(() => game.Drag(PlaceOf(Archer + 5), PlaceOf(Archer + 5, skip: 1)));
        if (moment == "result") Cut<AdventureStageFinishAck>(level.Fight);
        game.Box(within: 60);
        long gold = game.Player.Assets.Gold;
        long[] cells = level.Cells.ToArray();

        game.Click("ButtonGroup/BtnBlueM1");
        game.Restart();
        game.UntilHud();
        level.Open();

        Assert.Equal(moment switch
        {
            "draw" => (-1, 4),
            "merge" => (0, 2),
            _ => (1, 4),
        }, (Math.Sign(gold - before), cells.Count(unit => unit > 0)));
        Assert.Equal((gold, gold), (game.Player.Assets.Gold, CurrencyGameData.I.ResGold));
        Assert.Equal(cells, FormationGameData.I.GetFormation().Select(cell => cell.id));

        void Cut<T>(Action act) where T : ProtoBuf.IMessage
        {
            if (answered)
                game.Script.CutAfter<T>();
            else
                game.Script.CutBefore<T>();
            act();
        }
    });

    [Fact]
    public void Whoever_changes_places_with_a_soldier_still_flying_in_stays_in_sight() => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Shield + 5]).Open();
        game.Click(Draw);
        level.PutCardAway();
        int landing = Array.FindIndex(FormationGameData.I.GetFormation(), cell => cell is { id: > 0, IsHidden: true });

        game.Drag(PlaceOf(Archer + 5), Field.PlaceOf(landing));
        game.Seconds(3);

        Assert.Equal(Archer + 5, level.Cells[landing]);
        Assert.Equal(level.Cells, ShownCells);
    });

    [Theory]
    [InlineData(Archer + 5)]
    [InlineData(Shield + 5)]
    public void A_reward_that_comes_while_the_server_hears_of_a_move_leaves_that_as_it_is(int target) => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Archer + 5, Shield + 5]).Open();
        game.Script.Before<FormationComposeReq>(() => game.Grant([new Amount(Amount.SoldierCard, Rider, 1)]));

        level.Drag(PlaceOf(Archer + 5), PlaceOf(target, skip: target == Archer + 5 ? 1 : 0));
        game.Seconds(3);

        Assert.Contains(Rider, level.Cells);
        Assert.Equal(level.Cells, ShownCells);
    });

    [Fact]
    public void A_list_that_was_sent_before_two_moves_takes_neither_back() => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Shield + 5]).Open();
        var old = (BattleFormationNtf)new BattleFormationNtf { info = game.Player.Board().ToFormation() }.Snapshot();
        var (first, second) = (CellOf(0), CellOf(0, skip: 1));
        game.Script.Delay<FormationComposeAck>(seconds: 1, times: 2);

        level.Drag(PlaceOf(Archer + 5), Field.PlaceOf(first));
        game.Frames(5);
        game.Player.Send(old);
        game.Frames(5);
        level.Drag(PlaceOf(Shield + 5), Field.PlaceOf(second));
        game.Seconds(3);

        Assert.Equal((Archer + 5, Shield + 5), (level.Cells[first], level.Cells[second]));
        Assert.Equal(level.Cells, ShownCells);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Escape_before_a_window_has_opened_leaves_nobody_out_of_sight(bool isSale) => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Shield + 5]).Open();
        if (isSale)
        {
            level.OpenBag();
            game.Press(PlaceOf(Shield + 5));
            game.MoveTo(game.PlaceOf(Recycle));
            Host.Touch(0, game.PlaceOf(Recycle), TouchPhase.Ended);
            game.Frames();
        }
        else
        {
            game.Click(Draw);
        }

        game.Back();
        game.Seconds(.5f);
        if (isSale)
            game.Click("Root/button/left");
        else
            level.PutCardAway();
        game.Seconds(2);

        Assert.Equal(isSale ? 2 : 3, level.Cells.Count(unit => unit > 0));
        Assert.Equal(level.Cells, ShownCells);
    });

    [Fact]
    public void After_a_new_login_out_of_a_paused_fight_the_stage_can_be_won() => Run(4, (level, game) =>
    {
        level.With([Archer + 7, Shield + 7]).Open().Fight();
        game.Back();

        Script.Logo.Main.ReStart();
        game.Seconds(1);
        game.UntilHud();
        level.Open().Fight();

        game.Within(60, () => game.Player.Progress.Stage == 5);
    });
}
