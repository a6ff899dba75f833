using Cfg.G;
using Cfg.H;
using Skeln;

namespace cspb;

/// <summary>A group of soldiers in a troop, as shown on the map.</summary>
public sealed class DisplaySoldier
{
    public int ID;
    public int DisplayCount;

    /// <summary>Number of soldiers in the group.</summary>
    public int SoldierCount;

    public bool IsZero;
    public EvoInfo? evoInfo;

    public int SoldierType => TableSet.Current.Get<CSoldier>(ID).Category;
    public int Priority => SoldierHelper.PriorityOf(TableSet.Current.Get<CSoldier>(ID));
    public string DeadAct => "";

    // Random on each read.
    public float AttackCD => Random.Shared.NextSingle() * 3;
    public float AttackDelay => Math.Abs(Random.Shared.NextSingle() - .5f);

    /// <summary>The model for <see cref="evoInfo"/>; without that, the soldier's own. The map doesn't use this.</summary>
    public int DisplayKey
    {
        get
        {
            if (evoInfo != null && TableSet.Current.Evolution(evoInfo.soldierType, evoInfo.evoLv) is { } evolved)
                return evolved.TroopKey;
            if (CH<CSoldier>.I(ID) is { } row) return row.DisplayKey;

            D.Error("DisplaySoldier DisplayKey not find soldier ID={0} ", ID);
            return 0;
        }
    }
}
