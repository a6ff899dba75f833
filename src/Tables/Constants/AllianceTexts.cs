namespace Game.Config;

/// <summary>Minimum and maximum lengths of an alliance's texts.</summary>
public static class AllianceTexts
{
    public const int ShortestTag = 3, LongestTag = 4;
    public const int ShortestName = 3, LongestName = 16;

    /// <summary>Applies to the announcement for members and to the public description.</summary>
    public const int LongestText = 140;
}
