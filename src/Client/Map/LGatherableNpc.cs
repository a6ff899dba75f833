namespace Logic;

/// <summary>A resource point as the server last described it.</summary>
public sealed class LGatherableNpc(NpcGatherInfo point, CR8Gather row)
{
    public long TroopId => point.troopID;
    public int Level => row.Level;
    public string GatherName => LocalizationMgr.Get(row.Name);
    public string DisplayIcon => row.DisplayKey;
    public int UnlockTech => row.UnlockTech;
    public int RssId => row.Resource is [var held, ..] ? held.Id : 0;
    public int Remain => point.remains is [var left, ..] ? (int)left.val : 0;

    /// <summary>How much is gathered in a millisecond, with all that makes the player's troops faster.</summary>
    public double GoldSpeed => SpeedWith(0);

    /// <summary>How much a line-up gathers in a millisecond.</summary>
    /// <param name="heroes">What its heroes add to that; .1 is a tenth.</param>
    public double SpeedWith(double heroes) => row.Yield is [var yield, ..] ? yield.Val * (1 + LGatherInfo.BonusWith(heroes)) : 0;
}
