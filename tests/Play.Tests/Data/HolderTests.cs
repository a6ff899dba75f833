namespace Testing;

public class HolderTests
{
    [Fact]
    public void Heroes_research_and_power_are_restored_at_the_next_start() => Play.AsNewPlayer(game =>
    {
        Assert.Equal((40, 1), (PlayerAssetsMgr.I.GetVMCount(CfgConst.GoldId), LPlayer.I.GetMainCityLevel()));
        Assert.IsType<Game.GCPlayer>(LPlayer.I.getPlayer());
        game.Grant(Amount.Hero(1005002));
        game.Player.Progress.Stage = 2;
        LSkill.I.UpgradeSkill(SkillGameData.I.MTechs[TechType.Castle]);
        game.Within(1, () => Dizi.Game.Data.BuildingTechData.I.GetTechLevelUpInfo(0) != null);

        game.Restart(secondsAway: 10);
        game.UntilReady();

        game.Within(1, () => HeroGameData.I.CurHeroCount == 1);
        Assert.Equal((2, game.Feature<PowerFeature>().Total(game.Player)), (LPlayer.I.GetMainCityLevel(), LPlayer.I.TotalPower));
    });

    [Fact]
    public void An_arena_opponent_stays_on_the_field_until_the_player_leaves() => Play.AsNewPlayer(game =>
    {
        var arena = ArenaGameData.I;
        var opponents = Dizi.GameInstance.ImageSpriteRootTran.SceneObject;
        game.Within(5, () => Dizi.GameLevelMgr.I.playerArmy != null);
        arena.ChallengerBattleInfo = new(new cspb.ArenaChallenger { cityLevel = 1, pos = [0, 102001, .. new long[47]] }, 0);

        arena.InitImageArmy();
        arena.ActiveArenaActor();
        game.Seconds(1);
        Assert.True(opponents.Active && !Dizi.GameInstance.EnemySpriteRootTran.SceneObject.Active);
        Assert.NotNull(arena.imageArmy);

        arena.OnQuitArenaBattle();
        game.Seconds(1);
        Assert.False(opponents.Active);
        Assert.Null(arena.imageArmy);
    });
}
