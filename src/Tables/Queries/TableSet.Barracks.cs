using Game.Config;

namespace Cfg.H;

// How soldiers are trained and evolve, which client and server must answer alike.
public sealed partial class TableSet
{
    /// <summary>The property by which a batch of soldiers in training may be larger.</summary>
    public const int LargerBatch = 51038;

    /// <summary>How many soldiers can be trained at once.</summary>
    /// <param name="bonus">Gives the player's property of an id.</param>
    public static int LargestBatch(Func<int, double> bonus) => (int)(MetaConfig.Reserve_Num_Base + bonus(LargerBatch));

    /// <summary>How long the training of so many soldiers takes, in milliseconds.</summary>
    /// <param name="bonus">Gives the player's property of an id, in ten-thousandths.</param>
    public double TrainingTime(int soldiers, Func<int, double> bonus) =>
        Get<CReserveProduction>(1).RecruitmentTime * 1000.0 * soldiers / TrainingSpeed(bonus);

    /// <summary>1 without any bonus.</summary>
    /// <inheritdoc cref="TrainingTime"/>
    public static double TrainingSpeed(Func<int, double> bonus) => 1 + bonus(GameConfig.PROP_RECRUITING_SPEED) / Whole;

    public CR8Evolution? Evolution(int soldierType, int level) => Find<CR8Evolution>(soldierType * CR8Soldier.IdsPerKind + level);

    /// <summary>The points within a level, of all that were ever gained.</summary>
    public int EvolutionPoints(int soldierType, int level, int total) =>
        total - Enumerable.Range(1, level - 1).Sum(lower => Evolution(soldierType, lower)?.Exp ?? 0);

    /// <summary>
    /// What the next points within a level cost together. Where the row says so, each point takes more food than the last.
    /// </summary>
    /// <param name="points">The points that the kind has already.</param>
    public static List<CValTypId_isi> EvolutionCost(CR8Evolution row, int points, int times = 1)
    {
        var cost = row.EachUpgradeCost.ConvertAll(part => new CValTypId_isi { Typ = part.Typ, Id = part.Id, Val = part.Val * times });
        if (row.EachUpgradeCostGold is not [var first, var rise, ..]) return cost;

        int nextPoint = first + rise * points;

        // Of the points bought, the second costs one rise more than the first, the third two, and so on.
        int risesOnTheWay = times * (times - 1) / 2;
        int food = times * nextPoint + rise * risesOnTheWay;

        if (cost.Find(part => part.Id == CfgConst.FoodId) is { } known)
            known.Val += food;
        else
            cost.Add(new() { Typ = AssetType.Vm, Id = CfgConst.FoodId, Val = food });
        return cost;
    }

    /// <summary>The strength that a kind has gained since its start: 0.1 is a tenth.</summary>
    /// <param name="points">The points gained within the level.</param>
    public float EvolutionPower(int soldierType, int level, int points)
    {
        float lower = Enumerable.Range(1, level - 1).Select(past => Evolution(soldierType, past)).OfType<CR8Evolution>()
            .Sum(row => (float)(row.PowerRate * row.Exp));
        float present = Evolution(soldierType, level) is { } now ? (float)(now.Power + now.PowerRate * points) : 0;
        return lower + present;
    }
}
