using Game.Config;

namespace Cfg.H;

// Training and evolution of soldiers. Client and server must get the same results.
public sealed partial class TableSet
{
    /// <summary>Property that increases the number of soldiers trained at once.</summary>
    public const int BatchSizeBonus = 51038;

    /// <summary>Returns how many soldiers can be trained at once.</summary>
    /// <param name="bonus">Returns a property of the player by id.</param>
    public static int MaxBatchSize(Func<int, double> bonus) => (int)(MetaConfig.Reserve_Num_Base + bonus(BatchSizeBonus));

    /// <summary>Returns the training time for a number of soldiers in milliseconds.</summary>
    /// <param name="bonus">Returns a property of the player by id, in ten-thousandths.</param>
    public double TrainingTime(int soldiers, Func<int, double> bonus) =>
        Get<CReserveProduction>(1).RecruitmentTime * 1000.0 * soldiers / TrainingSpeed(bonus);

    /// <summary>Returns the speed factor, which is 1 without bonuses.</summary>
    /// <inheritdoc cref="TrainingTime"/>
    public static double TrainingSpeed(Func<int, double> bonus) => 1 + bonus(GameConfig.PROP_RECRUITING_SPEED) / Whole;

    public CR8Evolution? Evolution(int soldierType, int level) => Find<CR8Evolution>(soldierType * CR8Soldier.IdsPerKind + level);

    /// <summary>Returns the points gained within the current level, given the total of all points.</summary>
    public int EvolutionPoints(int soldierType, int level, int total) =>
        total - Enumerable.Range(1, level - 1).Sum(lower => Evolution(soldierType, lower)?.Exp ?? 0);

    /// <summary>
    /// Returns the total cost of the next points within a level. If the row specifies it, each point costs more food than the previous one.
    /// </summary>
    /// <param name="points">Number of points that the soldiers already have within the level.</param>
    public static List<CValTypId_isi> EvolutionCost(CR8Evolution row, int points, int times = 1)
    {
        var cost = row.EachUpgradeCost.ConvertAll(part => new CValTypId_isi { Typ = part.Typ, Id = part.Id, Val = part.Val * times });
        if (row.EachUpgradeCostGold is not [var first, var rise, ..]) return cost;

        int nextPoint = first + rise * points;

        // The cost increases with each point: the second one costs one step more than the first, the third two steps more, and so on.
        int risesOnTheWay = times * (times - 1) / 2;
        int food = times * nextPoint + rise * risesOnTheWay;

        if (cost.Find(part => part.Id == CfgConst.FoodId) is { } existing)
            existing.Val += food;
        else
            cost.Add(new() { Typ = AssetType.Vm, Id = CfgConst.FoodId, Val = food });
        return cost;
    }

    /// <summary>Returns the total strength that soldiers of this type have gained through evolution; .1 is a tenth.</summary>
    /// <param name="points">Points gained within the current level.</param>
    public float EvolutionPower(int soldierType, int level, int points)
    {
        float lower = Enumerable.Range(1, level - 1).Select(past => Evolution(soldierType, past)).OfType<CR8Evolution>()
            .Sum(row => (float)(row.PowerRate * row.Exp));
        float present = Evolution(soldierType, level) is { } now ? (float)(now.Power + now.PowerRate * points) : 0;
        return lower + present;
    }
}
