/*
 * Supplies the tuning numbers, ids, colours and prices that other code reads, with no logic beyond
 * building price entries. Costs and rewards are lists of Amount, each entry a type, an id and a
 * value, built through Of or its shortcut Diamonds. Static initialisers run from top to bottom
 * within a source file, so a field derived from another has to stand below it, as the territory
 * colours do. Readonly fixes only the reference: the arrays, lists and entries are shared by their
 * readers, so copy them before changing or scaling anything.
 */
using Amount = Cfg.ConstConfig.CValTypId_isi;

namespace Game.Config;

/// <summary>Tuning values for all features. Many integers are stored as floats. Times are in seconds unless noted otherwise.</summary>
public static partial class MetaConfig
{
    // Stages
    /// <summary>The highest merge level.</summary>
    public static readonly int Army_MaxStar = 15;

    /// <summary>Era required to merge soldiers of level 10, 11 and so on.</summary>
    public static readonly int[] Army_Compose_Limit = [1, 1, 2, 2, 2];

    public static readonly float MaxCoin_LevelFail_Base = 202500;
    public static readonly float MaxCoin_LevelFail_Ratio = 2500;
    public static readonly float MaxEXP_LevelFail_Base = 120000;
    public static readonly float MaxEXP_LevelFail_Ratio = 1480;
    /// <summary>
    /// Unlike the static readonly fields, a const is copied into the calling code at compile time,
    /// so assemblies that use it must be rebuilt after a change.
    /// </summary>
    public const int AutoFightsPerDay = 20;
    public static readonly int[] Unlock_Leve_Next_Fte = [10, 20, 30];
    public static readonly int[] Level_Recruit_Fte = [5, 13, 18, 23];
    /// <summary>
    /// A single id, although the neighbouring Fte fields are arrays of levels.
    /// </summary>
    public static readonly int Mercenary_Recruitment_Fte = 17001;

    /// <summary>Pairs of a stage and the soldier that is shown as new there.</summary>
    public static readonly int[] New_Army_Show = [5, 107001, 10, 111002, 15, 105003, 25, 106004];

    public static readonly float Stage_Level_Colse = 1.5f;

    // Heroes
    public static readonly float HeroLotteryNormalSingle = 250;
    /// <summary>
    /// Stored on its own rather than computed. It now equals ten single draws (10 × 250 = 2500), so
    /// changing the single price alone breaks that ratio.
    /// </summary>
    public static readonly float HeroLotteryNormalTen = 2500;
    public static readonly float HeroLotterySeniorSingle = 500;
    public static readonly float HeroLotterySeniorTen = 10000;
    /// <summary>
    /// Ten minutes, in seconds. HeroLotterySeniorFreeCDTimes is in minutes, so the two can't go
    /// through the same conversion.
    /// </summary>
    public static readonly float Free_Recruit_CD = 600;

    /// <summary>Era that unlocks each of the daily free draws from the normal hero pool.</summary>
    public static readonly int[] Free_Recruit_Times = [0, 0, 1, 2];

