/*
 * Gathers fixed integers used for heroes: background, highlight and attribute ids, experience
 * codes, level limits and equipment part numbers. The integers are const, so callers get the value
 * at compile time and must be rebuilt after a change.
 */
namespace Game.Config;

/// <summary>Constants for heroes, mainly display keys.</summary>
public static class HeroConst
{
    public const int HIGHT_LIGHT_BLUE = 16400000;
    public const int HIGHT_LIGHT_GREEN = 16400001;
    public const int HIGHT_LIGHT_PUBPLE = 16400003;
    public const int HIGHT_LIGHT_ORANGE = 16400002;
    /// <summary>
    /// Numbers don't follow the colour order of the names: orange is 18003 and purple 18004. Select
    /// by name, not by offset.
    /// </summary>
    public const int ATTACK_BG_GREEN = 18002;
    public const int ATTACK_BG_BLUE = 18001;
    public const int ATTACK_BG_PURPLE = 18004;
    public const int ATTACK_BG_ORANGE = 18003;
    public const int ATTACK_BG_RED = 18005;
    /// <summary>
    /// The suffix is no offset either: attribute 1 is 18103, but attribute 2 is 18101.
    /// </summary>
    public const int HERO_ATTRIBUTE_2 = 18101;
    public const int HERO_ATTRIBUTE_1 = 18103;
    public const int HERO_ATTRIBUTE_4 = 18102;
    public const int HERO_ATTRIBUTE_3 = 18104;
    public const int HERO_SHOWVIEW_TITLEBG_GREEN = 18202;
    public const int HERO_SHOWVIEW_TITLEBG_BLUE = 18201;
    public const int HERO_SHOWVIEW_TITLEBG_PURPLE = 18204;
    public const int HERO_SHOWVIEW_TITLEBG_ORANGE = 18203;
    public const int HERO_EXP = 75;
    public const int DOG_HERO_EXP = 76;
    public const int SWALLOWING_LOSS = 74;
    public const int MAX_STAR_LV = 15;
    public const int MAX_BASE_LV = 240;
    public const int EQUIP_PART_WEAPON = 1;
    public const int EQUIP_PART_ARMOR = 2;
    public const int EQUIP_PART_SHOE = 3;

    /// <summary>The letters for each quality.</summary>
    public static readonly string[] GRADE_ARR = ["NONE", "C", "B", "A", "S", "SS", "SSR"];
}
