using Cfg.H;

namespace Tables.Tests;

public class PowerTests
{
    const int Archers = 1, Fire = 2;

    /// <summary>Bonuses for all soldiers and for one kind are added up. Evolution and bonds multiply the result.</summary>
    [Theory]
    [InlineData(Archers, 0, 0, 10)]
    [InlineData(Archers, .2, 0, 12)]
    [InlineData(Archers, .2, .5, 18)]
    [InlineData(Fire, 0, 0, 25)]
    [InlineData(Fire, .2, .5, 45)]
    public void The_power_of_a_soldier_includes_the_players_bonuses_for_its_type(int kind, double evolution, double bonds, double worth)
    {
        var tables = TestTables.Of(
            new CR8Soldier { Id = 10001, Power = 5 }, new CR8Soldier { Id = 20001, Power = 5 },
            new CBuffProperty { Id = 51020 }, new CBuffProperty { Id = 51035, ValueType = 1 });
        Dictionary<int, double> bonuses = new() { [51020] = 1, [51035] = 30_000 };

        Assert.Equal(worth, tables.SoldierPower(kind, bonuses.GetValueOrDefault, evolution, bonds), .0001);
    }

    [Fact]
    public void The_power_of_a_line_up_is_that_of_its_heroes_its_soldiers_and_the_dragon()
    {
        var worth = new LineupWorth([new(Archers, 100, 3000), new(Archers, 120, 2000)], dragonSoldiers: 50, dragonPower: 400, _ => 2.5);
        Assert.Equal(420, worth.Room[Archers]);
        Assert.Equal(5000 + 400 + 27, worth.PowerWith([new(Archers, 11)]));

        Assert.Equal(0, new LineupWorth([], dragonSoldiers: 50, dragonPower: 400, _ => 2.5).PowerWith([]));
    }

    /// <summary>
    /// Each hero leads six soldiers. Passive skills count up to the hero's number of stars, and the active skill never counts.
    /// </summary>
    [Theory]
    [InlineData(3, 60, 6, 13, 3)]
    [InlineData(50, 600, 60, 132, 33)]
    [InlineData(60, 600 + 6 * 1700, 1080, 2376, 594)]
    public void The_power_of_a_hero_includes_the_soldiers_they_lead(
        int training, long soldiers, long evolution, long skills, long looks)
    {
        const int active = 1, counted = 2, other = 3, later = 4, power = 21000;
        var tables = TestTables.Of(
            new CR8Soldier { Id = 10003, Power = 10 }, new CR8Soldier { Id = 10050, Power = 100 },
            new CBuffProperty { Id = power, ValueType = 1 },
            new CR8HeroPassiveSkill { Id = active, BuffPropertyId = power, Value = 2000 },
            new CR8HeroPassiveSkill { Id = counted, BuffPropertyId = power, Value = 2000 },
            new CR8HeroPassiveSkill { Id = other, BuffPropertyId = 61012, Value = 2000 },
            new CR8HeroPassiveSkill { Id = later, BuffPropertyId = power, Value = 2000 });
        var hero = new CR8Hero
        {
            Id = 1, SoldiersType = Archers, StarRating = 2, ActiveSkill = active, SkillUnlock = [active, counted, other, later],
        };
        var alone = new HeroAttributes(0, 0, 0, 0, PowerOfLevel: 1000, PowerOfStars: 60, PowerOfPieces: 0);

        var sources = tables.PowerOf(hero, alone, new(training, _ => .1, .05));

        Assert.Equal(new(soldiers, evolution, 1000, 60, skills, looks), sources);
        Assert.Equal(soldiers + evolution + 1060 + skills + looks, sources.Total);
    }
}
