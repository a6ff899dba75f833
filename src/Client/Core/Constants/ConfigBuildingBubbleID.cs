/*
 * Gives names to the ids of the bubbles, a run without gaps from 11311001 to 11311031, and states
 * how many there are. The ids are written out one by one, so reordering the lines changes nothing.
 */
namespace Config;

public static class ConfigBuildingBubbleID
{
    public const int FreeSpeedup = 11311001;
    public const int RssFood = 11311002;
    public const int CanUnlock = 11311003;
    public const int CanNotUnlock = 11311004;
    public const int GatherRSSMax = 11311005;
    public const int GetSiegeSoldier = 11311006;
    public const int GetInfantrySoldier = 11311007;
    public const int GetCavalrySoldier = 11311008;
    public const int GetRangeSoldier = 11311009;
    public const int GetDefSoldier = 11311010;
    public const int GetReward = 11311011;
    public const int UnionHelpBuilding = 11311012;
    public const int ChallengeLevel = 11311013;
    public const int NewAnnouncement = 11311014;
    public const int NeedHeal = 11311015;
    public const int SoldierGet = 11311016;
    public const int GatherOil = 11311017;
    /// <summary>
    /// For iron, oil and energy, the id of the Max bubble is 3 higher: RssIron is 11311018 and
    /// RssIronMax 11311021.
    /// </summary>
    public const int RssIron = 11311018;
    public const int GatherEnergy = 11311019;
    public const int GatherOilMax = 11311020;
    public const int RssIronMax = 11311021;
    public const int GatherEnergyMax = 11311022;
    public const int NeedHealFull = 11311023;
    public const int WishFreeTip = 11311024;
    public const int ShopBuy = 11311025;
    public const int ShopLimit = 11311026;
    public const int GachaHeroTip = 11311027;
    public const int GachaComponentTip = 11311028;
    public const int UnionHelpHospital = 11311029;
    public const int UnionHelpResearch = 11311030;
    public const int UnionHelpAllianceCenter = 11311031;

    /// <summary>
    /// Written by hand, not computed. It equals the last id minus 11311000, so a new bubble needs a
    /// new count as well.
    /// </summary>
    public const int AllBubbleTypeCout = 31;
}
