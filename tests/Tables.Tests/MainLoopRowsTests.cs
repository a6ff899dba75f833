using Game.Config;

namespace Tables.Tests;

/// <summary>Checks what the game expects of the shipped rows as a whole, beyond the rules for single columns.</summary>
public class MainLoopRowsTests
{
    const int FirstHeroCell = 100000000;

    readonly TableSet tables = TestTables.Shipped();

    [Fact]
    public void Every_stage_fields_known_units_on_the_whole_grid()
    {
        var stages = tables.All<CLevel>();
        Assert.Equal(Enumerable.Range(0, 61), stages.Select(stage => stage.Id));

        foreach (var stage in stages)
        {
            int[][] grid = [.. stage.Formation.Select(line => line.Split(',').Select(int.Parse).ToArray())];
            Assert.Equal(Enumerable.Repeat(21, 21), grid.Select(line => line.Length));

            int[] units = [.. grid.SelectMany(line => line).Where(unit => unit > 0)];
            Assert.NotEmpty(units);
            foreach (int unit in units)
                Assert.NotNull(tables.Find<CArmy>(unit > FirstHeroCell ? tables.Get<CR8Hero>(unit / 1000).ArmyId : unit));
            Assert.All(units.Where(unit => unit > FirstHeroCell), hero => Assert.NotNull(tables.Find<CR8HeroLv>(hero % 1000)));
        }
    }

    [Fact]
    public void Each_stage_leaves_more_gold_than_the_one_before_and_chests_hold_the_rest()
    {
        var stages = tables.All<CLevel>().Where(stage => stage.Id > 0).ToList();
        List<long> left = [.. stages.Select(GoldFromEnemies)];
        long inChests = stages.Sum(stage => Gold(stage.Award));
        long all = stages.Sum(stage => tables.LootOfStage(stage.Id, Cfg.CfgConst.GoldId));

        Assert.All(left.Zip(left.Skip(1)), pair => Assert.True(pair.First < pair.Second));
        Assert.InRange((left.Sum() + inChests) / (double)all, .999, 1.001);

        long GoldFromEnemies(CLevel stage) => TableSet.ReadFormation(stage.Formation).SelectMany(line => line).Where(unit => unit > 0)
            .Sum(unit => Gold(unit > FirstHeroCell ? stage.LootHero : stage.LootArmy));

        static long Gold(List<Cfg.Cm.CValTypId_isi> loot) => loot.Where(part => part.Id == Cfg.CfgConst.GoldId).Sum(part => (long)part.Val);
    }

    /// <summary>There is no other way to get such pieces.</summary>
    [Fact]
    public void The_equipment_awarded_by_all_stages_is_enough_for_one_of_each_best_piece()
    {
        var won = tables.All<CLevel>().SelectMany(stage => stage.Award).Where(part => tables.Find<CR8HeroEquip>(part.Id) != null)
            .GroupBy(part => part.Id).ToDictionary(pieces => pieces.Key, pieces => pieces.Sum(part => part.Val));
        foreach (var recipe in tables.All<CR8HeroEquipUpgrade>().OrderBy(recipe => recipe.Id))
            won[recipe.Goal[0].Id] = won.GetValueOrDefault(recipe.Goal[0].Id) + won[recipe.Cost[0].Id] / recipe.Cost[0].Val;

        var best = tables.All<CR8HeroEquip>().GroupBy(piece => piece.Part, (_, pieces) => pieces.MaxBy(piece => piece.Star)!.Id);
        Assert.All(best, piece => Assert.True(won[piece] > 0, $"{piece}"));
    }

