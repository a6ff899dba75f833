/*
 * Checks the rows a table set generates or finds by something other than a plain id: levels past
 * the last filed one, boss stages, fallbacks and unlock rules. Each test builds a small set with
 * TestTables, asks for a row and compares it with values that follow from the few rows supplied.
 * Instance lookups go straight to that set, while static ones such as GetComposeList and
 * GetHeroExp take no set, so a test must assign TableSet.Current before it calls them.
 */
using Stages = Cfg.C.CR8Stage;

namespace Tables.Tests;

/// <summary>Only this class sets <see cref="TableSet.Current"/>, so its tests run one after another.</summary>
public class RowTests
{
    [Fact]
    public void A_board_soldier_level_beyond_the_file_is_generated_once_from_level_one()
    {
        var tables = TestTables.Of(new CR8Soldier { Id = 10001, SoldierAtk = 7, Power = 9 });
        var listed = tables.All<CR8Soldier>();

        var made = tables.Get<CR8Soldier>(10075);

        // Id 10075 gives level 75 and next id 10076. The attack of 7 comes from row 10001, but
        // that row's Power of 9 is not carried over.
        Assert.Equal((10075, 10076, 75, 7, 0), (made.Id, made.SoldierNextID, made.SoldierLevel, made.SoldierAtk, made.Power));
        Assert.Same(made, tables.Find<CR8Soldier>(10075));
        // The list was fetched before the row was generated and still holds one row, so a
        // generated row can be found by id without joining the list.
        Assert.Single(listed);
        // No level-one row exists for these ids, yet the lookup returns a row with zero attack
        // instead of null or an exception.
        Assert.Equal(0, tables.Get<CR8Soldier>(50007).SoldierAtk);
        Assert.Equal(0, tables.Get<CR8Soldier>(int.MinValue).SoldierAtk);
    }

    [Fact]
    public void A_marching_soldier_beyond_level_fifty_is_a_copy_of_it()
    {
        var tables = TestTables.Of(
            new CSoldier
            {
                Id = 10050,
                Lvl = 50,
                SoldierStat = [new() { Typ = "hp", Val = 99.9f }],
                SkillAct = new() { Atk = [0, 5, 7, 5] },
            },
            new CSkillActList { Id = 5, Name = "swing" });

        var made = tables.Get<CSoldier>(10075);

        // Only the id follows the request: Lvl stays 50 as in the copied row, and Hp drops the
        // fraction of 99.9.
        Assert.Equal((10075, 50, 99, 1), (made.Id, made.Lvl, made.Hp, made.Power));
        // A started soldier counts as a whole one, so 50 gives 1. For 199 the count is 2, whereas
        // dividing by the truncated Hp of 99 and rounding up would give 3.
        Assert.Equal([0, 1, 1, 2], new[] { 0, 50, 99, 199 }.Select(made.GetCountByHp));
        // Of the attack ids 0, 5, 7 and 5 only 5 has a skill row; the others are left out, and the
        // repeated id is named twice.
        Assert.Equal(["swing", "swing"], made.GetAttackActNames());
        Assert.Equal(0, tables.Get<CSoldier>(20075).GetCountByHp(500));
    }

    /// <summary>
    /// From level 150 to 250 the price rises by 1.3 a level on average. At that pace level 280
    /// would cost 309, so 300 shows the cap.
    /// </summary>
    [Theory]
    [InlineData(100, 79)]
    [InlineData(150, 140)]
    [InlineData(250, 270)]
    [InlineData(280, 300)]
    public void Soldiers_of_generated_levels_get_more_expensive_up_to_a_cap(int level, int price)
    {
        var made = TestTables.Of(new CR8Opensheet { Id = 99, SynthesisPosNum = 12, Soldier1Random = 5 }).Get<CR8Opensheet>(level);

        Assert.Equal((price, 12, 100), (made.TrainMoney, made.SynthesisPosNum, made.Soldier1Random));
    }

    [Theory]
    [InlineData(104, 1000004, 230)]
    [InlineData(119, 1000006, 320)]
    [InlineData(664, 1000004, 3580)]
    public void Every_fifth_generated_level_sends_one_boss(int level, int monster, int gold)
    {
        TableSet.Current =
            TestTables.Of(new CR8Monster { Id = 1000004, MonsterBloodVal = 2 }, new CR8Monster { Id = 8, MonsterBloodVal = 3 });

        var boss = Assert.Single(Stages.GetComposeList(level));
        Assert.Equal((monster, gold), (boss.MonsterID, boss.MonsterGold));

        // A pool of one id makes the random choice predictable.
        boss.RandomMonsterID([8]);
        // Boss 1000006 keeps its id, while the other boss is swapped for monster 8, whose
        // MonsterBloodVal of 3 gives 3 * 7000 = 21000.
        Assert.Equal(monster == 1000006 ? (monster, 7000) : (8, 21000), (boss.MonsterID, boss.MonsterHP));
    }

