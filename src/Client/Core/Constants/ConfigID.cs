/*
 * Collects fixed ids by topic, together with a few icon names, tab numbers and a small lookup
 * table. Nearly everything is a compile-time constant that callers pass to a table lookup or
 * compare with an id they hold. ShieldCD is different: it goes to the constants table each time it
 * is read, with ShieldCDConfig as the key.
 */
namespace Config;

/// <summary>Ids of rows, and other fixed values. Some aren't used, and some of the rows don't exist.</summary>
public static class ConfigID
{
    // Resources, currencies, experience and values that refill over time
    public const int RSS_Food = 11141001;
    public const int RSS_Oil = 11141002;
    public const int RSS_Iron = 11141003;
    public const int RSS_Energy = 11141004;
    public const int RSS_URANIUM = 11141011;
    public const int RSS_X = 11141012;
    public const int VM_Gold = 11151001;
    public const int VM_Diamond = 11151002;
    public const int VM_Silver = 11151003;
    public const int VM_HeroExp = 11151004;
    public const int VM_Corn = 11151006;
    public const int VM_Wood = 11151007;
    public const int VM_Crystal = 11151008;
    /// <summary>
    /// Has the same value as VM_Diamond, so the number alone doesn't tell the two apart, and one
    /// switch can't have a case for each.
    /// </summary>
    public const int VM_AlliancePoints = 11151002;
    public const int XP_Player = 11161001;
    public const int Stamina_Player = 11171001;
    public const int Player_Action = 11171002;
    public const int Player_Energy = 11171003;
    public const int Player_Clarion = 11171006;

    // Items
    public const int Speedup_General = 11241001;
    public const int Speedup_Building = 11241002;
    public const int Speedup_Research = 11241003;
    public const int Speedup_Train = 11241004;
    public const int Speedup_Heal = 11241005;
    /// <summary>
    /// Equals Speedup_Heal, 11241005; a lookup with either name finds the same row.
    /// </summary>
    public const int Speedup_March = 11241005;
    public const int TemporaryQueue = 11111225;
    public const int ChangeNameCard = 11111226;
    public const int FixedPointTeleportID = 11114417;
    public const int UnionGiftKey = 9900001;
    public const int UnionGiftExp = 9900002;
    public const int ItemDefaultTreasureHeroID = 6010100;
    public const int ItemDefaultTreasureSoliderID = 5010001;
    /// <summary>
    /// This and the next constant are icon names, not ids.
    /// </summary>
    public const string UnionGiftKeyIcon = "UI_Item_icon_key";
    public const string UnionGiftExpIcon = "UI_Item_icon_exp";

    // Rows of the constants table
    public const int ConstConfigChangeNameCost = 10131032;
    public const int AllianceHelpDailyMaxContribution = 10133010;
    public const int DefaultNationalFlag = 10135011;
    public const int DefaultRes = 10131068;
    public const int PlayerDataInitBuilding = 10133003;
    public const int QuestTipConditionID = 10135076;
    public const int Wall_Repair_CD = 10131020;
    public const int Wall_Once_Repair_Recover = 10131021;
    public const int Wall_Burning_PerPoint_Elapse_Time = 10131022;
    public const int Wall_Extinguishing_Consume = 10131023;
    public const int GaugeNumPerGrid = 10133011;
    /// <summary>
    /// The key that ShieldCD looks up, not a number of seconds.
    /// </summary>
    public const int ShieldCDConfig = 10134008;
    public const int CONST_RALLY_TIME = 10131061;

    // Others
    public const int DEFAULT_HEADDK = 2000;
    public const int DEFAULT_FRAMEDK = 15111234;
    public const int PlayerDataCreateConvoy = 12183001;
    public const int PlayerDataGrabConvoy = 12183002;
    public const int TavernPoolId = 1;
    public const int NpcGatherSatellite = 13161051;
    public const int Wall_Defence_Capacity = 12111031;
    public const int Wall_Defence_Max = 12111142;
    public const int SUBWAY_SEARCH_ID = 13193300;
    public const int SUBWAY_SPECIAL_CITY_CATEGORY_ID = 13241012;
    public const string soldierTyp = "formasoldier";
    public const int UI_GIFT_TAB = 1;
    public const int UI_SHOP_FLASH_TAB = 2;
    public const int UI_SHOP_DIALY_TAB = 3;
    public const int UI_SHOP_LIMIT_TAB = 4;
    public const int UI_GIFT_MONTH_TAB = 5;
    /// <summary>
    /// Doesn't continue the run of 1 to 5 above, so tab numbers can't serve as positions in a list.
    /// </summary>
    public const int UI_SHOP_RECHARGE_TAB = 558;

    /// <summary>
    /// Maps an asset class to the id of its resource or currency. Classes 4, 5 and 6 all lead to
    /// RSS_URANIUM, so the map can't be reversed. The indexer throws for a class outside 1 to 6;
    /// use TryGetValue if the class comes from data.
    /// </summary>
    public static readonly IReadOnlyDictionary<int, int> ConfigAssetClass2ID = new Dictionary<int, int>
    {
        [1] = RSS_Food, [2] = RSS_Iron, [3] = VM_Gold, [4] = RSS_URANIUM, [5] = RSS_URANIUM, [6] = RSS_URANIUM,
    };

    /// <summary>Seconds without a new shield after the player has acted against others.</summary>
    public static int ShieldCD => (int)(CH<CConstConfig>.I(ShieldCDConfig)?.Val ?? 0);
}
