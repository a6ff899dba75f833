/*
 * Translates the short key of a soldier attribute into its display key and text key.
 */
namespace Config;

public sealed record SoldierAttr(int DisplayKey, string LCName);

public static class ConfigSoldierAttr
{
    /// <summary>
    /// Keys are case-sensitive: "atk" gives 15110252, "ATK" gives null, and so does a null key.
    /// "backcoef" and "atkcoef" give equal records.
    /// </summary>
    public static SoldierAttr? Info(string key) => key switch
    {
        "power" => new(15110251, "LC_SOLDIER_soldier_attribute_power"),
        "atk" => new(15110252, "LC_SOLDIER_soldier_attribute_atk"),
        "def" => new(15110253, "LC_SOLDIER_soldier_attribute_def"),
        "hp" => new(15110254, "LC_SOLDIER_soldier_attribute_hp"),
        "load" => new(15110255, "LC_SOLDIER_soldier_attribute_load"),
        "speed" => new(15110256, "LC_SOLDIER_soldier_attribute_speed"),
        "backcoef" or "atkcoef" => new(15110257, "LC_SOLDIER_soldier_attribute_durable"),
        _ => null,
    };
}