    [Fact]
    public void Other_generated_levels_reuse_the_monsters_of_an_ordinary_level()
    {
        // Two rows are made for each level from 0 to 99, with monster 1000 + level: level 37 gets
        // ids 371 and 372, both with monster 1037.
        TableSet.Current = TestTables.Shipped(
            Enumerable.Range(0, 200).Select(row => new CR8Stage(row / 2 * 10 + row % 2 + 1, 1, row / 2, row / 2 + 1000, 3, 0, 0, 0, 0)));
        Assert.Equal([3, 3], Stages.GetComposeList(37).Select(row => row.MonsterNum));

        foreach (int level in Enumerable.Range(100, 100).Where(level => level % 5 != 4))
        {
            int drawn = TableSet.Current.FixedRandom(level) % 100;
            // Levels with remainder 4 are boss levels, so a draw that lands on one steps back by
            // one: 64 becomes 63, which means monster 1063. The expected value relies on
            // FixedRandom returning the same number for the same level.
            int monster = 1000 + (drawn % 5 == 4 ? drawn - 1 : drawn);
            Assert.Equal([monster, monster], Stages.GetComposeList(level).Select(row => row.MonsterID));
        }
    }

    [Fact]
    public void Hero_levels_beyond_the_file_gain_only_power()
    {
        TableSet.Current = TestTables.Of(
            new CR8HeroAttribute { Id = 150, HeroAttribute = 1, HeroLevel = 50, Power = 1000, HeroHP = 40 },
            new CR8HeroExp { Id = 1, LevelGroup = 1, HeroLevel = 3 },
            new CR8HeroExp { Id = 2, LevelGroup = 1, HeroLevel = 2 });

        var made = Cfg.C.CR8HeroAttribute.GetHeroAttributeList(1, 60, quality: 2)!;

        Assert.Equal((210, 60, 18000, 40), (made.Id, made.HeroLevel, made.Power, made.HeroHP));
        Assert.Same(made, Cfg.C.CR8HeroAttribute.GetHeroAttributeList(1, 60, quality: 2));
        // Level 2 has its own row; 7 and 0 have none and fall back to the level 3 row. A group
        // without rows gives null, as the last assertion shows.
        Assert.Equal([2, 3, 3], new[] { 2, 7, 0 }.Select(level => Cfg.C.CR8HeroExp.GetHeroExp(1, level)!.HeroLevel));
        Assert.Null(Cfg.C.CR8HeroExp.GetHeroExp(2, 1));
    }

    /// <summary>
    /// In the second case level 3 has no row of its own and gets the third one, whose Level is 5.
    /// In the last case level 3 gets the row with Level 2, although a row with Level 3 is filed
    /// first.
    /// </summary>
    [Theory]
    [InlineData(new[] { 1, 2, 3 }, new[] { 1, 2, 3, 3 })]
    [InlineData(new[] { 1, 2, 5 }, new[] { 1, 2, 5, 5 })]
    [InlineData(new[] { 3, 0, 2, 1 }, new[] { 1, 2, 2, 2 })]
    public void Troop_power_is_found_by_its_position_in_the_file(int[] filed, int[] found)
    {
        TableSet.Current = TestTables.Of(filed.Select((level, id) => new CNpcTroopPower { Id = id, Type = 7, Level = level }));

        Assert.Equal(found, Enumerable.Range(1, 4).Select(level => Cfg.C.CNpcTroopPower.GetNpcTroopPower(7, level)!.Level));
        Assert.Null(Cfg.C.CNpcTroopPower.GetNpcTroopPower(8, 1));
    }

    /// <summary>
    /// K1 = 5 opens column 0 only once the stage is past 5. K2 = 10002 opens column 1 with era 2,
    /// whatever the stage: 60 is not enough in era 1, but stage 1 will do in era 2.
    /// </summary>
    [Theory]
    [InlineData(0, 5, 0, false)]
    [InlineData(0, 6, 0, true)]
    [InlineData(1, 60, 1, false)]
    [InlineData(1, 1, 2, true)]
    public void A_cell_opens_after_its_stage_or_with_its_era(int column, int stage, int era, bool open) =>
        Assert.Equal(open, TestTables.Of(new CFormationDizi { Id = 9, K1 = 5, K2 = 10002 }).IsCellOpen(0, column, stage, era));

    [Fact]
    public void An_index_includes_rows_added_later()
    {
        var tables = TestTables.Of(new CUnlockConfig { Id = 1, Constant = "OpenCity" });
        // This miss comes first on purpose: the lookup has already run once when the new row is
        // added, so a stale index would show.
        Assert.Null(tables.UnlockRule("OpenMail"));

        tables.With(new CUnlockConfig { Id = 2, Constant = "OpenMail" });

        Assert.Equal(2, tables.UnlockRule("OpenMail")?.Id);
    }

    [Fact]
    public void Perks_have_a_table_of_their_own_without_a_file()
    {
        var perk = new CVI();
        perk.Set(11, "name", "desc", "5", "comment");

        var tables = TestTables.Shipped(perk);

        Assert.Same(perk, Assert.Single(tables.All<CVI>()));
        // The perk's id 11 must not turn up among the items.
        Assert.Null(tables.Find<CItem>(11));
        Assert.Null(perk.CategoryParamEffect(0));
    }
}
