/*
 * Names the item classes as strings, each built with nameof, so the text is exactly the constant's
 * own name: item_rss is "item_rss". Renaming a constant therefore also changes its value, and it
 * would no longer match the class as the data spells it.
 */
namespace Config;

/// <summary>Classes of items. Most of them don't occur in the item table.</summary>
public static class ConfigItemClass
{
    /// <summary>
    /// The result of nameof is a compile-time constant, so these can be used as case labels.
    /// Comparing them with == is case-sensitive.
    /// </summary>
    public const string item_rss = nameof(item_rss);
    public const string item_speedup = nameof(item_speedup);
    public const string item_building_buff = nameof(item_building_buff);
    public const string item_base_upgrade_30 = nameof(item_base_upgrade_30);
    public const string item_fixed_point_teleport = nameof(item_fixed_point_teleport);
    public const string item_random_transmission = nameof(item_random_transmission);
    public const string item_alliance_transmission = nameof(item_alliance_transmission);
    public const string item_asset = nameof(item_asset);
    public const string item_rename = nameof(item_rename);
    public const string item_change_image = nameof(item_change_image);
    public const string item_temporary_queue = nameof(item_temporary_queue);
    /// <summary>
    /// Not every class starts with "item_", so that prefix can't be used to recognize one.
    /// </summary>
    public const string hero_xp = nameof(hero_xp);
    public const string hero_trade_unit = nameof(hero_trade_unit);
    public const string hero_unit = nameof(hero_unit);
    public const string hero_com_xp = nameof(hero_com_xp);
    public const string hero_com = nameof(hero_com);
    public const string hero_com_unit = nameof(hero_com_unit);
    public const string item_buff = nameof(item_buff);
    public const string item_heal = nameof(item_heal);
    public const string city_skin = nameof(city_skin);
}
