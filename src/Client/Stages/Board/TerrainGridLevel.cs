namespace Dizi;

/// <summary>
/// The label on a locked tile: either the number of the stage that has to be won to unlock it, or the era that unlocks it.
/// </summary>
public sealed class TerrainGridLevel : Component
{
    /// <summary>Unlock values from this one on stand for an era.</summary>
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
