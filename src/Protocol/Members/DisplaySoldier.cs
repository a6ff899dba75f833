using Cfg.G;
using Cfg.H;
using Skeln;

namespace cspb;

/// <summary>One model in the small formation that stands for a troop on the map.</summary>
public sealed class DisplaySoldier
{
    public int ID;
    public int DisplayCount;

    /// <summary>How many real soldiers it stands for.</summary>
    public int SoldierCount;

    public bool IsZero;
    public EvoInfo? evoInfo;

    public int SoldierType => TableSet.Current.Get<CSoldier>(ID).Category;
    public int Priority => SoldierHelper.PriorityOf(TableSet.Current.Get<CSoldier>(ID));
    public string DeadAct => "";

    // Drawn anew at each reading, so that the models don't strike in step. Only looks hang on them, so they leave the dice alone.
    public float AttackCD => Random.Shared.NextSingle() * 3;
    public float AttackDelay => Math.Abs(Random.Shared.NextSingle() - .5f);

    /// <summary>The look of its evolution, else its own.</summary>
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
