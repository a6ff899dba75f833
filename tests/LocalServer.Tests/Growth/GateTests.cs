namespace LocalServer.Tests;

public class GateTests
{
    const int Food = Game.Config.GameConfig.PROP_PROTECT_FARM;

    [Theory]
    [InlineData(1, 0, 1, ErrCodeConditionFailed)] // a locked gate
    [InlineData(0, 5, 1, ErrCodeWrongParam)] // a gate has five slots
    [InlineData(4, 0, 1, ErrCodeWrongParam)]
    [InlineData(0, 1, 99, ErrCodeHeroNotExist)]
    [InlineData(0, 1, 0, ErrCodeHeroOnWallDoor)]
    public void A_refused_appointment_changes_nothing(int gate, int place, int hero, ErrCode expected)
    {
        var player = WithHeroes(stage: 30);
        player.Appoint(place: 0, hero: 0);
        string before = player.SavedState();

        long heroId = player.Player.Heroes.All.ElementAtOrDefault(hero)?.heroId ?? 1;
        var answer = player.Ask(new WallAppointHeroReq { door = (uint)gate, slot = (uint)place, heroId = heroId });

        Assert.Equal(expected, answer.err);
        Assert.Equal(before, player.SavedState());
    }

    [Fact]
    public void Five_heroes_at_a_gate_protect_more_food_until_one_of_them_is_used_up()
    {
        var player = WithHeroes(stage: 30);
        double before = Safe();
        for (int place = 0; place < 4; place++) player.Appoint(place, hero: place);
        Assert.Equal(before, Safe());

        player.Appoint(place: 4, hero: 4);
        Assert.Equal(before + 1000, Safe());

        player.Player.Raise(new HeroLost(player.Player.Heroes.All.First().heroId));
        Assert.Equal((before, 0), (Safe(), player.Player.Gates.Heroes[0][0]));

        double Safe() => player.Feature<PropertyFeature>().Of(player.Player)(Food);
    }

    [Fact]
    public void Appointing_heroes_speeds_up_the_repair_of_the_walls_without_further_damage()
    {
        const int south = 1;
        var player = WithHeroes(stage: 40);
        player.Feature<CityFeature>().Change(player.Player.Id, state => state.Damaged(player.Player.NowMilliseconds));
        long before = player.Player.City.State.WholeAt;

        for (int place = 0; place < 3; place++) player.Appoint(place, hero: place, south);

        var told = player.Got<CityDefenseNtf>();
        Assert.Equal((4, player.Player.City.State.WholeAt), (told.curValue, told.recoverTime));
        Assert.True(told.recoverTime < before);
    }

    [Fact]
    public void A_bond_requires_all_its_heroes_and_includes_those_owned_before()
    {
        var player = WithHeroes(stage: 11);
        const int harbour = 3;
        Assert.Equal(ErrCodeBondageHeroNum, player.Ask(new WallBondageActiveReq { bondageId = harbour }).err);

        player.Grant(Amount.Hero(1005005), Amount.Hero(1005011));
        Assert.Contains(harbour,
            player.LogIn().Got<WallBondageDataNtf>().infoList.FindAll(bond => bond.heroCfgIDs.Count == 2).Select(bond => bond.bondageId));

        Assert.Equal(ErrCodeSuccess, player.Ask(new WallBondageActiveReq { bondageId = harbour }).err);
        Assert.Equal(500, player.Feature<PropertyFeature>().Of(player.Player)(Game.Config.GameConfig.TechBuffTroopSpeedUpId));
        Assert.Equal(ErrCodeBondageHeroNum, player.Ask(new WallBondageActiveReq { bondageId = harbour }).err);
    }

    static TestPlayer WithHeroes(int stage)
    {
        var player = TestPlayer.New().Reach(stage);
        player.Grant([.. new[] { 1005001, 1005002, 1005003, 1005004, 1005007 }.Select(hero => Amount.Hero(hero))]);
        return player;
    }
}

static class GateRequests
{
    extension(TestPlayer player)
    {
        public void Appoint(int place, int hero, int gate = 0) => Assert.Equal(ErrCodeSuccess, player.Ask(
            new WallAppointHeroReq { door = (uint)gate, slot = (uint)place, heroId = player.Player.Heroes.All.ElementAt(hero).heroId })
            .err);
    }
}
