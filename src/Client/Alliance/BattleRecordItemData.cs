namespace UI;

/// <summary>
/// A battle as shown in a list. The "self" side is the player's or, in battles for a nest, the attacker's. A nest is an area's building.
/// </summary>
public abstract class BattleRecordItemData : IComparable<BattleRecordItemData>
{
    /// <summary>In milliseconds.</summary>
    public long timestamp { get; init; }

    public bool isWin { get; init; }

    /// <summary>Whether the player's side has attacked a nest.</summary>
    public bool IsAtk { get; init; }

    public long selfLeaderId { get; init; }
    public UnifyPlayerHead? selfHead { get; init; }
    public long selfPower { get; init; }
    public int selfTroopCount { get; init; }

    /// <summary>Null if unknown, like <see cref="hostilePos"/>.</summary>
    public Coord? selfPos { get; init; }

    public long hostileLeaderId { get; init; }
    public UnifyPlayerHead? hostileHead { get; init; }
    public string hostileUnionNickName { get; init; } = "";
    public long hostilePower { get; init; }
    public int hostileTroopCount { get; init; }
    public Coord? hostilePos { get; init; }

    /// <summary>The area whose nest was fought over; 0 for none.</summary>
    public int dragNestAreaId { get; init; }

    /// <summary>The alliance that defended the nest; 0 for none.</summary>
    public long dragNestUnionId { get; init; }

    public int CompareTo(BattleRecordItemData? other) => BattleItemData.CompareLatestFirst(timestamp, other?.timestamp);
}

public sealed class CommonBattleRecordItemData : BattleRecordItemData
{
    public CommonBattleRecordItemData(PvpInfo battle)
    {
        timestamp = battle.timestamp;
        isWin = battle.isWin;

        selfHead = battle.selfHead;
        selfPower = battle.selfPower;
        selfTroopCount = battle.selfTroopCount;
        selfPos = battle.selfCoord;

        hostileHead = battle.hostileHead;
        hostileUnionNickName = battle.hostileUnionNickName;
        hostilePower = battle.hostilePower;
        hostileTroopCount = battle.hostileTroopCount;
        hostilePos = battle.hostileCoord;
    }

    public CommonBattleRecordItemData(PvdInfo battle)
    {
        timestamp = battle.timestamp;
        isWin = battle.isWin;
        IsAtk = battle.isAtk;

        selfHead = battle.troopPlayerHead;
        selfPower = battle.troopPower;
        selfTroopCount = battle.troopCount;
        selfPos = battle.troopCoord;

        dragNestAreaId = battle.draNestCfgId;
        dragNestUnionId = battle.draNestUnionId;
        hostilePower = battle.draNestPower;
        hostileTroopCount = battle.draNestTroopCount;
        hostilePos = battle.draNestCoord;
    }
}

public sealed class RallyBattleRecordItemData : BattleRecordItemData
{
    public RallyBattleRecordItemData(RallyHistoryEntity rally)
    {
        timestamp = rally.timestamp;
        isWin = rally.isWin;

        selfLeaderId = rally.selfLeaderId;
        selfHead = rally.selfHead;
        selfPower = rally.selfPower;
        selfTroopCount = rally.selfTroopCount;

        hostileLeaderId = rally.hostileLeaderId;
        hostileHead = rally.hostileHead;
        hostilePower = rally.hostilePower;
        hostileTroopCount = rally.hostileTroopCount;
    }
}
