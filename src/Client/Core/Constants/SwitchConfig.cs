/*
 * Names the numbers under which features are switched on or off. A constant is only the key of a
 * switch and says nothing about its state: SHOW_UI_ACCOUNT is 8 whether or not the feature is on.
 * The numbers run from 1 to 42 with gaps, so they can't be used as positions in an array without
 * leaving unused places.
 */
namespace Config;

/// <summary>Ids of feature switches. Those without a row in <see cref="CR8Switch"/> are off.</summary>
public static class SwitchConfig
{
    public const int SHOW_UI_SHOP_BASIC_CHARGE = 1;
    public const int SHOW_UI_CHANGEAVATAR = 2;
    public const int SKILL_ENHANCE_SOLDIER_LEVEL = 3;
    public const int GIFT_MONTHCARD_MERAGE_FUNCTION = 4;
    public const int ADVANCE_MERAGE_CHECK = 5;
    public const int SHOW_UI_SHOP_MONTHCARD = 6;
    public const int SHOW_UI_SOP_HERO_GIFT = 7;
    public const int SHOW_UI_ACCOUNT = 8;
    public const int BattlePassTextFlow = 9;
    public const int BattlePassDisplay = 10;
    public const int Ad_offline_reward = 11;
    public const int Ad_egg_recovery = 12;
    public const int Player_Custom_Avatar = 13;
    public const int Offline_income_world_show = 14;
    public const int NationFlag_CityHall = 15;
    public const int CHARACTER_MANAGE = 16;
    public const int REPORT_SWITCH = 17;
    public const int MUTE_SWITCH = 18;
    public const int Activity = 19;
    public const int ChapterQuest = 20;
    public const int Pop_up_first_package = 21;
    public const int Pop_up_monthly_card = 22;
    public const int Pop_up_special_package = 23;
    public const int Auto_Rally = 24;
    public const int BuffProperty_Tower = 25;
    /// <summary>
    /// The number 26 has no name here.
    /// </summary>
    public const int UNION_HELP_SWITCH = 27;
    public const int AIGuid_SWITCH = 28;
    public const int UNION_TERRITORY_FORTRESS_SHOW_SWITCH = 29;
    public const int UNION_TERRITORY_FLAG_SWITCH = 30;
    public const int Hero_MaxStar_SkillUp = 31;
    public const int Show_ui_vip = 32;
    public const int Vip_store = 33;
    public const int Vip_reward_gift = 34;
    public const int Dragon_InCity = 35;
    public const int LEVEL_SHIELD = 36;
    public const int Purchase_gift_congratulation = 37;
    /// <summary>
    /// Follows 37 directly, as 38 to 41 have no name here. Check the switch table before giving one
    /// of them to a new feature, since a row with that id would already decide its state.
    /// </summary>
    public const int Chronicle = 42;
}
