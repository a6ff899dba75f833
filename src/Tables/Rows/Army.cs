using Game.Config;

namespace Cfg.G;

/// <summary>The fields aren't columns of the table; the client sets them.</summary>
public partial class CArmybondage
{
    /// <summary>Number of the row's section, from 1.</summary>
    public int Section;
    public int Progress;

    /// <summary>Total of <see cref="Effect"/> in all previous rows.</summary>
    public int LastLvTotalAdd;
    public int TotalAdd;

    /// <summary>Whether the row is marked as new once it is complete.</summary>
    public bool isNew;

    public bool IsComplete() => Progress >= Num;

    /// <summary>Bonus of a player whose progress has reached this row, in ten-thousandths.</summary>
    public int Bonus => IsComplete() ? TotalAdd : LastLvTotalAdd;
}

public partial class CArmy
{
    /// <summary>A row id consists of the soldier type times this number, plus the merge level.</summary>
    public const int IdsPerKind = 1000;

    /// <summary>Formations contain the row ids of soldiers. Numbers above this one stand for heroes.</summary>
    public const int LastId = 100_000_000;

    /// <summary>Whether the soldier has a ranged attack. All others fight in melee.</summary>
    public bool IsRanged => AtkType == 2;

    /// <summary>Returns the id of the same type of soldier at another merge level.</summary>
    public int IdAtLevel(int level) => Id - Quality + level;
}

public partial class CArmyDrawMode
{
    const int StarOfBestPools = 4;

    /// <summary>Grade that the first entry of the odds stands for. A grade is one merge level.</summary>
    public int FirstGrade => Star == StarOfBestPools ? 1 : 0;

    public int BestGrade => FirstGrade + ProPreview.FindLastIndex(odds => odds > 0);
}

public partial class CR8Skill
{
    /// <summary>Returns the power of row <paramref name="id"/>; above the maximum, calculates it from <paramref name="meta"/>.</summary>
    public static int GetPower(int id, CR8Skill meta, int level) =>
        level > (int)MetaConfig.SkillMaxLevel ? CalculationPower(meta, level) : CH<CR8Skill>.I(id)?.Power ?? 0;

    public static int CalculationPower(CR8Skill meta, int level) =>
        meta.Power + MetaConfig.SkillPowerParm.ElementAtOrDefault(meta.Quality - 1) * (level - (int)MetaConfig.SkillMaxLevel);
}
