namespace Game.Config;

/// <summary>Rows of <see cref="CPower"/>.</summary>
public static class PowerConst
{
    public const int HERO_POWER = 12141005;
    public const int SOLDIER_POWER = 12141001;
    public const int SCIENCE_POWER = 12141003;
    public const int TOTAL_POWER = 12141008;

    /// <summary>Properties that count towards the power of skills.</summary>
    public static readonly IReadOnlyList<int> SKILL_BUFF_POWER = [11000, 11001, 11002, 11003, 11004, 21000, 21001, 21002, 21003, 21004];
}
