/*
 * Maps constant names to placement strings that mix capitalisation styles, so use the constants
 * instead of retyping the strings.
 */
namespace Game.Config;

/// <summary>Placement names for rewarded ads.</summary>
public static class AdTimingConst
{
    public const string EGG_HP = "EggHp";
    public const string PHYSICAL_POWER = "PhysicalPower";
    public const string MERAGE = "merage";
    public const string OFFLINE_REVENUE = "offlineRevenue";
    public const string SHOP = "shop";
    /// <summary>
    /// The string is spelled differently from the constant, so search for both when tracing this
    /// placement.
    /// </summary>
    public const string HETO_TRY = "HeroTry";
    public const string MonthCardPop = "MonthCardPop";
    public const string PowerRecover = "PowerRecover";
    public const string GetCoin = "GetCoin";
    public const string GetDiamond = "GetDiamond";
    public const string GetHero = "GetHero";
    public const string AdEventGame = "AdEventGame";
}
