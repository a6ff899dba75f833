namespace Cfg.H;

/// <summary>A hero as his line-up counts him.</summary>
/// <param name="Kind">Of the soldiers that he leads.</param>
/// <param name="Soldiers">How many he leads without the dragon's help.</param>
/// <param name="Figure">What is summed: his power, health or attack.</param>
public readonly record struct Leader(int Kind, long Soldiers, double Figure);

/// <summary>
/// What a line-up is worth. Half of it are the heroes, the other half the soldiers whom they can lead, times the castle's strength. The
/// dragon lets them lead more. Every number that is shown or decides a fight comes from here.
/// </summary>
/// <param name="dragon">The dragon's soldier limit.</param>
/// <param name="castle">See <see cref="TableSet.CastleStrength"/>.</param>
/// <param name="evolution">By how much a kind of soldiers has grown stronger: .1 is a tenth.</param>
/// <param name="zeal">See <see cref="TableSet.Zeal"/>. Only power counts it: fights look at each bonus by itself.</param>
public sealed class LineupWorth(
    IReadOnlyCollection<Leader> leaders, int dragon, double castle, Func<int, double> evolution, double zeal = 1)
{
    readonly ILookup<int, Leader> kinds = leaders.ToLookup(leader => leader.Kind);

    public double Heroes => leaders.Sum(OfHero);

    /// <summary>How many soldiers of each kind there is room for.</summary>
    public Dictionary<int, long> Room =>
        kinds.ToDictionary(kind => kind.Key, kind => (long)Math.Round(kind.Sum(leader => leader.Soldiers + 4.0 * dragon / leaders.Count)));

    /// <summary>How many of them the heroes lead without the dragon.</summary>
    public long OwnRoom(int kind) => kinds[kind].Sum(leader => leader.Soldiers);

    public double OfHero(Leader leader) => leader.Figure * (1 + evolution(leader.Kind)) / 2 * zeal;

    public double OfSoldier(int kind) => OwnRoom(kind) is > 0 and var room ? kinds[kind].Sum(OfHero) * castle / room : 0;

    public double With(IEnumerable<KeyValuePair<int, long>> soldiers) => Heroes + soldiers.Sum(kind => kind.Value * OfSoldier(kind.Key));
}

public sealed partial class TableSet
{
    const int LoadRow = 543;

    /// <summary>The properties that decide fights on the map.</summary>
    public const int MoreHealth = 61023, MoreDamage = 51040, LessDamage = 51041;

    /// <param name="bonus">All bonuses on the load together: .1 is 10 %.</param>
    public double LoadOfSoldier(double bonus) => (Find<CR8Config>(LoadRow)?.Val ?? 1) * (1 + bonus);

    /// <summary>Under this number heroes add to a property of the player's, for their line-up alone.</summary>
    public static int PropertyByHero(int id) => id + 10_000;

    /// <summary>
    /// How many times as strong a line-up fights with these bonuses. Of twice the power are both health and attack, so one of them alone
    /// counts for its root.
    /// </summary>
    /// <param name="bonuses">Of the player and of the line-up's heroes, in ten-thousandths.</param>
    public static double Zeal(IEnumerable<KeyValuePair<int, double>> bonuses)
    {
        var sums = bonuses.ToLookup(bonus => bonus.Key, bonus => bonus.Value / 10_000);
        return Math.Sqrt((1 + Sum(MoreHealth)) * (1 + Sum(MoreDamage)) / Math.Max(.1, 1 - Sum(LessDamage)));

        double Sum(int property) => sums[property].Sum() + sums[PropertyByHero(property)].Sum();
    }

    /// <summary>What a look of the city or of the field adds to each of the player's properties.</summary>
    public IEnumerable<KeyValuePair<int, double>> BonusesOf(CR8Sence skin, bool isUsed) =>
        skin.OwnBuff.Concat(isUsed ? skin.UseBuff : []).Select(Get<CR8SenceProperty>)
            .Select(bonus => KeyValuePair.Create(bonus.BuffPropertyId, (double)bonus.Value));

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
            if (learned > 0 && Find<CR8HeroPassiveSkill>(skill + learned) is { } row) yield return new(row.BuffPropertyId, row.Value);
        }
    }
}
