using Game.Config;

namespace Cfg.H;

// What a hero is worth. The server fights and pays by it, and every window shows it.
public sealed partial class TableSet
{
    /// <summary>The last digit of the id of an attribute, or of the property that raises it.</summary>
    const int HeroAttack = 1, HeroDefense = 2, HeroHealth = 3;

    const int Whole = 10000;

    /// <summary>A hero's figures follow from level, stars and equipment.</summary>
    /// <param name="equips">The worn pieces by their rows; 0 is none.</param>
    public HeroFigures FiguresOf(CR8Hero hero, int level, int awakeLevel = 0, IEnumerable<int>? equips = null)
    {
        var basis = HeroStats(hero, level);
        var step = Find<CR8HeroLv>(level);
        var star = Find<CR8HeroEvolution>(hero.StarRating);
        var awake = Find<CR8HeroAdvEvolution>(awakeLevel);
        var worn = (equips ?? []).Select(Find<CR8HeroEquip>).OfType<CR8HeroEquip>().ToList();
        long plainAttack = basis?.HeroAtk ?? FigureIn(step?.Atk);
        long plainHealth = basis?.HeroHP ?? FigureIn(step?.Hp);

        long bareAttack = Scaled(plainAttack, star?.Atk, awake?.Atk);
        long bareHealth = Scaled(plainHealth, star?.Hp, awake?.Hp);
        long bareDefense = Scaled(FigureIn(step?.Def), star?.Def, awake?.Def);
        long attack = Dressed(bareAttack, HeroAttack, worn);
        long health = Dressed(bareHealth, HeroHealth, worn);
        long defense = Dressed(bareDefense, HeroDefense, worn);

        long ofLevel = basis?.Power ?? FigureIn(step?.Power);
        long ofStars = StarPower(hero, ofLevel, hero.StarRating + awakeLevel, step: 0);

        // Pieces add as much to the power as to attack and health on average.
        double attackGrowth = (double)attack / Math.Max(bareAttack, 1);
        double healthGrowth = (double)health / Math.Max(bareHealth, 1);
        double growth = (attackGrowth + healthGrowth) / 2;
        long ofPieces = (long)((ofLevel + ofStars) * (growth - 1));
        return new(attack, defense, health, FigureIn(step?.SoldierLimit), ofLevel, ofStars, ofPieces);
    }

    /// <summary>Health, attack and power of a player's hero; null for a level that the table lacks.</summary>
    public CR8HeroAttribute? HeroStats(CR8Hero hero, int level)
    {
        var groups = Index(static tables => new RowGroups<CR8HeroAttribute>(tables, row => row.HeroAttribute));
        return groups[hero.HeroAttributeId]?.Find(row => row.HeroLevel == level);
    }

    /// <summary>An attribute's value with what the worn pieces and their suits add to it.</summary>
    long Dressed(long value, int attribute, List<CR8HeroEquip> worn)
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

    /// <summary>What the worn pieces add together. A piece counts for the lower suits as well.</summary>
    public IEnumerable<List<int>> SuitBonuses(IEnumerable<CR8HeroEquip> worn)
    {
        // A cell without a bonus has fewer numbers than a property and its value.
        const int filledCell = 2;
        int[] suits = [.. worn.Select(piece => piece.SuitId).OrderDescending()];

        if (suits.Length > 1 && Find<CR8HeroEquipSuit>(suits[1])?.Attribute2 is { Count: filledCell } ofTwo)
            yield return ofTwo;
        if (suits.Length > 2 && Find<CR8HeroEquipSuit>(suits[2])?.Attribute3 is { Count: filledCell } ofThree)
            yield return ofThree;
    }

    /// <summary>Whether a hero rises step by step. Most rise by whole stars, into another row.</summary>
    public static bool HasStarSteps(CR8Hero hero) => hero.StarStageCost.Exists(cost => cost != "0");

    /// <summary>What stars add to the power that a hero's level brings. Each step brings an equal share of the next star.</summary>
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

