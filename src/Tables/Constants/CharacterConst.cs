namespace Cfg.H;

/// <summary>Constants for new characters that client and server share.</summary>
public static class CharacterConst
{
    /// <summary>Maximum number of characters per account on one server.</summary>
    public const int MaxPerServer = 2;

    /// <summary>Prefix of the names that clients generate for new players.</summary>
    public const string GeneratedNamePrefix = "monkey_";
}
