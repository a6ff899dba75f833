namespace Game.Config;

/// <summary>Minimum and maximum lengths of an alliance's texts.</summary>
public static class AllianceTexts
{
    public const int MinTagLength = 3, MaxTagLength = 4;
    public const int MinNameLength = 3, MaxNameLength = 16;

    /// <summary>Applies to the announcement for members and to the public description.</summary>
    public const int MaxTextLength = 140;
}
