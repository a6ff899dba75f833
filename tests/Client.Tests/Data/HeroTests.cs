using LocalServer;
using static Client.Tests.TestClient;
using static Testing.GrowthTables;

namespace Client.Tests;

public class HeroTests
{
    static void Own(params int[] rows) =>
        Hear(new GetHeroListAck
        {
            heroes = [.. rows.Select((row, index) => new cspb.HeroData { heroId = index + 1, cfgId = row, level = 1 })],
        });

    static Lineup LineUp(long id, LineupState state, params long[] heroes) =>
        new()
        {
            id = id,
            state = (int)state,
            heroes = [.. heroes.Select(hero => new LineupHero { heroID = hero, combatPower = hero * 10 })],
        };

    [Fact]
    public void A_hero_level_up_applies_without_a_window_and_is_announced_only_once() => Run(game =>
    {
        game.Grant(Amount.Hero(Recruit), Amount.HeroExp(20));
        var hero = Owned.GetHeroByCfgId(Recruit);
        long oldPower = hero.Power;
        var oldAttributes = hero.HeroAttribute;
        List<(long Hero, long OldPower)> rises = [];
        EventMgr.RegisterEvent(TEventType.HeroPowerUp, (long id, long before) => rises.Add((id, before)), this);
        game.Ask(new HeroLvlUpReq { heroID = hero.HeroId, preview = true });
        Assert.Equal(1, hero.Level);

        var answer = game.Ask(new HeroLvlUpReq { heroID = hero.HeroId }).OfType<HeroLvlUpAck>().Single();
        Assert.Equal((2, 1), (hero.Level, hero.Before!.Level));
        Assert.Equal((1, 2), (oldAttributes!.HeroLevel, hero.HeroAttribute!.HeroLevel));

        Owned.UpdateHero(answer.hero, sendPowerEvent: true);
        Assert.Equal([(hero.HeroId, oldPower)], rises);
    });

    [Fact]
    public void Unknown_ids_are_logged_once_and_the_rest_is_applied() => Run(_ =>
    {
        Own(Recruit, Recruit);
        for (int repeat = 0; repeat < 2; repeat++)
        {
            Hear(new HeroLockAck { @lock = true, IDs = [404, 1] });
            Hear(new HeroInfoNtf { heroes = [new() { heroId = 7, cfgId = 405, power = 9 }, new() { heroId = 2, cfgId = Veteran }] });
            Hear(new AssetNtf { assets = [new() { typ = "item", ID = 406, val = 1 }, new() { typ = "item", ID = Sword, val = 3 }] });
            Hear(new PropNtf { propMap = { [407] = 5, [DamageDealt] = 300 } });
            Hear(new TechInfoNtf
            {
                cityTechs = [new() { type = 408, level = 2 }, new() { type = 1, level = 4 }],
                levelup = [new() { techTp = 408 }],
            });
            Hear(new HeroAltarClearCDAck { Pos = 409 });
        }

        Assert.Equal(["404", "405", "406", "407", "408", "409"],
            Stage.Logged.Where(line => line.Text.Contains("unknown")).Select(line => line.Text[^3..]));
        Assert.True(Owned.GetHeroById(1)!.Locked);
        Assert.Equal(Veteran, Owned.GetHeroById(2)!.ModelId);
        Assert.Equal((300, 4), (PlayerPropGameData.Bonus(DamageDealt), LPlayer.I.GetMainCityLevel()));
        Assert.Equal([Sword], Bag.GetItemListByClass("item_equip").Select(item => item.ConfigID));
        Assert.Equal(9, Owned.GetHeroById(7)!.Power);
        Assert.Equal(0, Owned.GetHeroById(7)!.StarLv);
        Assert.False(Owned.GetHeroById(7)!.IsCanLevelUp());
        Assert.Equal(3, Owned.GetAwakeRoleArr().Count);
    });

    [Theory]
    [InlineData(10, false)]
    [InlineData(11, true)]
    public void A_hero_can_level_up_once_the_castle_allows_it(int castle, bool canRise) => Run(game =>
    {
        const int level = 40;
        Hear(new GetHeroListAck { heroes = [new() { heroId = 1, cfgId = Veteran, level = level }] });
        game.Grant([.. CH<CR8HeroLv>.I(level)!.UpGradeCost]);

        Hear(new TechInfoNtf { cityTechs = [new() { type = 1, level = castle }] });

        Assert.Equal(canRise, Owned.GetHeroById(1)!.IsCanLevelUp());
    });

