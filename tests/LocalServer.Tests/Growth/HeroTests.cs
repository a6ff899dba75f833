using static Testing.GrowthTables;

namespace LocalServer.Tests;

public class HeroTests
{
    [Fact]
    public void A_level_is_paid_once_and_a_preview_is_free()
    {
        var player = TestPlayer.Owning(Amount.Hero(Recruit), Amount.HeroExp(68), Amount.Diamonds(20));
        var request = new HeroLvlUpReq { heroID = player.Hero(0).heroId, upLv = 2, preview = true };
        string before = player.SavedState();

        var preview = player.Ask(request).hero;
        Assert.Equal(before, player.SavedState());

        request.preview = false;
        Assert.Equal(preview.ToBytes(), player.Ask(request).hero.ToBytes());
        player.AssertRefused(request, ErrCodeWrongParam);
        player.AssertRefused(new HeroLvlUpReq { heroID = request.heroID }, ErrCodeAssetCount);
        player.AssertRefused(new HeroLvlUpReq { heroID = 5 }, ErrCodeHeroNotExist);

        Assert.Equal(1, player.Restart().Ask(new HeroRevertReq { heroID = request.heroID }).hero.level);
        Assert.Equal([0, 68], player.Got<AssetNtf>().assets.Select(asset => asset.val));
    }

    [Fact]
    public void A_rebirth_requires_the_castle_level_but_can_be_previewed_before()
    {
        const int first = 40, stones = 20010001;
        var player = TestPlayer.New();
        player.Grant([Amount.Hero(1005007), Amount.HeroExp(10_000), Amount.Item(stones, 10)]);
        var hero = player.Hero(0);
        hero.level = first;

        Assert.Equal(first + 1, player.Ask(new HeroLvlUpReq { heroID = hero.heroId, preview = true }).hero.level);
        player.AssertRefused(new HeroLvlUpReq { heroID = hero.heroId }, ErrCodeConditionFailed);

        player.Player.Techs.Levels[Cfg.TechType.Castle] = player.Player.Tables.Get<Cfg.G.CR8HeroLv>(first).CastleLvLimit;
        Assert.Equal(first + 1, player.Ask(new HeroLvlUpReq { heroID = hero.heroId }).hero.level);
    }

    [Fact]
    public void A_new_star_consumes_its_material_and_returns_the_materials_equipment()
    {
        var player = TestPlayer.Owning(Amount.Hero(Recruit, 2), Amount.Item(Sword)).Reach(9);
        var hero = player.Hero(0).Copy();
        long material = player.Hero(1).heroId;
        player.Send(new HeroEquipWearReq { ID = material, equipCfgID = Sword });
        player.Send(new LineupEditReq { list = [new() { heroIDs = [material] }] });

        var answer = player.Ask(new HeroStepsUpgradeReq { heroID = hero.heroId, consumeID = [material, 0, 0] });

        Assert.Equal((Veteran, hero.attack * 3 / 2), (answer.hero.cfgId, answer.hero.attack));
        Assert.Equal([material], answer.consumeHeroes);
        Assert.Equal(Amount.Item(Sword), (Amount)answer.revert.Single());
        Assert.Empty(player.Got<LineupsNtf>().lineups[0].heroes);
        Assert.Single(player.Player.Heroes.All);
    }

    [Theory]
    [InlineData(0, new[] { 0 }, ErrCodeHeroUpStarCostError)] // itself
    [InlineData(0, new[] { 1 }, ErrCodeHeroUpStarCostError)] // locked
    [InlineData(0, new[] { 3 }, ErrCodeHeroCostNotMatch)] // of another family
    [InlineData(0, new int[0], ErrCodeHeroNotEnoughCost)]
    [InlineData(3, new[] { 0 }, ErrCodeHeroStarMax)]
    [InlineData(0, new[] { 4 }, ErrCodeHeroSymboint)]
    [InlineData(0, new[] { 2 }, ErrCodeHeroStatusNotIdle)] // is defending the city
    public void A_refused_star_changes_nothing(int hero, int[] materials, ErrCode expected)
    {
        var player = TestPlayer.Owning(Amount.Hero(Recruit, 3), Amount.Hero(Stranger), Amount.Hero(Symbiont));
        player.Send(new HeroLockReq { @lock = false, IDs = [.. player.Player.Heroes.All.Select(each => each.heroId)] });
        player.Player.Raise(new CityBesieged([player.Hero(2).heroId], player.Player.NowMilliseconds + 1000));
        player.Send(new HeroLockReq { @lock = true, IDs = [player.Hero(1).heroId] });

        player.AssertRefused(
            new HeroStepsUpgradeReq
            {
                heroID = player.Hero(hero).heroId,
                consumeID = [.. materials.Select(index => player.Hero(index).heroId)],
            },
            expected);
    }

