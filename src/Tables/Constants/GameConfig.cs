/*
 * Collects values that otherwise unrelated features look up, grouped by the comments between them.
 * Many of the integers are ids and not amounts, so arithmetic on them makes no sense. The flags
 * are static and therefore shared by the whole process; they start as false, and setting one
 * notifies nobody, so readers have to poll it. Constants are compiled into their users, while the
 * colours at the end are read at run time.
 */
namespace Game.Config;

/// <summary>Constants for various features, and three global flags of the client.</summary>
public static class GameConfig
{
    /// <summary>Whether the application is paused.</summary>
    public static bool IsAppRunBackground { get; set; }

    /// <summary>True from the connection to the gateway until the game starts.</summary>
    public static bool IsLoading { get; set; }

    /// <summary>Makes the window with the areas of the alliance war select an area. Nothing sets it.</summary>
    public static bool IS_AUTO_SELECT_AREA_INFO { get; set; }

    // Time and unit factors
    public const float GAME_TIME_MILLISECOND_TO_SECOND = 0.001f;
    /// <summary>
    /// Seconds per minute: multiply minutes by it to get seconds, or divide seconds by it to get
    /// minutes. With the next factor, an hour is 60 * 60 = 3600 seconds.
    /// </summary>
    public const int GAME_TIME_SECOND_TO_MINUTE = 60;
    public const int GAME_TIME_MINUTE_TO_HOUR = 60;
    /// <summary>
    /// Turns integers that count thousandths into fractions, for example 1500 into 1.5.
    /// </summary>
    public const float GAME_INT_TO_FLOAT = 0.001f;
    /// <summary>
    /// The inverse of GAME_INT_TO_FLOAT, and the two must change together: 1.5 * 1000 gives 1500
    /// again.
    /// </summary>
    public const int GAME_FLOAT_TO_INT = 1000;
    /// <summary>
    /// Compare this with a squared distance, which saves the square root; it corresponds to a
    /// distance of 0.1.
    /// </summary>
    public const float CALCULATE_DIS_MIN_ERROR_SQUARE = 0.01f;

    // Soldier levels
    public const int GET_SOLDIER_LEVEL = 10000;
    public const int GET_SOLDIER_LEVEL_MAX = 1000;
    public const int GAME_SOLDIER_LEVEL_USE_CONFIG = 10;

    // Game levels
    public const int GAME_LELVE_USE_CONFIG = 100;
    public const int GAME_BOSS_LEVEL_FLAG = 5;
    public const int GAME_LEVEL_SHOW_COMMON = 2;
    public const int GAME_LEVEL_FIRSTLEVEL = 0;
    public const int GAME_LEVEL_SHOWFIRSTLEVEL = 2;
    public const int GAME_LEVEL_SHOWLEVEL_NODES = 10;
    public const int LimitLevelMax = 9999;

    // Level-node pictures
    public const int LEVEL_NODES_BIGIMG = 17000000;
    /// <summary>
    /// The picture ids run without gaps from 17000000 to 17000005, with the two TEN variants last.
    /// </summary>
    public const int LEVEL_NODES_SMALLIMG = 17000001;
    public const int LEVEL_NODES_BOSSSMALLIMG = 17000002;
    public const int LEVEL_NODES_BOSSBIGSMALLIMG = 17000003;
    public const int LEVEL_NODES_BOSSSMALLIMG_TEN = 17000004;
    public const int LEVEL_NODES_BOSSBIGSMALLIMG_TEN = 17000005;
    public const string UIATLAS = "MainView";

    // Way points
    public const int MONSTER_ENTER_MAP_DOOR_WAY_POINT_ID = 1;
    public const int MONSTER_ENTER_MAP_SECOND_WAY_POINT_ID = 2;

    // Hero colours (RGBA hex text)
    public const string HERO_GHOST_COLOR = "FFFFFF66";
    /// <summary>
    /// The last two digits are the opacity. FF is opaque, whereas the 66 of the ghost colour is 102
    /// of 255, or 40 percent.
    /// </summary>
    public const string HERO_COMMON_COLOR = "FFFFFFFF";

