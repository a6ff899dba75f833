namespace Cfg;

/// <summary>Values of "typ" for an amount in a cost or reward.</summary>
public static class AssetType
{
    public const string Item = "item";
    public const string Rss = "rss";
    public const string Vm = "vm";
    public const string Xp = "xp";
    public const string Recover = "recover";
    public const string Building = "building";
    public const string Research = "research";
    public const string Soldier = "soldier";
    public const string DragonExp = "dragonexp";
    public const string Acquire_hero = "acquire_hero";
    public const string Acquire_skill = "acquire_tech";
    public const string ItemReward = "reward";
    public const string UnionGift = "union_gift";
    public const string HeroReward = "hero_reward";
}

/// <summary>Values of "typ" for the effects of a building, soldier or item.</summary>
public static class StatusType
{
    public const string Power = "power";
    public const string Buff = "buff";

    /// <summary>Shortens the time until a line-up has recovered its full power, in seconds.</summary>
    public const string Healing = "heal";

    /// <summary>Grants a skin, whose id is a row of <see cref="CR8Sence"/>. For items, the value is the number of days.</summary>
    public const string Skin = "skin";

    /// <summary>Summons a monster near the city. The id is a row of <see cref="CR8NpcTroopClass"/>.</summary>
    public const string Monster = "monster";
}

/// <summary>Rows of <see cref="CReward"/>.</summary>
public static class RewardConst
{
    /// <summary>Reward for completing any chapter.</summary>
    public const int Chapter = 1;
}

/// <summary>Rows of <see cref="CVm"/>, and the tickets for hero draws, which are items.</summary>
public static class CfgConst
{
    public const int GoldId = 11151001;
    public const int DiamondId = 11151002;
    public const int AllianceCoinId = 11151003;
    public const int HeroExpId = 11151004;
    public const int FoodId = 11151006;
    public const int WoodId = 11151007;
    public const int CrystalId = 11151008;

    /// <summary>Item that pays for a draw from the normal hero pool.</summary>
    public const int NormalTicketId = 3000009;

    /// <summary>Item that pays for a draw from the advanced hero pool.</summary>
    public const int AdvancedTicketId = 3000010;
}

/// <summary>Ids of <see cref="CRss"/>. The shipped table has no rows.</summary>
public static class RssType
{
    public const int Food = 11141001;
    public const int Iron = 11141003;
    public const int Uranium = 11141011;
    public const int Battery = 11141012;
    public const int AllianceGiftExp = 11141021;
    public const int AllianceTreasureKey = 11141022;
    public const int AllianceTechnologyProgressPoint = 11141023;
}

/// <summary>Rows of <see cref="CRecover"/>.</summary>
public static class RecoverType
{
    /// <summary>Used to attack monsters and to scout.</summary>
    public const int Stamina = 11171002;

    /// <summary>Used to shield the city.</summary>
    public const int Energy = 11171003;
}

/// <summary>Values of <see cref="CR8Tech.Type"/>. In the shipped table, only Castle has this meaning.</summary>
public static class TechType
{
    public const int Castle = 1;
    public const int Wall = 2;
    public const int Warehouse = 3;
    public const int Logging = 101;
}

/// <summary>Values of <see cref="CArmy.ArmyType"/> for soldiers on the board.</summary>
public static class ArmyKind
{
    public const int Shield = 101;
    public const int Archer = 102;
    public const int Fire = 105;
    public const int Catapult = 106;
    public const int Rider = 107;
    public const int Surgeon = 111;
}

/// <summary>Rows of <see cref="CR8NpcTroopClass"/>. In the shipped table, all except the last are ordinary monsters.</summary>
public static class NpcTroopClass
{
    public const int Classic = 13330001;
    public const int Elite = 13330002;
    public const int EvolvingElite = 13330003;
    public const int Boss = 13330004;
    public const int RuinMonster = 13330005;
}

public enum AttackType { AttackOnly, RallyOnly, AttackRally, None }

public enum NpcType { Classic = 1, Elite, DragonBoss, DragonBossGuard, RuinBoss, SummonBoss }

public enum NpcGatherType { Gold = 1 }

public enum NpcGatherTypeOLD { Food = 13340001, Iron, Gold, Uranium, UraniumRally, Satellite }
