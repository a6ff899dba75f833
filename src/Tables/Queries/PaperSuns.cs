namespace Cfg.H;

/// <summary>Formats paper suns, the virtual currency that pays for packs in the game's own store. They can't be bought.</summary>
public static class PaperSuns
{
    /// <summary>Used in place of a currency code.</summary>
    public const string Currency = "SUN";

    public static string Write(int suns) => $"☀{suns}";
}
