namespace Game.Config;

/// <summary>How many letters each text of an alliance has.</summary>
public static class AllianceTexts
{
    public const int ShortestTag = 3, LongestTag = 4;
    public const int ShortestName = 3, LongestName = 16;

    /// <summary>Of the announcement to members, and of what the alliance says about itself to others.</summary>
    public const int LongestText = 140;
}
