namespace UI;

/// <summary>An ongoing rally or battle. Lists are sorted from the latest to the oldest.</summary>
public abstract class BattleItemData : IComparable<BattleItemData>
{
    public abstract long id { get; }

    /// <summary>In milliseconds.</summary>
    public abstract long timestamp { get; }

    public int CompareTo(BattleItemData? other) => CompareLatestFirst(timestamp, other?.timestamp);

    /// <summary>Compares times in whole seconds.</summary>
    internal static int CompareLatestFirst(long time, long? other) => ((other ?? 0) / 1000).CompareTo(time / 1000);
}

public sealed class RallyBattleItemData(Rally rally) : BattleItemData
{
    public Rally data => rally;

    public override long id => rally.rallyTroopID;
    public override long timestamp => rally.BeginTime;
}

/// <summary>A battle against players, or for a nest.</summary>
public sealed class CommonBattleItemData : BattleItemData
{
    public PvpInfo? pvpData { get; init; }
    public PvdInfo? pvdData { get; init; }

    public override long id => pvpData?.battleID ?? 0;
    public override long timestamp => pvpData?.timestamp ?? pvdData!.timestamp;

    /// <summary>While a battle is undecided, attacks by the player's side are shown as victories, and attacks on it as defeats.</summary>
    public BattleRecordItemData ToRecord() => pvpData != null
        ? new CommonBattleRecordItemData(pvpData) { isWin = pvpData.isAtk }
        : new CommonBattleRecordItemData(pvdData!) { isWin = pvdData!.isAtk };
}
