namespace Cfg.H;

// How soldiers evolve, which client and server must answer alike.
public sealed partial class TableSet
{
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
