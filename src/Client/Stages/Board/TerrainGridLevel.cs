namespace Dizi;

/// <summary>The label on a locked tile: the number of the stage whose victory opens it, or the era in which it opens.</summary>
public sealed class TerrainGridLevel : Component
{
    /// <summary>An unlock value from here on names an era.</summary>
    public const int ChapterBaseCfgId = 10000;

    const int StageSize = 36, EraSize = 24;

    public Text Label;

    int unlockLevel;

    public int GetUnlockLevel() => unlockLevel;

    public bool IsEraLevel() => unlockLevel >= ChapterBaseCfgId;

    public void SetUnlockLevel(int level)
    {
        unlockLevel = level;
        Label.Value = IsEraLevel() ? CChapterReward.EraName(level - ChapterBaseCfgId) : $"{level}";
        Label.FontSize = IsEraLevel() ? EraSize : StageSize;
    }
}
