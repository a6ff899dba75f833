namespace Platform;

/// <summary>The locations of the program's files.</summary>
public static class Folders
{
    /// <summary>The only folder that the program writes to: its settings, saved games and caches.</summary>
    public static string Data { get; internal set; } = "";

    /// <summary>The cache of rasterised drawings, in every size in which they were shown.</summary>
    public static string Pictures { get; internal set; } = "";

    /// <summary>The files that ship with the game.</summary>
    public static string Program { get; internal set; } = "";
}
