namespace Cfg.H;

/// <summary>What client and server must know alike of new characters.</summary>
public static class CharacterConst
{
    /// <summary>The most that an account may have on one server.</summary>
    public const int MostPerServer = 2;

    /// <summary>The beginning of the name that clients make up for new players.</summary>
    public const string MadeUpName = "monkey_";
}