    [Fact]
    public void Every_unit_has_an_attack_that_does_damage() => Assert.All(tables.All<CArmy>(), unit =>
    {
        var attack = tables.Get<CArmySkill>(unit.Common);
        bool shoots = attack.ShootType != 0;
        var box = tables.Get<CArmySkillEffectBox>(shoots ? tables.Get<CBullet>(attack.Bullet[0]).EffectBox[0] : attack.EffectBox[0]);

        Assert.NotEmpty(shoots ? attack.BulletTime : attack.RealseTime);
        Assert.NotEmpty(attack.ShockTime);
        Assert.True(box is { EffectType: 2, TargetLim: > 0, EffectParams: [> 0], Offset.Count: 2 });
        Assert.True(unit is { AvoidValue: > 0, ShootSpeed: > 0, Atk: > 0 });
        Assert.True(!shoots || unit.AtkRangeMin <= unit.AtkRangeMax / 2f, "It would stop out of range.");
    });

    [Fact]
    public void Every_hero_has_values_and_a_skill_at_every_level() => Assert.All(tables.All<CR8Hero>(), hero =>
    {
        for (int level = 1; level <= tables.Get<CR8HeroEvolution>(hero.StarRating).Limited; level++)
        {
            Assert.NotNull(tables.HeroStats(hero, level));
            Assert.NotNull(tables.Find<CArmySkill>(tables.Get<CArmy>(hero.ArmyId).HeroSkill + tables.Get<CR8HeroLv>(level).SkillLevel[0]));
            Assert.True(tables.Get<CArmyLvUp>(level).DefC > 0);
        }
    });

    [Fact]
    public void Every_hero_can_reach_the_top_star_and_each_star_has_a_cost() =>
        Assert.All(tables.All<CR8Hero>().Where(hero => hero.Show != 0), first =>
        {
            var steps = Enumerable.Range(first.StarRating, 1 + TableSet.TopStarRating - first.StarRating)
                .Select(star => tables.Get<CR8Hero>(tables.HeroAtStar(first, star))).ToList();

            Assert.Equal(first.Id, steps[0].Id);
            Assert.Equal(Enumerable.Range(first.StarRating, steps.Count), steps.Select(row => row.StarRating));
            Assert.Single(steps, row => row.Show != 0);
            Assert.Single(steps.Select(row => (row.ArmyId, row.MutexId, row.ActiveSkill)).Distinct());
            Assert.All(steps.SkipLast(1), row => Assert.NotEmpty(tables.StarCosts(row, 0)));
        });

    [Fact]
    public void Neither_a_leaders_first_stars_nor_the_armour_of_heroes_make_a_stage_harder()
    {
        const float wanted = .5f;
        var plain = tables.Get<CR8HeroLv>(1);
        float armour = DefenceFactor(plain.DefC) / DefenceFactor(tables.Get<CArmyLvUp>(1).DefC);
        foreach (var stage in tables.All<CLevel>())
        {
            int leader = stage.Formation.SelectMany(line => line.Split(',').Select(int.Parse)).Max() / 1000;
            if (tables.Find<CR8Hero>(leader) is not { } hero) continue;

            var star = tables.Get<CR8HeroEvolution>(hero.StarRating);
            Assert.Equal(
                (wanted, wanted),
                (MathF.Round(stage.HeroHp * armour * star.Hp[1] / 10000, 3), MathF.Round(stage.HeroAtk * star.Atk[1] / 10000, 3)));
        }

        float DefenceFactor(float constant) => 1 + plain.Def[1] / constant;
    }

    [Fact]
    public void Every_castle_level_has_its_factors_and_the_last_era_allows_every_merge()
    {
        var kinds = tables.All<CArmy>().Where(card => card.Type == 1).GroupBy(card => card.ArmyType);
        foreach (var kind in kinds)
        {
            Assert.Equal(Enumerable.Range(1, MetaConfig.Army_MaxStar), kind.Select(card => card.Id - kind.Key * 1000));
            foreach (var castle in tables.All<CR8Tech>().Where(tech => tech.Type == Cfg.TechType.Castle))
                Assert.Equal(castle.Level, tables.ArmyLevel(kind.Key, castle.Level)?.CityLevel);
        }

        Assert.Equal([0, 0, 1, 1, 2, 2, 2], Enumerable.Range(8, 7).Select(tables.EraToMerge));
        Assert.Equal(2, tables.All<CChapterReward>()[^1].Id);
    }

