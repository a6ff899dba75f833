using Game.Config;

namespace Cfg.H;

// Power of heroes. Client and server must get the same results.
public sealed partial class TableSet
{
    /// <summary>Last digit of an attribute's id, and of the id of the property that increases it.</summary>
    const int HeroAttack = 1, HeroDefense = 2, HeroHealth = 3;

    const int Whole = 10000;

    /// <summary>Calculates a hero's attributes and power from their level, stars and equipment.</summary>
    /// <param name="equips">Row ids of the equipped items; 0 means none.</param>
    public HeroAttributes AttributesOf(CR8Hero hero, int level, int awakeLevel = 0, IEnumerable<int>? equips = null)
    {
        var basis = HeroStats(hero, level);
        var step = Find<CR8HeroLv>(level);
        var star = Find<CR8HeroEvolution>(hero.StarRating);
        var awake = Find<CR8HeroAdvEvolution>(awakeLevel);
        var worn = (equips ?? []).Select(Find<CR8HeroEquip>).OfType<CR8HeroEquip>().ToList();
        long plainAttack = basis?.HeroAtk ?? ValueIn(step?.Atk);
        long plainHealth = basis?.HeroHP ?? ValueIn(step?.Hp);

        long bareAttack = Scaled(plainAttack, star?.Atk, awake?.Atk);
        long bareHealth = Scaled(plainHealth, star?.Hp, awake?.Hp);
        long bareDefense = Scaled(ValueIn(step?.Def), star?.Def, awake?.Def);
        long attack = WithEquipment(bareAttack, HeroAttack, worn);
        long health = WithEquipment(bareHealth, HeroHealth, worn);
        long defense = WithEquipment(bareDefense, HeroDefense, worn);

        long ofLevel = basis?.Power ?? ValueIn(step?.Power);
        long ofStars = StarPower(hero, ofLevel, hero.StarRating + awakeLevel, step: 0);

        // Equipment increases the power by the same percentage as attack and health on average.
        double attackGrowth = (double)attack / Math.Max(bareAttack, 1);
        double healthGrowth = (double)health / Math.Max(bareHealth, 1);
        double growth = (attackGrowth + healthGrowth) / 2;
        long ofPieces = (long)((ofLevel + ofStars) * (growth - 1));
        return new(attack, defense, health, ValueIn(step?.SoldierLimit), ofLevel, ofStars, ofPieces);
    }

    /// <summary>Returns a hero's health, attack and power at a level; null if the table has no row for them.</summary>
    public CR8HeroAttribute? HeroStats(CR8Hero hero, int level)
    {
        var groups = Index(static tables => new RowGroups<CR8HeroAttribute>(tables, row => row.HeroAttribute));
        return groups[hero.HeroAttributeId]?.Find(row => row.HeroLevel == level);
    }

    /// <summary>Adds the bonuses of equipment and equipment sets to an attribute.</summary>
    long WithEquipment(long value, int attribute, List<CR8HeroEquip> worn)
    {
        long plain = worn.Sum(piece => BonusFor(attribute, piece.Att));
        long share = worn.Sum(piece => BonusFor(attribute, piece.SpecialAtt));
        foreach (var bonus in SuitBonuses(worn))
        {
            if (Get<CBuffProperty>(bonus[0]).ValueType == 0)
                plain += BonusFor(attribute, bonus);
            else
                share += BonusFor(attribute, bonus);
        }

        return (value + plain) * (Whole + share) / Whole;
    }

    /// <summary>Returns the bonuses of equipment sets. An item also counts towards lower sets.</summary>
    public IEnumerable<List<int>> SuitBonuses(IEnumerable<CR8HeroEquip> worn)
    {
        // Property and value. Lists of another length mean no bonus.
        const int filledCell = 2;
        int[] suits = [.. worn.Select(piece => piece.SuitId).OrderDescending()];

        if (suits.Length > 1 && Find<CR8HeroEquipSuit>(suits[1])?.Attribute2 is { Count: filledCell } ofTwo)
            yield return ofTwo;
        if (suits.Length > 2 && Find<CR8HeroEquipSuit>(suits[2])?.Attribute3 is { Count: filledCell } ofThree)
            yield return ofThree;
    }

    /// <summary>Whether a hero gains each star in several steps. None of the shipped ones does.</summary>
    public static bool HasStarSteps(CR8Hero hero) => hero.StarStageCost.Exists(cost => cost != "0");

