using Cfg.G;
using Cfg.H;
using Skeln;

namespace cspb;

/// <summary>One model in the small formation that represents a troop on the map.</summary>
public sealed class DisplaySoldier
{
    public int ID;
    public int DisplayCount;

    /// <summary>Number of real soldiers that it represents.</summary>
    public int SoldierCount;

    public bool IsZero;
    public EvoInfo? evoInfo;

    public int SoldierType => TableSet.Current.Get<CSoldier>(ID).Category;
    public int Priority => SoldierHelper.PriorityOf(TableSet.Current.Get<CSoldier>(ID));
    public string DeadAct => "";

    // Random on each read, so that the models don't attack in step. This only affects their looks, so it doesn't use the game's Dice.
    public float AttackCD => Random.Shared.NextSingle() * 3;
    public float AttackDelay => Math.Abs(Random.Shared.NextSingle() - .5f);

    /// <summary>The model of its evolution, or its own if it hasn't evolved.</summary>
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
