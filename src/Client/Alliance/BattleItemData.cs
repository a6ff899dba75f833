namespace UI;

/// <summary>A rally or battle that goes on, in a list that begins with the latest.</summary>
public abstract class BattleItemData : IComparable<BattleItemData>
{
    public abstract long id { get; }

    /// <summary>In milliseconds.</summary>
    public abstract long timestamp { get; }

    public int CompareTo(BattleItemData? other) => LatestFirst(timestamp, other?.timestamp);

    /// <summary>Only whole seconds count.</summary>
    internal static int LatestFirst(long time, long? other) => ((other ?? 0) / 1000).CompareTo(time / 1000);
}

public sealed class RallyBattleItemData(Rally rally) : BattleItemData
{
    public Rally data => rally;

    public override long id => rally.rallyTroopID;
    public override long timestamp => rally.BeginTime;
}

/// <summary>A battle with other people, or for a nest.</summary>
public sealed class CommonBattleItemData : BattleItemData
{
    public PvpInfo? pvpData { get; init; }
    public PvdInfo? pvdData { get; init; }

    public override long id => pvpData?.battleID ?? 0;
    public override long timestamp => pvpData?.timestamp ?? pvdData!.timestamp;

    /// <summary>Nobody has won yet. Until then an attack of the player's side looks like a victory, and one on it like a defeat.</summary>
    public BattleRecordItemData ToRecord() => pvpData != null
        ? new CommonBattleRecordItemData(pvpData) { isWin = pvpData.isAtk }
        : new CommonBattleRecordItemData(pvdData!) { isWin = pvdData!.isAtk };
}
