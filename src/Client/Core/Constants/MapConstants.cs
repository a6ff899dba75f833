/*
 * Holds small, independent groups of fixed values for the map: zoom levels and ids.
 */
namespace Config;

public static class ConfigDefaultZoom
{
    public const float WorldMin = .25f;
    /// <summary>
    /// Unlike .25 and .5, .3 has no exact float value, so compare a zoom with &lt; or &gt; rather
    /// than ==.
    /// </summary>
    public const float CityWorld = .3f;
}

public static class ConfigCityBuildingZoom
{
    public const float Lod0 = .25f;
    public const float Lod1 = .5f;
}

/// <summary>Ids of the player's statistics counters.</summary>
public static class ConfigPlayData
{
    public const int KillEnemy = 12180008;
}

public static class ConfigSpecialTroop
{
    public const int ScoutTroop = 13231001;
}

public static class RocketBaseId
{
    /// <summary>
    /// The five colours have consecutive ids, 15111006 to 15111010.
    /// </summary>
    public const int RocketBaseRed = 15111006;
    public const int RocketBasePruple = 15111007;
    public const int RocketBaseBlue = 15111008;
    public const int RocketBaseYellow = 15111009;
    public const int RocketBaseGreen = 15111010;
}
