using Game.Config;

namespace Cfg.G;

/// <summary>The camp-ties manager fills the fields; they are no columns.</summary>
public partial class CArmybondage
{
    /// <summary>The star tier that the row belongs to, from 1.</summary>
    public int Section;
    public int Progress;

    /// <summary>The sum of <see cref="Effect"/> over the rows before this one.</summary>
    public int LastLvTotalAdd;
    public int TotalAdd;

    /// <summary>Whether the completion has not been shown yet.</summary>
    public bool isNew;

    public bool IsComplete() => Progress >= Num;

    /// <summary>The bonus of whoever stands on this row, in ten-thousandths.</summary>
    public int Bonus => IsComplete() ? TotalAdd : LastLvTotalAdd;
}

public partial class CArmy
{
    /// <summary>A row's id is its kind of soldier times this, plus the merge level.</summary>
    public const int IdsPerKind = 1000;

    /// <summary>Formations name soldiers by their rows. An id above this one is a hero's.</summary>
    public const int LastId = 100_000_000;

    /// <summary>Whether he strikes from afar. Everybody else fights from near.</summary>
    public bool StrikesFromAfar => AtkType == 2;

    /// <summary>The id of the same kind of soldier at another merge level.</summary>
    public int IdAtLevel(int level) => Id - Quality + level;
}

public partial class CArmyDrawMode
{
    const int StarOfBestPools = 4;

    /// <summary>The grade of the first odds; a grade is one merge level.</summary>
    public int FirstGrade => Star == StarOfBestPools ? 1 : 0;

    public int BestGrade => FirstGrade + ProPreview.FindLastIndex(odds => odds > 0);
}

public partial class CR8Skill
{
    /// <summary>The power of row <paramref name="id"/>; above the level limit it is reckoned from <paramref name="meta"/>.</summary>
    public static int GetPower(int id, CR8Skill meta, int level) =>
        level > (int)MetaConfig.SkillMaxLevel ? CalculationPower(meta, level) : CH<CR8Skill>.I(id)?.Power ?? 0;

    public static int CalculationPower(CR8Skill meta, int level) =>
        meta.Power + MetaConfig.SkillPowerParm.ElementAtOrDefault(meta.Quality - 1) * (level - (int)MetaConfig.SkillMaxLevel);
}