    public static readonly int[] SoldierPowerParm = [170];
    /// <summary>
    /// A fraction (0.5 is half), not to be confused with the integer code
    /// HeroConst.SWALLOWING_LOSS.
    /// </summary>
    public static readonly float SwallowingLoss = 0.5f;
    /// <summary>
    /// Five entries, so valid indexes are 0 to 4. The values don't rise throughout: the last, 100,
    /// is below the 2000 before it, so a search that relies on ascending order would go wrong.
    /// </summary>
    public static readonly int[] QualityExp = [30, 100, 500, 2000, 100];
    public static readonly int[] DogQualityExp = [1, 2, 3, 4, 5];
    public static readonly float recoverAdTime = 3600;
    public static readonly float recoverVlaue = 0.05f;
    public static readonly float HeroInitialSoldierNum = 6;
    public static readonly float Hero_BackpackBuyNum = 5;
    /// <summary>
    /// A multiple of Hero_BackpackBuyNum: 20 steps of 5 make exactly 100. Keep it divisible if the
    /// step changes, or whole steps can't land on it.
    /// </summary>
    public static readonly float Hero_BackpackBuyNumMax = 100;
    public static readonly float Hero_Symbiosis_Moveout_Diamond = 100;
    /// <summary>
    /// An id stored as a float. It is small enough to be exact, but needs a cast to int before it
    /// can index a table keyed by integers.
    /// </summary>
    public static readonly float Hero_Symbiosis_Avatar = 1010009;
    public static readonly float Altar_Num_Max = 100;
    public static readonly float Altar_Cooldown_Time = 24; // hours
    public static readonly float Altar_Cooldown_Diamondnum = 0.275f;
    public static readonly float Altar_Second_Num = 5;
    /// <summary>
    /// Costs 1250 of item 20010002, whereas Altar_Buy_Cost2 is in diamonds. The entry's type
    /// decides which balance the id refers to.
    /// </summary>
    public static readonly List<Amount> Altar_Buy_Cost1 = [Of("item", 20010002, 1250)];
    public static readonly List<Amount> Altar_Buy_Cost2 = [Diamonds(5000)];
    public static readonly List<Amount> Hero_Level_Return_Resource = [Diamonds(20)];
    public static readonly int[] Hero_Starup_All_Star = [1, 2];
    public static readonly int[] Hero_4Starup_All_Star = [3, 4];
    public static readonly int[] Hero_Equ_Have = [2001001, 2002001, 2003001];

    /// <summary>Minutes between free senior draws.</summary>
    public static readonly float HeroLotterySeniorFreeCDTimes = 1440;

    public static readonly float Hero_UpPermin_2 = 79;
    public static readonly float Hero_UpPermin_3 = 10;

    // City, era and tech
    /// <summary>Hours after which idle income stops accumulating, without bonuses.</summary>
    public static readonly float OnHookStorageCubage = 12;

    public static readonly float CastleLevelupNoLimit = 9999;
    /// <summary>
    /// Not the end of skill power: SkillPowerParm adds power per level above this. A skill of
    /// quality 1 at level 52 is two levels above, which gives 2 × 10000 = 20000. Changing this
    /// value moves the point where that growth starts.
    /// </summary>
    public static readonly float SkillMaxLevel = 50;
    public static readonly float Get_Quest_Diamond = 25;
    public static readonly float CastleDurabilityValue = 5;
    public static readonly float CastleDurabilityRecoverTime = 3600;
    public static readonly float InitialTrainingLevel = 1;
    public static readonly int MaxPowerStage = 1000;
    public static readonly int[] Tech_addval = [10, 1, 1];
    public static readonly int NewbieProtectLevel = 11;
    /// <summary>
    /// Independent of Player_change_name_cost, which happens to have the same value. Changing one
    /// leaves the other as it is.
    /// </summary>
    public static readonly float Drangon_change_name_cost = 500;
    public static readonly float Reserve_Num_Base = 80;