    [Fact]
    public void Many_equal_heroes_sort_without_errors() => Run(_ =>
    {
        Own([.. Enumerable.Repeat(Recruit, 200), 0]);
        var heroes = Owned.GetAllHeroDataList(HeroSortType.POWER);
        heroes[0].IsBattle = HeroStatusOutCity;

        heroes.Sort(heroes[0]);

        Assert.Equal((200, 1), (heroes.Count, heroes[^1].HeroId));
        Assert.Equal(0, heroes[0].Compare(heroes[1], heroes[2]));
        Assert.Equal(100, Owned.MakeOneKeyStarUpList(out bool _).Count);
    });

    [Fact]
    public void A_change_of_equipment_announces_only_the_changed_parts() => Run(game =>
    {
        game.Grant(Amount.Hero(Recruit), Amount.Item(Armor), Amount.Item(Sword));
        var hero = Owned.GetHeroByCfgId(Recruit);
        var changes = Record<List<int>>(TEventType.HeroEquipsRefresh);

        game.Ask(new HeroEquipWearReq { ID = hero.HeroId, equipCfgID = Armor });
        game.Ask(new HeroEquipWearReq { ID = hero.HeroId, equipCfgID = Armor });

        Assert.Equal([-1, 1, -1], changes.Single());
        Assert.True(hero.IsHaveBetterEquipByPart(1));
        Assert.False(hero.IsHaveBetterEquipByPart(2));
    });

    [Fact]
    public void Heroes_share_the_state_of_their_line_up_and_busy_ones_are_no_material() => Run(_ =>
    {
        Own(Recruit, Recruit, Recruit, Symbiont, Recruit);
        Owned.GetHeroById(4)!.SymbiontMajor = 3;
        var lineups = LineUpGameData.I;

        Hear(new LineupsNtf
        {
            locked = 0b101,
            lineups = [LineUp(0, LineupStateDefender, 1), LineUp(8, LineupStateRally, 2, 4)],
        });

        Assert.Equal([1, 4, 0, 4, 0], Owned.GetHaveHeroList().Select(hero => (int)hero.IsBattle));
        Assert.Equal(new Dictionary<long, int> { [2] = 1, [4] = 1, [3] = 2 }, Owned.GetCanNotUpStarCostHeroDict());
        Assert.Equal([5], Owned.GetAwakeRoleArr().Single(record => record.mainHid == 1).cost1);
        Assert.Equal([0, 2], lineups.lockedList);
        Assert.Equal((30, 1, 0), (lineups.GetTotalPower(), lineups.GetListIndexById(8), lineups.GetIndexById(8)));
        Assert.Null(lineups.GetLineUpDataById(0));

        Hear(new LineupsNtf());
        Assert.All(Owned.GetHaveHeroList(), hero => Assert.Equal(HeroStatusIdle, hero.IsBattle));
    });

    [Theory]
    [InlineData(3600, 500_001, 999_999)]
    [InlineData(-1, 1_000_000, 1_000_000)] // should have recovered already
    public void A_wounded_line_up_regains_power_until_it_has_recovered(int secondsLeft, long least, long most) => Run(_ =>
    {
        var wounded = LineUp(8, LineupStateDefender, 1);
        wounded.combatPower = 500_000;
        wounded.combatPowerMax = 1_000_000;
        wounded.recoverTime = GameTime.Time + secondsLeft * 1000L;
        Hear(new LineupsNtf { lineups = [wounded] });

        for (int second = 0; second < 3; second++) FrameUpdateMgr.RenderingUpdate(1.01f);

        Assert.InRange(LineUpGameData.I.GetLineUpDataById(8)!.combatPower, least, most);
    });

    [Theory]
    [InlineData(new[] { Recruit, Recruit, Recruit }, "1<2")] // no hero is used twice
    [InlineData(new[] { Recruit, Stranger }, "")] // the family must match
    [InlineData(new[] { Veteran, Veteran, Stranger }, "1<3,2")] // two costs, in order
    [InlineData(new[] { Veteran, Veteran }, "")]
    [InlineData(new[] { Champion, Recruit, Veteran }, "")] // at the top of its family
    [InlineData(new[] { Legend, Stranger }, "")] // too many stars for the automatic plan
    public void The_one_key_star_up_plan_uses_each_hero_once_and_only_matching_ones(int[] rows, string expected) => Run(_ =>
    {
        Own(rows);

        var plan = Owned.MakeOneKeyStarUpList(out bool _);

        Assert.Equal(expected, string.Join(' ', plan.Select(step => $"{step.mainHeroId}<{string.Join(',', step.costHeroList)}")));
        Assert.Equal(expected != "" || rows[0] == Legend, Owned.CheckHasHeroCanUpStar());
    });

