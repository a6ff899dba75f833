namespace Platform;

public static class Folders
{
    /// <summary>Data may be written, Program ships with the game.</summary>
    public static string Data => null!;
    public static string Program => null!;
}