    // Alliance war area
    public const int ALLIANCE_WAR_AREA_WIDTH_COUNT = 15;
    /// <summary>
    /// Together with the width, this makes a grid of 15 * 15 = 225 areas.
    /// </summary>
    public const int ALLIANCE_WAR_AREA_HEIGHT_COUNT = 15;
    public const int ALLIANCE_WAR_AREA_SIZE = 480;
    public const string ALLIANCE_WAR_TERRITORY_LIST_TIPS_RED = "Alliance_War_Territory_List_Tips_Red";

    // Property ids
    public const int GatherGoldBuffSpeedUpId = 21028;
    public const int AllianceGoldSpeedBuffId = 30002;
    public const int AllianceTerritoryGoldSpeedBuffId = 30026;
    public const int AllianceGiftLimitBuffId = 30019;
    public const int AllianceMarchSpeedBuffId = 30001;
    public const int MonthCardBuffSpeedUpId = 11006;
    public const int TechBuffTroopSpeedUpId = 51015;
    public const int HeroSpeedUpBuffId = 21006;
    public const int PROP_RECOVER_ACTION_POINT = 11509;
    public const int PROP_CITY_UPCOIN_DEC = 11510;
    public const int PROP_EVO_UPCOIN_DEC = 11511;
    public const int PROP_TECH_UPCOIN_DEC = 11512;
    public const int PROP_ALL_UPCOIN_DEC = 11513;
    public const int PROP_RECRUITING_SPEED = 51013;
    /// <summary>
    /// The four protection properties have consecutive ids, one for each resource.
    /// </summary>
    public const int PROP_PROTECT_GOLD = 50011;
    public const int PROP_PROTECT_FARM = 50012;
    public const int PROP_PROTECT_WOOD = 50013;
    public const int PROP_PROTECT_CRYSTAL = 50014;
    public const int PROP_OFFLINE_MAX = 51003;
    public const int PROP_OFFLINE_ADD = 51004;
    /// <summary>
    /// The maximum, the current value and the recovery are three separate properties, with ids
    /// 51000 to 51002.
    /// </summary>
    public const int PROP_Castle_DurabilityMax = 51000;
    public const int PROP_Castle_Durability = 51001;
    public const int PROP_Castle_DurabilityRecover = 51002;
    /// <summary>
    /// Lies between PROP_RECRUITING_SPEED (51013) and TechBuffTroopSpeedUpId (51015), although it
    /// is listed apart from them.
    /// </summary>
    public const int STUDY_SPEED_UP = 51014;
    public const int PROP_ARENA_TICKETS = 51039;

    // Reward bubble and draw-card animation
    public const int LV_BUBBLE_INTERNAL = 559;
    public const int DRAWCAED_ROTATE_SPEED = 567;
    public const int DRAWCAED_FLYUP_SPEED = 566;
    public const float DRAWCAED_ROTATE_TIME_TURN = 0.4f;
    public const float DRAWCAED_ROTATE_TIME_TURN_Ten = 0.5f;
    /// <summary>
    /// An int, like the next one, unlike the other times here, so dividing it by another int
    /// truncates: 1 / 2 is 0.
    /// </summary>
    public const int DRAWCAED_ROTATE_TIME_FLYUP = 1;
    public const int DRAWCAED_ROTATE_TIME_SHINE = 2;
    public const float DRAWCAED_ROTATE_TIME_SKIP = 0.6f;

    // Mail
    public const int MAIL_COORDINATE_HYPERLINK = 638;
    public const int MAIL_AUUTO_OPEN = 639;

    public static readonly Color SelfMarchLineColor = new(0, 1, 0);
    /// <summary>
    /// Channels are divided by 255 here, not by 256 as in ColorConst, so the same numbers give
    /// slightly different colours there.
    /// </summary>
    public static readonly Color AllyMarchLineColor = new(75 / 255f, 166 / 255f, 230 / 255f);
    public static readonly Color EnemyMarchLineColor = new(1, 0, 0);
}