    // World map, marches and rallies
    public static readonly float TroopsMovingSpeed = 10;
    public static readonly float RallyMovingSpeed = 30;
    /// <summary>
    /// The id equals RecoverType.Stamina, written as a literal. If the id changes there, it must be
    /// changed in these lists too.
    /// </summary>
    public static readonly List<Amount> PveCostEnergy = [Of("recover", 11171002, 20)];
    /// <summary>
    /// The zero amount keeps an entry in the list, so code that reads the first entry still finds a
    /// type and an id. An empty list would make that access throw.
    /// </summary>
    public static readonly List<Amount> PvpCostEnergy = [Of("recover", 11171002, 0)];
    public static readonly List<Amount> SpyCostEnergy = [Of("recover", 11171002, 1)];
    public static readonly float SpyInfomationSaveTime = 300;
    public static readonly int[] NpcTroopReward = [200, 5, 100000];
    public static readonly float RallyPlayerNum = 5;
    public static readonly float ScoutMaxLV = 10000;
    public static readonly float LvProtectLimit = 100;
    public static readonly float LvProtectPara = 10000;
    /// <summary>
    /// Item ids stored as floats stay exact here because a float represents every whole number up
    /// to 16777216. An id above that could be rounded to a neighbouring one.
    /// </summary>
    public static readonly float NormalTeleportItemID = 11114417;
    public static readonly float UnionTeleportItemID = 11114418;
    public static readonly int[] UnionWarGatherRankSpeedUp = [200, 150, 120];
    /// <summary>
    /// Uses id 11171006 rather than the stamina id 11171002 of PveCostEnergy, so it counts against
    /// a different balance.
    /// </summary>
    public static readonly List<Amount> RallyInitiateAPExtra = [Of("recover", 11171006, 1)];
    public static readonly List<Amount> RallyJoinAPExtra = [Of("recover", 11171006, 0)];
    public static readonly float RallyJoinMaxTimes = 50;
    public static readonly float MaxRallyMonsterNum = 5;
    public static readonly int[] RallyBoxDisplay = [13, 14, 17, 21, 27];
    public static readonly float AutomaticRallyEffectiveTime = 8; // hours
    public static readonly int CoordinateRecordsWordNum = 30;
    public static readonly int[] Map_Click_AutoOffset = [320, 760];
    public static readonly int Monster_Resume_Countdown = 600;
    public static readonly float UNION_remote_rallying_limit = 10; // minutes

    /// <summary>One colour for each alliance of neighbours. tools/art uses the same ones for their buildings.</summary>
    static readonly string[] territoryColors =
    [
        "#CB3A2D", "#3B8488", "#835A78", "#E5823A", "#2D4756", "#F0B73E", "#9C6742", "#D3E0D6", "#211719", "#70665A",
    ];

    /// <summary>Contains the colour in place of the type.</summary>
    public static readonly List<Amount> Union_territory_color = [.. territoryColors.Select(color => Of(color, 0, 0))];

    /// <summary>
    /// The same list object as Union_territory_color, not a copy, so a change through one name
    /// shows through the other. It must stay below that field, because initialisers run in textual
    /// order and it would otherwise be null. For the same reason territoryColors has to come before
    /// both.
    /// </summary>
    public static readonly List<Amount> UnionWarColor = Union_territory_color;
    public static readonly float Player_max_march_count = 5;
    public static readonly int Monster_Kill_Reward = 760000;
    public static readonly float Monster_Kill_Reward_Daily_Limit = 3;

    // Alliance
    public static readonly List<Amount> create_union_cost_coin = [Diamonds(200)];
    public static readonly int UnionWarBuildingNum = 8;
    /// <summary>
    /// As in Union_territory_color, the colour string takes the place of the type, and id and value
    /// are zero. Don't pass such entries to code that expects an asset type.
    /// </summary>
    public static readonly List<Amount> UnionWarAllianceColor = [Of("#000099", 0, 0)];
    public static readonly int UnionOpenRecruitGems = 200;
    public static readonly int UnionBoardGems = 0;
    public static readonly float UnionBoardCDTimes = 30;
    public static readonly int[] OfflineRallyType = [2, 4, 6];
    public static readonly float AllianceHelpPointsPerSecond = 5;
    public static readonly float AllianceHelpAllyPoints = 100;
    public static readonly float AllianceHelpApplyTimes = 3;
    public static readonly float Fast_Impeach_Level = 100;
    /// <summary>
    /// Scales with the level: a leader's castle of level 30 contributes 30 × 0.1 = 3 hours.
    /// Fast_Impeach_Time_Basic is in hours too, so the two need no conversion between them.
    /// </summary>
    public static readonly float Fast_Impeach_Time_Para = 0.1f; // hours per level of the leader's castle
    public static readonly float Fast_Impeach_Time_Basic = 5; // hours
    public static readonly int KingWar_King_ID = 100;
    public static readonly int[] Auto_Kickout_Time_Setting = [24, 32, 48, 72]; // hours
    public static readonly float Union_territory_base_build_spd = 0.1f;
    public static readonly float Union_Silver_Exchange_Param = 0.1f;
    public static readonly int Mobilization_Quests_Num_Basic = 20;
    public static readonly int Mobilization_Quests_Refresh_Gems = 5;
    public static readonly float Mobilization_Rank_Demand_Score = 1000;
    public static readonly float Mobilization_Castle_Request = 9;
    public static readonly float Official_Class_Min = 4;
    /// <summary>
    /// Equal to Official_Class_Min, so an inclusive range between them contains only class 4. The
    /// minimum is a float and this is an int.
    /// </summary>
    public static readonly int Official_Class_Max = 4;

