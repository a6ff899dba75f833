namespace Platform;

public static class Folders
{
    /// <summary>May be written, and outlives the program.</summary>
    public static string Data { get; internal set; } = "";

    /// <summary>Drawings as pixels, in all the sizes they were shown in.</summary>
    public static string Pictures { get; internal set; } = "";

    /// <summary>What ships with the game.</summary>
    public static string Program { get; internal set; } = "";
}