    [Fact]
    public void A_new_player_can_afford_two_draws_and_has_their_soldiers_on_open_cells()
    {
        int gold = tables.Get<CR8Config>(1001).Quintuple.Single(asset => asset.Id == Cfg.CfgConst.GoldId).Val;
        var cells = tables.Get<CR8Config>(1002).Array.Index().Where(cell => cell.Item > 0);

        Assert.True(gold >= tables.DrawPrice(0) + tables.DrawPrice(1));
        Assert.All(cells, cell => Assert.True(tables.IsCellOpen(cell.Index / 7, cell.Index % 7, stage: 1, era: 0)));
    }

    /// <summary>From the stage that unlocks the outer cells, the whole board is visible, and its soldiers are smaller.</summary>
    [Fact]
    public void The_outer_cells_unlock_after_the_inner_ones_and_never_while_out_of_view()
    {
        const int side = 7;
        int whole = (int)tables.UnlockRule("Unlock_battleground_grid")!.Level;
        var values = Enumerable.Range(0, side * side).ToLookup(
            pos => pos / side < 5 && pos % side is >= 1 and <= 5, pos => tables.CellUnlockValue(pos / side, pos % side));

        Assert.Equal(whole, values[false].Min());
        Assert.True(values[true].Max() <= whole);
    }

    /// <summary>Two soldiers never count for more than the one they merge into.</summary>
    [Fact]
    public void A_merge_never_lowers_the_power() => Assert.All(tables.All<CArmyLvUp>(), row =>
        Assert.All(row.CombatPoints.Zip(row.CombatPoints.Skip(1)), level => Assert.True(level.Second >= 2 * level.First)));

    [Fact]
    public void Draws_yield_only_soldier_types_already_unlocked()
    {
        foreach (int stage in Enumerable.Range(1, 60))
        {
            var pool = tables.DrawKinds(stage);
            var joined = tables.All<CArmy>().Where(card => card is { Type: 1, Quality: 1 } && card.RndStage <= stage);

            Assert.Equal(pool.Card1.Count, pool.Weight1.Count);
            Assert.Equal(joined.Select(card => card.ArmyType), pool.Card1.Select(card => card / 1000).Distinct());
        }
    }

    [Fact]
    public void A_new_soldier_type_is_presented_at_the_first_stage_whose_draws_include_it()
    {
        var newcomers = Enumerable.Range(2, 59).SelectMany(stage =>
            tables.DrawKinds(stage).Card1.ExceptBy(KindsAt(stage - 1), KindOf).SelectMany(card => new[] { stage, card }));

        Assert.Equal(newcomers, MetaConfig.New_Army_Show);

        IEnumerable<int> KindsAt(int stage) => tables.DrawKinds(stage).Card1.Select(KindOf);
        static int KindOf(int card) => card / CArmy.IdsPerKind;
    }

    /// <summary>Two cards merge into one of the next level, so each level is worth twice as much as the one before.</summary>
    [Fact]
    public void Every_pool_gives_the_same_strength_for_its_price() => Assert.All(tables.All<CArmyDrawMode>(), pool =>
    {
        int cards = pool.ProPreview.Index().Sum(odds => odds.Item << (pool.FirstGrade + odds.Index));

        Assert.Equal((10_000, 14_000), (pool.ProPreview.Sum(), cards / pool.Cost));
    });

    [Fact]
    public void The_data_files_have_the_size_of_their_grids()
    {
        Assert.Equal(10000, tables.RandomInts.Count(number => number >= 0));
        foreach (string name in new[] { "Formation", "FormationPlayer" })
        {
            string[][] areas =
            [
                .. File.ReadLines($"{Repo.Content}/{TableSchema.Folder}Formation/{name}.bytes").Select(line => line.Split(',')),
            ];

            Assert.Equal(Enumerable.Repeat(21, 21), areas.Select(line => line.Length));
            Assert.Equal(["1", "2", "3", "4", "5", "6"], areas.SelectMany(line => line).Distinct().Order());
        }
    }
}
