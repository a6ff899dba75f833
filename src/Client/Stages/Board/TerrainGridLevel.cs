namespace Dizi;

/// <summary>The label on a locked tile: the stage that has to be won for it, or the era.</summary>
public sealed class TerrainGridLevel : Component
{
    /// <summary>An unlock value from here on names an era.</summary>
    public const int ChapterBaseCfgId = 10000;

    public Text Label = null!;

    int unlockLevel;

    public int GetUnlockLevel() => unlockLevel;

    public bool IsEraLevel() => unlockLevel >= ChapterBaseCfgId;

    public void SetUnlockLevel(int level)
    {
        unlockLevel = level;
        Label.Value = IsEraLevel()
            ? CChapterReward.EraName(level - ChapterBaseCfgId)
            : $"{level}";
    }
}
