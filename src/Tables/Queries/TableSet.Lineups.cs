namespace Cfg.H;

// Power of soldiers and heroes in a line-up. Client and server must get the same results.
public sealed partial class TableSet
{
    const int LoadRow = 543;

    /// <summary>Properties that influence battles.</summary>
    public const int MoreHealth = 61023, MoreDamage = 51040, LessDamage = 51041;

    /// <summary>Property that strengthens all soldiers on the map, and the first of those for a single type.</summary>
    const int SoldierPowerUp = 51020, FirstKindPowerUp = 51034;

    const int SoldierKinds = 4;

    /// <summary>Returns the power of one soldier of the given type on the map.</summary>
    /// <param name="bonus">
    /// Returns a property of the player by id, including bonuses from the heroes in the line-up. Fractions are in ten-thousandths.
    /// </param>
    /// <param name="evolution">Strength gained through evolution; .1 is a tenth.</param>
    /// <param name="bonds">Strength gained from the bonds of the camp; .1 is a tenth.</param>
    public double SoldierPower(int kind, Func<int, double> bonus, double evolution, double bonds)
    {
        double more = Real(SoldierPowerUp);
        if (kind is >= 1 and <= SoldierKinds) more += Real(FirstKindPowerUp + kind - 1);
        return (1 + more) * BaseSoldierPower(kind) * (1 + evolution) * (1 + bonds);

        double Real(int id) => RealValue(id, bonus(id));
    }

    /// <summary>Returns the initial power of a soldier of this type.</summary>
    public int BaseSoldierPower(int kind) => Find<CR8Soldier>(CR8Soldier.IdOf(kind, level: 1))?.Power ?? 0;

    /// <summary>Converts the value of a property, which is either a fraction in ten-thousandths or a plain number.</summary>
    public double RealValue(int propertyId, double value) => RealValue(Find<CBuffProperty>(propertyId), value);

    /// <inheritdoc cref="RealValue(int, double)"/>
    public static double RealValue(CBuffProperty? property, double value) => property is { ValueType: not 0 } ? value / Whole : value;

    /// <param name="bonus">Total bonus for the load; .1 is 10 %.</param>
    public double LoadOfSoldier(double bonus) => (Find<CR8Config>(LoadRow)?.Val ?? 1) * (1 + bonus);

    /// <summary>Returns the soldier type that determines how a line-up fights: the first one with the most soldiers.</summary>
    /// <param name="soldiersOf">Returns the number of soldiers of each type.</param>
    public static int LeadingKind(Func<int, long> soldiersOf) => Enumerable.Range(1, SoldierKinds).MaxBy(soldiersOf);

    /// <summary>Returns the id under which heroes increase a property of the player for their line-up only.</summary>
    public static int PropertyByHero(int id) => id + 10_000;

    /// <summary>
    /// Returns the bonuses from a hero's passive skills and equipment by property. Fractions are in ten-thousandths, as in messages.
    /// </summary>
    public IEnumerable<KeyValuePair<int, double>> LineupBonuses(CR8Hero hero, int level, IEnumerable<int> worn) =>
        PassiveBonuses(hero, level).Concat(
            from id in worn
            let bonus = Find<CR8HeroEquip>(id)?.Buff
            where bonus is [_, _]
            select new KeyValuePair<int, double>(bonus[0], bonus[1]));

    IEnumerable<KeyValuePair<int, double>> PassiveBonuses(CR8Hero hero, int level)
    {
        // The first entry belongs to the active skill.
        var levels = Find<CR8HeroLv>(level)?.SkillLevel ?? [];
        foreach (var (slot, skill) in hero.PassiveSkill.Index())
        {
            int learned = levels.ElementAtOrDefault(slot + 1);
            if (learned > 0 && Find<CR8HeroPassiveSkill>(skill + learned) is { } row)
                yield return new(row.BuffPropertyId, row.Value);
        }
    }
}