    [Fact]
    public void One_hero_cant_pay_for_two_stars()
    {
        var player = TestPlayer.Owning(Amount.Hero(Recruit, 3));
        QuickUpgradeItem Step(int hero) => new() { ID = player.Hero(hero).heroId, consumeID = [player.Hero(2).heroId] };

        player.AssertRefused(new HeroStepsQuickUpgradeReq { list = [Step(0), Step(1)] }, ErrCodeHeroUpStarCostError);
    }

    [Fact]
    public void Equipment_is_either_worn_or_in_the_bag()
    {
        var player = TestPlayer.Owning(Amount.Hero(Recruit), Amount.Item(Sword), Amount.Item(GreatSword), Amount.Item(Armor));
        var bare = player.Hero(0).Copy();
        long[] Bag() => [.. new[] { Sword, GreatSword, Armor }.Select(id => player.Player.Assets["item", id])];
        player.Send(new HeroEquipWearReq { ID = bare.heroId, equipCfgID = Sword });
        player.AssertRefused(new HeroEquipWearReq { ID = bare.heroId, equipCfgID = Sword }, ErrCodeAssetCountItem);
        player.AssertRefused(new HeroEquipUnWearReq { ID = bare.heroId, equipCfgID = Armor }, ErrCodeUnInstallItem);

        var dressed = player.Ask(new HeroEquipWearQuicklyReq { ID = bare.heroId, isWear = true }).hero;
        Assert.Equal([GreatSword, Armor, 0], dressed.equips);
        Assert.Equal((bare.attack + 15, bare.hp + 100), (dressed.attack, dressed.hp));
        Assert.True(dressed.power > bare.power);
        Assert.Equal([1, 0, 0], Bag());

        player.Send(new HeroEquipWearQuicklyReq { ID = bare.heroId });
        Assert.Equal([1, 1, 1], Bag());
    }

    [Fact]
    public void A_symbiont_shares_its_partners_level_only_while_bound()
    {
        var player = TestPlayer.Owning(Amount.Hero(Recruit), Amount.Hero(Symbiont), Amount.HeroExp(20), Amount.Diamonds(100));
        var (major, minor) = (player.Hero(0).heroId, player.Hero(1).heroId);
        player.AssertRefused(new HeroSymbiontReq { ID = major, majorID = minor }, ErrCodeHeroSymboint);
        player.Send(new HeroSymbiontReq { ID = minor, majorID = major });
        player.AssertRefused(new HeroLvlUpReq { heroID = minor }, ErrCodeHeroSymboint);

        Assert.Equal(2, player.Ask(new HeroLvlUpReq { heroID = major }).symbiontHero.level);
        Assert.Equal(1, player.Ask(new HeroUnSymbiontReq { ID = minor }).hero.level);
        Assert.Equal((0, 0), (player.Hero(0).SymbiontMinor, player.Player.Assets.Diamonds));
    }

    /// <summary>Parameters: the quality of each worn piece, and what suits add to attack and health, in ten-thousandths.</summary>
    [Theory]
    [InlineData(3, 3, 1, 360, 200)] // a better piece also counts towards lower suits
    [InlineData(3, 2, 2, 280, 280)]
    [InlineData(2, 0, 2, 280, 0)]
    [InlineData(0, 4, 0, 0, 0)]
    public void Suits_and_special_heroes_add_percentage_bonuses(int weapon, int armour, int boots, int attack, int health)
    {
        var player = TestPlayer.Owning(Amount.Hero(1005007));
        var bare = player.Hero(0).Copy();
        int[] equips = [.. new[] { weapon, armour, boots }.Select((quality, index) => quality == 0 ? 0 : (2001 + index) * 1000 + quality)];
        var worn = equips.Select(player.Player.Tables.Find<CR8HeroEquip>).OfType<CR8HeroEquip>().ToList();
        int Own(int attribute, Func<CR8HeroEquip, List<int>> cell) =>
            worn.Where(piece => cell(piece)[0] == attribute).Sum(piece => cell(piece)[1]);

        foreach (int id in equips.Where(id => id > 0))
            player.Grant(Amount.Item(id));
        player.Send(new HeroEquipWearQuicklyReq { ID = bare.heroId, isWear = true });

        var dressed = player.Hero(0);
        Assert.Equal(
            (bare.attack + Own(1, piece => piece.Att)) * (10000 + Own(1, piece => piece.SpecialAtt) + attack) / 10000, dressed.attack);
        Assert.Equal((bare.hp + Own(3, piece => piece.Att)) * (10000 + Own(3, piece => piece.SpecialAtt) + health) / 10000, dressed.hp);
    }