    /// <summary>
    /// The sixth star of a hero who starts with five costs a five-star hero with the same soldiers, and one identical hero.
    /// </summary>
    [Fact]
    public void A_hero_fit_for_either_cost_is_kept_for_the_one_no_other_hero_can_pay() => Run(_ =>
    {
        const int pilot = 1005011, fowler = 1009002;
        Own(pilot, pilot, fowler);
        Owned.GetHeroById(3)!.Level = 30; // heroes of a lower level are offered first

        Assert.True(Owned.CheckHasHeroCanUpStar());
    });

    [Fact]
    public void An_altar_notice_without_slots_keeps_them_but_a_new_answer_clears_them() => Run(_ =>
    {
        Hear(new HeroAltarInfoAck { data = new() { List = [new() { HeroID = 9 }], StageHeros = [1, 2, 3, 4, 5, 6, 7] } });
        Assert.Equal([1, 2, 3, 4, 5], Owned.GetLvTop5HeroIdList());

        Hear(new HeroAltarInfoNtf { data = new() { StageHeros = [1, 2] } });
        Assert.Equal([1, 2, 0, 0, 0], Owned.GetLvTop5HeroIdList());
        Assert.True(Owned.AlterData.Holds(9));

        Hear(new HeroAltarInfoAck { data = new() });
        Assert.Empty(Owned.AlterData.slotList);
    });

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0, 1, 50)] // a step is worth half of the first star
    [InlineData(1, 1, 150)]
    [InlineData(2, 9, 300)] // the last star has no steps
    public void Steps_towards_a_star_add_their_share_of_its_power(int star, int step, long fromStars) => Run(_ =>
    {
        TableSet.Current.With(
            new CR8Hero { Id = 1, HeroType = 1, HeroAttributeId = 1, StarPower = [10, 30], StarStageCost = ["a,b", "a,b,c,d"] },
            new CR8HeroAttribute { Id = 1, HeroAttribute = 1, HeroLevel = 50, HeroAtk = 10, HeroHP = 10, Power = 1000 });

        HeroUtils.GetHeroPowerFrom(Owned.GenVirtualHeroData(1, 50), 50, star, step, out var power);

        Assert.Equal((1000, fromStars, 1000 + fromStars), (power.heroBase, power.heroStar, power.total));
    });

    [Fact]
    public void Experience_buys_levels_until_it_runs_out_or_a_level_is_free() => Run(_ =>
    {
        var hero = new HeroData(1, Recruit, 0, level: 2, exp: 5, 0, HeroStatusIdle);

        Assert.Equal([2, 3, 300], new long[] { 48, 49, long.MaxValue }.Select(exp => HeroUtils.GetHeroLevel(hero, exp)));
        Assert.Equal((30 + 13, 60 + 13), (HeroUtils.GetHeroExp(hero, Stranger), HeroUtils.GetHeroExp(hero, Recruit)));
    });

    [Fact]
    public void A_partner_of_a_lined_up_hero_doesnt_count_as_available() => Run(_ =>
    {
        TableSet.Current.With(
            new CR8Config { Id = 535, Array = [0, 0] }, new CR8Hero { Id = 1, ArmyId = 1 }, new CR8Hero { Id = 2, ArmyId = 2 });
        Own(1, 2);
        Assert.True(Owned.CanAddHero([0, 1]));

        Hear(new HeroInfoNtf { heroes = [new() { heroId = 1, cfgId = 1, SymbiontMinor = 2 }] });

        Assert.False(Owned.CanAddHero([0, 1]));
    });

    [Theory]
    [InlineData(100, false)]
    [InlineData(200, true)]
    public void A_much_stronger_hero_counts_as_waiting_for_the_slot_of_the_weakest(long power, bool waits) => Run(_ =>
    {
        TableSet.Current.With(
            new CR8Hero { Id = 1, ArmyId = 1 }, new CR8Hero { Id = 2, ArmyId = 2 }, new CR8Hero { Id = 3, ArmyId = 3 });
        Own(1, 2, 3);
        Hear(new HeroInfoNtf { heroes = [Hero(1, 300), Hero(2, 90), Hero(3, power)] });

        Assert.Equal(waits, Owned.HasStrongerReserve([0, 1, 2]));

        static cspb.HeroData Hero(int id, long power) => new() { heroId = id, cfgId = id, power = power };
    });

    [Fact]
    public void Only_known_item_sources_get_a_row() => Run(_ =>
    {
        List<ComplementPopData> rows = [];

        foreach (string way in new[] { "1", "17", "x", "2", "16" })
            Owned.GetComplementPopDataByTypeId(way, ref rows);

        Assert.Equal([164014, 164035], rows.Select(row => (int)row.popItemEnum));
    });
}
