namespace Logic;

/// <summary>A resource point, as last sent by the server.</summary>
public sealed class LGatherableNpc(NpcGatherInfo point, CR8Gather row)
{
    public long TroopId => point.troopID;
    public int Level => row.Level;
    public string GatherName => LocalizationMgr.Get(row.Name);
    public string DisplayIcon => row.DisplayKey;
    public int UnlockTech => row.UnlockTech;
    public int RssId => row.Resource is [var resource, ..] ? resource.Id : 0;
    public int Remain => point.remains is [var left, ..] ? (int)left.val : 0;

    /// <summary>Amount gathered per millisecond, without the bonuses from heroes.</summary>
    public double GoldSpeed => SpeedWithHeroes(0);

    /// <summary>Returns how much a line-up gathers per millisecond.</summary>
    /// <param name="heroes">The bonus from its heroes; .1 is 10%.</param>
    public double SpeedWithHeroes(double heroes) =>
        row.Yield is [var yield, ..] ? yield.Val * (1 + LGatherInfo.BonusWithHeroes(heroes)) : 0;
}
