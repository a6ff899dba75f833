using Dizi;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using Dizi.Game.State;
using static Testing.Field;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Testing;

public sealed class BattleTests
{
    [Fact]
    public void A_fight_ends_once_with_its_report_and_its_winners_cheering() => Play.AsNewPlayer(game =>
    {
        int ends = 0;
        EventMgr.RegisterEvent(TEventType.LevelBattleOver, () => ends++, this);
        var field = new Field(game).Open();
        Battle.FightEnd(SpriteCampEnum.CAMP_ENEMY);
        Assert.Equal(0, ends);

        field.StartFight();
        field.FinishFight();
        Battle.FightEnd(SpriteCampEnum.CAMP_ENEMY);

        var result = Battle.SettlementData!;
        Assert.Equal(1, ends);
        Assert.True(result.isWin);
        Assert.Equal(1, result.curLv);
        Assert.Equal(3 * 26, result.killedGold);
        Assert.Equal((2, 2), (game.Player.Progress.Stage, LevelGameData.I.CurrGameLevel));
        Assert.All(Standing(SpriteCampEnum.CAMP_SELF), unit => Assert.Equal(StateConfig.STATE_WIN, unit.StateComp.StateId));
    });

    [Fact]
    public void A_lost_fight_leaves_the_player_at_the_stage() => Play.AsNewPlayer(game =>
    {
        var field = new Field(game).Open(stage: 20);
        field.StartFight();
        field.FinishFight();

        Assert.False(Battle.SettlementData!.isWin);
        Assert.Equal((20, 20), (game.Player.Progress.Stage, LevelGameData.I.CurrGameLevel));
    });

    [Fact]
    public void Research_bonuses_and_a_stages_handicap_apply_to_stages_but_not_in_the_arena() => Play.AsNewPlayer(game =>
    {
        new Field(game).Open(stage: 10);
        PlayerGameData.I.PropData.UpdatePropInfo(new Dictionary<int, double> { [SceneBattleManager.PVEDMGADD] = 1500 });

        Battle.Begin(BattleType.LEVEL);
        Assert.Equal(.95f, Battle.DamageFactorOf(SpriteCampEnum.CAMP_SELF), tolerance: .001f);
        Assert.Equal(.8f, Battle.DamageFactorOf(SpriteCampEnum.CAMP_ENEMY), tolerance: .001f);

        Battle.Begin(BattleType.ARENA);
        Assert.Equal((1, 1), (Battle.DamageFactorOf(SpriteCampEnum.CAMP_SELF), Battle.DamageFactorOf(SpriteCampEnum.CAMP_ENEMY)));
    });

    [Fact]
    public void The_gravedigger_summons_a_soldier_who_disappears_again() => Play.AtStage(40, game =>
    {
        var field = new Field(game).Open(stage: 40);
        field.StartFight();

        TActor? called = null;
        game.Within(60, () => (called = Standing(SpriteCampEnum.CAMP_ENEMY).OfType<TSummon>().FirstOrDefault()) != null);
        game.Within(15, () => !called!.IsStanding);
    });

    [Fact]
    public void Tour_of_a_crowded_fight() => Play.AtStage(40, game =>
    {
        var field = new Field(game).Open(stage: 40);
        long[] kinds = [101012, 101011, 107012, 102012, 105012, 111011, 106011];
        var cells = ClientCamp.GetFormation().Where(cell => cell.isUnLock).Select(cell => (cell.posId, kinds[cell.posId / 7])).ToArray();
        foreach (var (i, hero) in game.Player.Heroes.All.TakeLast(3).Index())
            cells[9 + i].Item2 = hero.heroId;
        field.Place(cells);
        GameInstance.UICamera!.SceneObject.Parent!.Active = true;
        DeepUI.PopupManager.I.DisposeAllPopup();
        UI.WndMgr.HideAll();
        UI.UIMainPopup.I!.sceneObject.Active = false;

        field.StartFight();
        foreach (string moment in new[] { "charge", "clash", "thick", "turn" })
        {
            game.Seconds(3.3f);
            Tour.Add($"fight-{moment}");
        }
    }, window: true);

    static IEnumerable<TActor> Standing(SpriteCampEnum camp) => SpriteManager.I[camp].Active.Where(unit => unit.IsStanding);
}
