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
    public void After_the_program_is_closed_at_any_moment_the_board_shows_the_servers_state(string moment) => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Archer + 5, Shield + 5], Rider).Open();
        if (moment == "draw") game.Click(Draw);
        if (moment == "merge") game.Drag(PositionOf(Archer + 5), PositionOf(Archer + 5, skip: 1));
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
            Cut<FormationComposeAck>(() => game.Drag(PositionOf(Archer + 5), PositionOf(Archer + 5, skip: 1)));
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
    public void A_soldier_swapped_with_one_still_flying_in_stays_visible() => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Shield + 5]).Open();
        game.Click(Draw);
        level.DismissDrawnCard();
        int landing = Array.FindIndex(FormationGameData.I.GetFormation(), cell => cell is { id: > 0, IsHidden: true });

        game.Drag(PositionOf(Archer + 5), Field.PositionOf(landing));
        game.Seconds(3);

        Assert.Equal(Archer + 5, level.Cells[landing]);
        Assert.Equal(level.Cells, ShownCells);
    });

    [Theory]
    [InlineData(Archer + 5)]
    [InlineData(Shield + 5)]
    public void A_reward_received_during_a_move_doesnt_undo_it(int target) => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Archer + 5, Shield + 5]).Open();
        game.Script.Before<FormationComposeReq>(() => game.Grant([new Amount(Amount.SoldierCard, Rider, 1)]));

        level.Drag(PositionOf(Archer + 5), PositionOf(target, skip: target == Archer + 5 ? 1 : 0));
        game.Seconds(3);

        Assert.Contains(Rider, level.Cells);
        Assert.Equal(level.Cells, ShownCells);
    });

    [Fact]
    public void A_list_sent_before_two_moves_undoes_neither() => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Shield + 5]).Open();
        var old = (BattleFormationNtf)new BattleFormationNtf { info = game.Player.Board().ToFormation() }.Snapshot();
        var (first, second) = (CellOf(0), CellOf(0, skip: 1));
        game.Script.Delay<FormationComposeAck>(seconds: 1, times: 2);

        level.Drag(PositionOf(Archer + 5), Field.PositionOf(first));
        game.Frames(5);
        game.Player.Send(old);
        game.Frames(5);
        level.Drag(PositionOf(Shield + 5), Field.PositionOf(second));
        game.Seconds(3);

        Assert.Equal((Archer + 5, Shield + 5), (level.Cells[first], level.Cells[second]));
        Assert.Equal(level.Cells, ShownCells);
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Escape_before_a_window_has_opened_hides_no_soldier(bool isSale) => Run(4, (level, game) =>
    {
        level.With([Archer + 5, Shield + 5]).Open();
        if (isSale)
        {
            level.OpenBag();
            game.Press(PositionOf(Shield + 5));
            game.MoveTo(game.PositionOf(Recycle));
            Host.Touch(0, game.PositionOf(Recycle), TouchPhase.Ended);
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
            level.DismissDrawnCard();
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
