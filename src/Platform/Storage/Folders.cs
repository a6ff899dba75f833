namespace Platform;

/// <summary>The locations of the program's files.</summary>
public static class Folders
{
    /// <summary>The folder for what the program saves, such as settings and saved games.</summary>
    public static string Data { get; internal set; } = "";

    /// <summary>The folder for the cache of rasterised drawings.</summary>
    public static string Pictures { get; internal set; } = "";

    /// <summary>The folder of the game's content.</summary>
    public static string Program { get; internal set; } = "";
}