    /// <summary>Returns the power from stars, based on that of the hero's level. Each step adds an equal share of the next star.</summary>
    public static long StarPower(CR8Hero hero, long ofLevel, int stars, int step)
    {
        double percent = hero.StarPower.ElementAtOrDefault(stars - 1);
        if (step > 0 && hero.StarStageCost.ElementAtOrDefault(stars) is { } costs)
        {
            double atNextStar = hero.StarPower.ElementAtOrDefault(stars);
            int steps = costs.Count(',') + 1;
            percent += step * (atNextStar - percent) / steps;
        }

        return (long)(ofLevel * percent / 100);
    }

    /// <summary>Splits a hero's power by its sources: the hero and the few soldiers who always accompany them.</summary>
    public HeroPower PowerOf(CR8Hero hero, HeroAttributes figures, Escort escort)
    {
        long soldiers = (long)(MetaConfig.HeroInitialSoldierNum * TrainedSoldierPower(hero.SoldiersType, escort.Training));
        long evolution = (long)(escort.Evolution(hero.SoldiersType) * soldiers);
        long ofSkills = (long)(PassiveStrength(hero) * (soldiers + evolution)) + figures.PowerOfPieces;
        long ofLooks = (long)(escort.Looks * (soldiers + evolution));
        return new(soldiers, evolution, figures.PowerOfLevel, figures.PowerOfStars, ofSkills, ofLooks);
    }

    /// <summary>Returns the strength that a hero's passive skills give to their soldiers; .1 is a tenth.</summary>
    double PassiveStrength(CR8Hero hero)
    {
        var unlocked = hero.SkillUnlock.Take(hero.StarRating + 1);
        var passive = unlocked.Where(id => id != hero.ActiveSkill).Select(Find<CR8HeroPassiveSkill>).OfType<CR8HeroPassiveSkill>();
        return passive
            .Where(skill => PowerConst.SKILL_BUFF_POWER.Contains(skill.BuffPropertyId))
            .Sum(skill => RealValue(skill.BuffPropertyId, skill.Value));
    }

    /// <summary>Beyond the last row, each level adds the same amount.</summary>
    int TrainedSoldierPower(int kind, int level)
    {
        const int last = CR8Soldier.MaxLevel;
        int power = Find<CR8Soldier>(CR8Soldier.IdOf(kind, Math.Min(level, last)))?.Power ?? 0;
        return power + MetaConfig.SoldierPowerParm[0] * Math.Max(0, level - last);
    }

    /// <summary>Returns the value of a cell that contains an attribute id and a value.</summary>
    public static long ValueIn(List<int>? cell) => cell?.ElementAtOrDefault(1) ?? 0;

    static long BonusFor(int attribute, List<int> bonus) => bonus.Count == 2 && bonus[0] % 10 == attribute ? bonus[1] : 0;

    static long Scaled(long value, params List<int>?[] factors) =>
        factors.Select(ValueIn).Where(factor => factor > 0).Aggregate(value, (scaled, factor) => scaled * factor / Whole);
}

/// <param name="SoldierLimit">Number of soldiers that the hero can lead.</param>
public readonly record struct HeroAttributes(
    long Attack, long Defense, long Health, long SoldierLimit, long PowerOfLevel, long PowerOfStars, long PowerOfPieces)
{
    /// <summary>Power of the hero without soldiers, as on the board.</summary>
    public long Power => PowerOfLevel + PowerOfStars + PowerOfPieces;
}

/// <summary>The player's bonuses for soldiers, which determine the power of those who accompany each hero.</summary>
/// <param name="Training">Merge level that the castle allows. Accompanying soldiers have the same level.</param>
/// <param name="Evolution">Returns the strength gained through evolution by type of soldier; .1 is a tenth.</param>
/// <param name="Looks">Strength gained from skins; .1 is a tenth.</param>
public sealed record Escort(int Training, Func<int, double> Evolution, double Looks)
{
    /// <summary>Property that skins increase.</summary>
    public const int LooksProperty = 11000;
}

/// <param name="Skills">Power from skills and equipment.</param>
public readonly record struct HeroPower(long Soldiers, long Evolution, long Level, long Stars, long Skills, long Looks)
{
    public long Total => Soldiers + Evolution + Level + Stars + Skills + Looks;

    public static HeroPower operator +(HeroPower one, HeroPower other) => new(
        one.Soldiers + other.Soldiers, one.Evolution + other.Evolution, one.Level + other.Level, one.Stars + other.Stars,
        one.Skills + other.Skills, one.Looks + other.Looks);
}