    [Fact]
    public void A_reset_refunds_all_levels_but_a_consumed_hero_only_those_that_were_paid()
    {
        const int fowler = 1005002, experience = Cfg.CfgConst.HeroExpId;
        var player = TestPlayer.Owning(Amount.Hero(fowler, 2), Amount.HeroExp(1000), Amount.Diamonds(100));
        var (kept, fed) = (player.Hero(0), player.Hero(1));
        int joined = kept.level;
        long gift = player.Player.Tables.Get<CR8HeroLv>(joined).Return[0].Val;
        player.Send(new HeroLvlUpReq { heroID = kept.heroId });
        Assert.True(gift > 0 && player.Player.Assets["vm", experience] < 1000);

        player.Send(new HeroRevertReq { heroID = kept.heroId });
        Assert.Equal((1, 1000 + gift), (kept.level, player.Player.Assets["vm", experience]));
        player.AssertRefused(new HeroRevertReq { heroID = kept.heroId }, ErrCodeHeroLvOrStarError);

        var answer = player.Ask(new HeroStepsUpgradeReq { heroID = kept.heroId, consumeID = [fed.heroId] });
        Assert.Empty(answer.revert);
        Assert.Equal(1000 + gift, player.Player.Assets["vm", experience]);
    }

    [Fact]
    public void A_consumed_hero_first_leaves_the_altar_and_their_symbiont()
    {
        const int fowler = 1005002;
        var player = TestPlayer.Owning(Amount.Hero(fowler, 5), Amount.Hero(Recruit, 2), Amount.Hero(Symbiont));
        var hero = player.Hero(5);
        var material = player.Hero(6);
        var symbiont = player.Hero(7);
        player.Send(new HeroAltarAddHeroReq { HeroID = material.heroId });
        player.Send(new HeroSymbiontReq { ID = symbiont.heroId, majorID = material.heroId });
        Assert.Equal((player.Hero(0).level, player.Hero(0).level), (material.level, symbiont.level));

        var answer = player.Ask(new HeroStepsUpgradeReq { heroID = hero.heroId, consumeID = [material.heroId] });

        // Only the hero's own levels are refunded, not those from the altar or the partner.
        Assert.Equal((ErrCodeSuccess, 0), (answer.err, answer.revert.Count));
        Assert.Equal(1, symbiont.level);
        Assert.Equal(0L, symbiont.SymbiontMajor);
        Assert.Equal(0L, player.Got<HeroAltarInfoNtf>().data.List[0].HeroID);
    }

    [Fact]
    public void The_players_hero_portrait_is_kept_when_that_hero_gains_a_star()
    {
        var player = TestPlayer.Owning(Amount.Hero(1005007, 2));
        player.Send(new ChangeAvatarHeroReq { heroID = 1005007 });

        player.Send(new HeroStepsUpgradeReq { heroID = player.Hero(0).heroId, consumeID = [player.Hero(1).heroId] });

        Assert.Equal(1006007, player.Player.Head.heroID);
    }

    [Fact]
    public void The_unsealed_altar_counts_its_levels_from_the_heroes_own_maximum()
    {
        const int topStar = 1014007, top = 240;
        var player = TestPlayer.Owning(Amount.Hero(topStar, 6), Amount.Item(20010002, 1000));
        foreach (var hero in player.Player.Heroes.All) hero.level = top;
        player.Player.Heroes.All.Last().level = 9;
        player.Send(new HeroAltarAddHeroReq { HeroID = player.Hero(5).heroId });

        player.Send(new HeroAltarChangeStatusReq());
        Assert.Equal(0, player.Player.Altar.Level);
        Assert.Equal(1, player.Ask(new HeroAltarUpgradeReq()).Level);

        Assert.All(player.Player.Heroes.All, hero => Assert.Equal(top + 1, hero.level));
    }

    [Fact]
    public void The_altar_lends_the_fifth_best_level_and_rests_a_day_after_a_hero_has_left()
    {
        var player = TestPlayer.Owning(Amount.Hero(1005002, 5), Amount.Hero(Recruit), Amount.Diamonds(5396));
        const int firstBought = 5;
        var place = new HeroAltarAddHeroReq { HeroID = player.Hero(5).heroId, Pos = firstBought };
        player.AssertRefused(place, ErrCodeHeroAltarWrongPos);
        player.Send(new HeroAltarBuySlotReq());
        player.AssertRefused(new HeroAltarAddHeroReq { HeroID = player.Hero(0).heroId }, ErrCodeHeroInAltarSlot);

        Assert.Equal(player.Hero(0).level, player.Ask(place).heros.Single().level);
        Assert.Equal(1, player.Restart().Ask(new HeroAltarRemoveHeroReq { Pos = firstBought }).heros.Single().level);
        player.AssertRefused(place, ErrCodeHeroAltarInCD);
        player.Send(new HeroAltarClearCDReq { Pos = firstBought });

        Assert.Equal(0, player.Player.Assets.Diamonds);
        Assert.Equal(ErrCodeSuccess, player.Ask(place).err);
    }

