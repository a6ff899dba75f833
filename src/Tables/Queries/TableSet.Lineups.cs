namespace Cfg.H;

// What soldiers and heroes are worth in a line-up, which client and server must answer alike.
public sealed partial class TableSet
{
    const int LoadRow = 543;

    /// <summary>The properties that decide fights on the map.</summary>
    public const int MoreHealth = 61023, MoreDamage = 51040, LessDamage = 51041;

    /// <summary>What strengthens each soldier on the map, and the first of those for a single kind.</summary>
    const int SoldierPowerUp = 51020, FirstKindPowerUp = 51034;

    const int SoldierKinds = 4;

    /// <summary>What one soldier of a kind is worth on the map.</summary>
    /// <param name="bonus">
    /// Gives a property of the player's by its id, with what the line-up's heroes add to it. Fractions are in ten-thousandths.
    /// </param>
    /// <param name="evolution">The strength that the kind has gained: .1 is a tenth.</param>
    /// <param name="bonds">The strength that the bonds of the camp add: .1 is a tenth.</param>
    public double SoldierPower(int kind, Func<int, double> bonus, double evolution, double bonds)
    {
        double more = Real(SoldierPowerUp);
        if (kind is >= 1 and <= SoldierKinds) more += Real(FirstKindPowerUp + kind - 1);
        return (1 + more) * BaseSoldierPower(kind) * (1 + evolution) * (1 + bonds);

        double Real(int id) => RealValue(id, bonus(id));
    }

    /// <summary>What a soldier of the kind is worth at the start.</summary>
    public int BaseSoldierPower(int kind) => Find<CR8Soldier>(CR8Soldier.IdOf(kind, level: 1))?.Power ?? 0;

    /// <summary>The value of a property that travels as a fraction in ten-thousandths, or as a whole number.</summary>
    public double RealValue(int propertyId, double value) => RealValue(Find<CBuffProperty>(propertyId), value);

    /// <inheritdoc cref="RealValue(int, double)"/>
    public static double RealValue(CBuffProperty? property, double value) => property is { ValueType: not 0 } ? value / Whole : value;

    /// <param name="bonus">All bonuses on the load together: .1 is 10 %.</param>
    public double LoadOfSoldier(double bonus) => (Find<CR8Config>(LoadRow)?.Val ?? 1) * (1 + bonus);

    /// <summary>The kind as which a line-up fights: that of the largest group, and the first of several that are as large.</summary>
    /// <param name="soldiersOf">How many it has of each kind.</param>
    public static int LeadingKind(Func<int, long> soldiersOf) => Enumerable.Range(1, SoldierKinds).MaxBy(soldiersOf);

    /// <summary>Under this number heroes add to a property of the player's, for their line-up alone.</summary>
    public static int PropertyByHero(int id) => id + 10_000;

    /// <summary>
    /// What a hero's passive skills and worn pieces add to each property, as numbers travel: fractions in ten-thousandths.
    /// </summary>
    public IEnumerable<KeyValuePair<int, double>> LineupBonuses(CR8Hero hero, int level, IEnumerable<int> worn) =>
        PassiveBonuses(hero, level).Concat(
            from id in worn
            let bonus = Find<CR8HeroEquip>(id)?.Buff
            where bonus is [_, _]
            select new KeyValuePair<int, double>(bonus[0], bonus[1]));

    IEnumerable<KeyValuePair<int, double>> PassiveBonuses(CR8Hero hero, int level)
    {
        // The first entry is that of the active skill.
        var levels = Find<CR8HeroLv>(level)?.SkillLevel ?? [];
        foreach (var (slot, skill) in hero.PassiveSkill.Index())
        {
            int learned = levels.ElementAtOrDefault(slot + 1);
            if (learned > 0 && Find<CR8HeroPassiveSkill>(skill + learned) is { } row)
                yield return new(row.BuffPropertyId, row.Value);
        }
    }
}