    /// <summary>In milliseconds.</summary>
    public static readonly int Union_NPCWar_Recover_Interval = 28800000;

    public static readonly float Alliance_Technology_Red_Dot = 5;

    // Chat, friends and mail
    public static readonly float ChatMassageShowTime = 20;
    public static readonly float ChatCDTimesWorld = 5;
    public static readonly float ChatCDTimesAlliance = 1;
    public static readonly float CrossServeChatLimit = 72; // hours
    public static readonly float CrossServeChatCD = 5;
    public static readonly float CrossChatFreeTimes = 8;
    public static readonly float MaxBlockPlayerNum = 50;
    public static readonly float PrivateChatCreateChatroomCntLimit = 200;
    public static readonly float FriendMaxNum = 100;
    public static readonly float BattleReportSavingNum = 100;
    /// <summary>
    /// Ids repeat (18005 and 18007 occur twice each), so an id can't be traced back to a single
    /// position.
    /// </summary>
    public static readonly int[] Postmark_ID_Group = [18007, 18006, 18005, 18005, 18007, 18002, 18001, 18003, 18009];
    public static readonly int[] Battle_Report_Draw_IDGroup = [17111615];

    // Shop, ads and offline revenue
    public static readonly float idleMaxTime = 36000;
    /// <summary>
    /// Half of the 20 stamina in PveCostEnergy, so two of these cover one such cost.
    /// </summary>
    public static readonly List<Amount> AddEnergy = [Of("recover", 11171002, 10)];
    public static readonly float fullopenstage = 20;
    public static readonly float fullstage = 10;
    public static readonly float fullwaittime = 600;
    public static readonly float ADShopCoin = 2;
    public static readonly float ADShopGems = 3;
    public static readonly int ItemstoreID = 22;
    public static readonly float GatherHeroCDTimes = 0;
    public static readonly int OfflineQueenLimit = 8;
    public static readonly int[] OfflineCapacityUpgrade = [1500000, 3000000, 5000000, 8000000, 10000000];
    /// <summary>
    /// Has five entries, like OfflineCapacityUpgrade, and starts with 0. Where one index is used
    /// for both, add or remove entries in both together, or the shorter array throws.
    /// </summary>
    public static readonly int[] OfflineCapacityPrice = [0, 107001, 107002, 107003, 107004];
    public static readonly float ADGoldReduceStage = 100;
    public static readonly float Monthly_Card_Renew_Limit = 90; // days

    /// <summary>Number of nest-guard treasures that can be used per day.</summary>
    public static readonly float Maximum_Use_Of_Guard_Treasure = 15;

    /// <summary>
    /// The rate is rounded: 60 minutes give 60 × 1.6667 = 100.002, slightly above 100. Rounding up
    /// would make that 101, so the choice of rounding matters.
    /// </summary>
    public static readonly float Timechest_diamond_exchange = 1.6667f; // per minute
    public static readonly float Timechest_gold_exchange = 100; // per minute
    public static readonly int[] OfflineLimitQueenUnlockPrice = [2000, 5000, 10000, 20000];
    /// <summary>
    /// Multiply by elapsed milliseconds: 1000 ms give 10 gold, and an hour gives 36000. Passing
    /// seconds would yield a thousandth of that.
    /// </summary>
    public static readonly float GatherSpeed = 0.01f; // gold per millisecond
    public static readonly float OfflineQueenOpen = 5;
    public static readonly float MergeNOADType = 1;