    [Fact]
    public void The_stage_that_unlocks_a_line_up_announces_it()
    {
        var player = TestPlayer.New();
        player.Player.Progress.Stage = 23;

        player.Player.Raise(new StageWon(22));

        Assert.Equal(0b111, player.Got<LineupsNtf>().locked);
    }

    [Fact]
    public void A_hero_can_be_in_only_one_unlocked_line_up_but_may_move_within_one_request()
    {
        var player = TestPlayer.Owning(Amount.Hero(Recruit, 2)).Reach(9);
        var (first, second) = (player.Hero(0).heroId, player.Hero(1).heroId);
        static BuildHeroInfo Troop(int index, params long[] heroes) => new() { index = index, heroIDs = [.. heroes] };
        player.Send(new LineupEditReq { list = [Troop(0, first, 0, 0, 0)] });

        player.AssertRefused(new LineupEditReq { list = [Troop(1, first)] }, ErrCodeLineupHeroOnLine);
        player.AssertRefused(new LineupEditReq { list = [Troop(2, second)] }, ErrCodeLineupLocked);
        player.AssertRefused(new LineupEditReq { list = [Troop(0, first, second, first)] }, ErrCodeHeroNumErr);
        player.AssertRefused(new LineupEditReq { list = [Troop(0, first, second)] }, ErrCodeHeroSameMutexId);
        player.AssertRefused(new LineupEditSoldiersReq { soldiers = { [1] = 50_000 } }, ErrCodeLineupSoldierMax);
        player.Send(new LineupEditReq { list = [Troop(1, first), Troop(0, second)] });

        Assert.Equal([second, first], player.Got<LineupsNtf>().lineups.SelectMany(lineup => lineup.heroes).Select(hero => hero.heroID));
    }

    [Fact]
    public void A_hero_whose_symbiont_is_in_a_line_up_doesnt_fill_a_free_slot()
    {
        var player = TestPlayer.Owning(Amount.Hero(1005007), Amount.Hero(Recruit), Amount.Hero(Symbiont)).Reach(9);
        var (partner, leader, symbiont) = (player.Hero(0).heroId, player.Hero(1).heroId, player.Hero(2).heroId);
        player.Send(new HeroSymbiontReq { ID = symbiont, majorID = partner });
        player.Send(new LineupEditReq { list = [new() { heroIDs = [leader] }, new() { index = 1, heroIDs = [symbiont] }] });

        player.Grant(Amount.Hero(Stranger));

        Assert.Equal([leader, player.Hero(3).heroId], player.Player.Lineups.All[0].HeroIds);
    }

    [Fact]
    public void Heroes_and_their_line_up_gain_power_from_research_on_soldiers()
    {
        const int fowler = 1005002;
        var player = TestPlayer.Owning(Amount.Hero(fowler)).Reach(60);
        var hero = player.Hero(0);
        player.Send(new LineupEditReq { list = [new() { heroIDs = [hero.heroId] }] });
        long alone = hero.advPower, before = hero.power;
        player.Received.Clear();

        player.Player.Techs.Levels[Cfg.TechType.Castle] = 16;
        player.Player.Raise(new ResearchDone(Cfg.TechType.Castle, 16));

        Assert.True(hero.power > before);
        Assert.Equal(alone, hero.advPower);
        Assert.Equal(hero.power, player.Got<HeroInfoNtf>().heroes.Single().power);
        Assert.Equal(hero.power, player.Received.OfType<LineupsNtf>().Last().lineups[0].heroes[0].combatPower);

        // Research without an effect on heroes sends no notice.
        player.Received.Clear();
        player.Player.Raise(new ResearchDone(2, 1));
        Assert.Empty(player.Received.OfType<HeroInfoNtf>());
    }

    [Fact]
    public void A_hero_who_loses_levels_sends_home_the_soldiers_they_can_no_longer_lead()
    {
        const int fowler = 1005002, soldiers = 100_000;
        var player = TestPlayer.Owning(Amount.Hero(fowler), Amount.Diamonds(100)).Reach(9);
        var hero = player.Hero(0);
        hero.level = 30;
        player.Feature<HeroFeature>().Recalculate(player.Player, hero);
        player.Player.Lineups.Reserve = soldiers;
        player.Send(new LineupEditReq { list = [new() { heroIDs = [hero.heroId] }] });
        player.Send(new LineupQuickEditSoldiersReq());
        long led = player.Got<LineupsNtf>().lineups[0].power;

        player.Send(new HeroRevertReq { heroID = hero.heroId });

        var troop = player.Got<LineupsNtf>().lineups[0];
        Assert.InRange(troop.power, 1, led - 1);
        Assert.Equal((troop.powerMax, soldiers - troop.power), (troop.power, player.Player.Lineups.Reserve));
    }
}
