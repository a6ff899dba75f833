namespace Cfg.H;

/// <summary>How paper suns are written, the play credit of this game's own store. Packs cost nothing else, and no money buys any.</summary>
public static class PaperSuns
{
    /// <summary>Stands where other prices have the code of their currency.</summary>
    public const string Currency = "SUN";

    public static string Write(int suns) => $"☀{suns}";
}