    // Defence, arena and city wall
    public static readonly float CastleDurabilityGemCost = 100;
    public static readonly int[] EvolutionMaxValue = [1200, 30, 15];
    public static readonly int[] City_Wall_Appoint_Hero_Need = [3, 5];
    public static readonly float Arena_Battle_Record_Limit = 10;
    public static readonly float Arena_Season_Waiting_Period = 3600;
    public static readonly List<Amount> Arena_Challenge_Win_keys_Weak_Rival = [Of("item", 20010004, 2)];
    public static readonly List<Amount> Arena_Challenge_Win_keys_Unknown_Rival = [Of("item", 20010004, 4)];
    public static readonly float Arena_Daily_Free_Challenge_Times = 5;
    /// <summary>
    /// Paid with item 20010004, the same one the win rewards grant. A win against an unknown rival
    /// gives 4 and covers one chest; against weak rivals at 2 each, it takes two wins. Changing
    /// either amount shifts this balance.
    /// </summary>
    public static readonly List<Amount> Arena_Chest_Open_Consume = [Of("item", 20010004, 4)];
    public static readonly List<Amount> Arena_Chest_Rare_Reward =
    [
        Diamonds(50), Of("item", 5005010, 60), Of("item", 20010001, 15), Of("item", 3140003, 1), Of("item", 3130004, 1),
    ];
    public static readonly List<Amount> Arena_Chest_General_Reward =
    [
        Of("vm", 11151010, 100), Of("item", 3100002, 1), Of("item", 3150002, 1), Of("item", 3160002, 1), Of("item", 3170002, 1),
    ];
    public static readonly List<Amount> Arena_Challenge_Win_keys_Strong_Rival = [Of("item", 20010004, 3)];
    /// <summary>
    /// Item 20010003, a different one from the 20010004 that chests consume.
    /// </summary>
    public static readonly List<Amount> Arena_Ticket_Cost = [Of("item", 20010003, 1)];

    // Activities
    public static readonly int Calendar_order = 999999;
    public static readonly int[] ChronicleSpecialDeal = [1, 4, 5];
    /// <summary>
    /// Two entries, while Wheel_of_Fortune_Use_First has one, so index 1 is valid here but throws
    /// there.
    /// </summary>
    public static readonly List<Amount> Wheel_of_Fortune_Use = [Diamonds(250), Diamonds(1000)];
    public static readonly List<Amount> Wheel_of_Fortune_Use_First = [Diamonds(150)];
    public static readonly List<Amount> Wheel_of_Fortune_Refresh = [Diamonds(5000)];
    public static readonly float Wheel_of_Fortune_limited_Time = 8;
    public static readonly float Wheel_of_Fortune_Max_Time = 600; // spins per day
    public static readonly float Wheel_of_Fortune_Sale = 2000;
    public static readonly float Unlock_Wheel_of_Fortune_Refresh = 1;

    // Account, loading, tutorial and core
    public static readonly int Player_change_name_cost = 500;
    public static readonly float CharacterNumMax = 999;
    public static readonly float Maintenance_Time = 10; // minutes
    public static readonly int[] PaidStall = [100, 300, 1000, 3000, 10000, 30000];
    public static readonly float Loading_Tips_Time = 20;
    public static readonly int[] AiGuideParam = [30, 100];
    public static readonly float TriggerTutorialEndLevel = 2000;
    public static readonly int[] SoundSceneLimit = [5, 10, 5, 10, 1];
    public static readonly float DelayTime = 3;

    /// <summary>
    /// Builds a diamond amount: Diamonds(200) gives type "vm", id 11151002 and value 200. It relies
    /// only on constants, so field initialisers can call it wherever they stand.
    /// </summary>
    static Amount Diamonds(int amount) => Of(Cfg.AssetType.Vm, Cfg.CfgConst.DiamondId, amount);

    /// <summary>
    /// Creates a new entry on each call and checks nothing. The type is a plain string that should
    /// match a value of AssetType, except in the colour lists; a misspelt one still compiles.
    /// </summary>
    static Amount Of(string type, int id, int amount) => new() { Typ = type, Id = id, Val = amount };
}