    /// <summary>Where all of a hero's power comes from: he himself, and the few soldiers whom he always has with him.</summary>
    public HeroPower PowerOf(CR8Hero hero, HeroFigures figures, Escort escort)
    {
        long soldiers = (long)(MetaConfig.HeroInitialSoldierNum * TrainedSoldierPower(hero.SoldiersType, escort.Training));
        long evolution = (long)(escort.Evolution(hero.SoldiersType) * soldiers);
        long ofSkills = (long)(PassiveStrength(hero) * (soldiers + evolution)) + figures.PowerOfPieces;
        long ofLooks = (long)(escort.Looks * (soldiers + evolution));
        return new(soldiers, evolution, figures.PowerOfLevel, figures.PowerOfStars, ofSkills, ofLooks);
    }

    /// <summary>The strength that a hero's passive skills give to his soldiers: .1 is a tenth.</summary>
    double PassiveStrength(CR8Hero hero)
    {
        var unlocked = hero.SkillUnlock.Take(hero.StarRating + 1);
        var passive = unlocked.Where(id => id != hero.ActiveSkill).Select(Find<CR8HeroPassiveSkill>).OfType<CR8HeroPassiveSkill>();
        return passive
            .Where(skill => PowerConst.SKILL_BUFF_POWER.Contains(skill.BuffPropertyId))
            .Sum(skill => RealValue(skill.BuffPropertyId, skill.Value));
    }

    /// <summary>Beyond the last row each level adds the same.</summary>
    int TrainedSoldierPower(int kind, int level)
    {
        const int last = CR8Soldier.HighestLevel;
        int power = Find<CR8Soldier>(CR8Soldier.IdOf(kind, Math.Min(level, last)))?.Power ?? 0;
        return power + MetaConfig.SoldierPowerParm[0] * Math.Max(0, level - last);
    }

    /// <summary>Cells of figures are pairs of an attribute id and a value.</summary>
    public static long FigureIn(List<int>? cell) => cell?.ElementAtOrDefault(1) ?? 0;

    static long BonusFor(int attribute, List<int> bonus) => bonus.Count == 2 && bonus[0] % 10 == attribute ? bonus[1] : 0;

    static long Scaled(long value, params List<int>?[] factors) =>
        factors.Select(FigureIn).Where(factor => factor > 0).Aggregate(value, (scaled, factor) => scaled * factor / Whole);
}

/// <param name="SoldierLimit">How many soldiers the hero can lead.</param>
public readonly record struct HeroFigures(
    long Attack, long Defense, long Health, long SoldierLimit, long PowerOfLevel, long PowerOfStars, long PowerOfPieces)
{
    /// <summary>The power of the hero alone, as he stands on the board.</summary>
    public long Power => PowerOfLevel + PowerOfStars + PowerOfPieces;
}

/// <summary>What a player knows of soldiers. It decides what those are worth whom each hero has with him.</summary>
/// <param name="Training">The merge level up to which the castle trains.</param>
/// <param name="Evolution">The strength that a kind has gained: .1 is a tenth.</param>
/// <param name="Looks">The strength that the looks of city and field add: .1 is a tenth.</param>
public sealed record Escort(int Training, Func<int, double> Evolution, double Looks)
{
    /// <summary>The property that looks raise.</summary>
    public const int LooksProperty = 11000;
}

/// <param name="Skills">The power of the skills and of what the hero wears.</param>
public readonly record struct HeroPower(long Soldiers, long Evolution, long Level, long Stars, long Skills, long Looks)
{
    public long Total => Soldiers + Evolution + Level + Stars + Skills + Looks;

    public static HeroPower operator +(HeroPower one, HeroPower other) => new(
        one.Soldiers + other.Soldiers, one.Evolution + other.Evolution, one.Level + other.Level, one.Stars + other.Stars,
        one.Skills + other.Skills, one.Looks + other.Looks);
}
