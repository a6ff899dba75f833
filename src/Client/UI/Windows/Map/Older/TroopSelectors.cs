namespace UI;

/// <summary>Available soldiers of one kind.</summary>
public readonly record struct SoldierItem(int SoldierId, int SoldierCount)
{
    internal CSoldier Row => CH<CSoldier>.I(SoldierId)!;
}

/// <summary>Automatically selects soldiers for a march.</summary>
/// <param name="limit">Maximum number of soldiers that can march together. Some selectors ignore it.</param>
public abstract class TroopSelector(List<SoldierItem> soldiers, int limit)
{
    public List<SoldierItem> SoldierItems => soldiers;
    public int TroopLimit => limit;

    /// <summary>Number of soldiers of each kind, in the order in which the kinds were selected.</summary>
    public abstract OrderedDictionary<int, int> QuickSelectTroop();

    protected static OrderedDictionary<int, int> SelectInOrder(IEnumerable<SoldierItem> kinds, int limit)
    {
        OrderedDictionary<int, int> chosen = [];
        foreach (var kind in kinds)
        {
            if (limit <= 0) break;

            int count = Math.Min(kind.SoldierCount, limit);
            chosen[kind.SoldierId] = count;
            limit -= count;
        }

        return chosen;
    }
}

/// <summary>Selects the best soldiers, spread evenly over the kinds of each level.</summary>
public sealed class TroopSelectorForAttack(List<SoldierItem> soldiers, int limit) : TroopSelector(soldiers, limit)
{
    public override OrderedDictionary<int, int> QuickSelectTroop()
    {
        OrderedDictionary<int, int> chosen = [];
        int left = TroopLimit;
        foreach (var level in SoldierItems.GroupBy(kind => kind.Row.Lvl).OrderByDescending(level => level.Key))
        {
            int kinds = level.Count();
            foreach (var kind in level.OrderBy(kind => kind.SoldierCount))
            {
                if (left < 1) return chosen;

                // If a kind has too few soldiers, its share goes to the following kinds.
                int count = Math.Min(left / kinds, kind.SoldierCount);
                chosen[kind.SoldierId] = count;
                left -= count;
                kinds--;
            }
        }

        return chosen;
    }
}

/// <summary>Selects soldiers with the highest load, until everything can be carried.</summary>
public sealed class TroopSelectorForGather(List<SoldierItem> soldiers, int limit, int gatherLoad) : TroopSelector(soldiers, limit)
{
    public override OrderedDictionary<int, int> QuickSelectTroop()
    {
        OrderedDictionary<int, int> chosen = [];
        int left = TroopLimit;
        long load = gatherLoad;
        foreach (var kind in SoldierItems.OrderByDescending(kind => kind.Row.Load))
        {
            if (left < 1 || load < 1) break;

            long each = Math.Max(1, kind.Row.Load);
            int needed = (int)Math.Min(int.MaxValue, (load + each - 1) / each);
            int count = Math.Min(Math.Min(kind.SoldierCount, left), needed);
            chosen[kind.SoldierId] = count;
            left -= count;
            load -= each * count;
        }

        return chosen;
    }
}

/// <summary>Selects up to a hundred soldiers with the highest load.</summary>
public sealed class TroopSelectorForNewbieGather(List<SoldierItem> soldiers, int limit) : TroopSelector(soldiers, limit)
{
    const int Soldiers = 100;

    public override OrderedDictionary<int, int> QuickSelectTroop() =>
        SelectInOrder(SoldierItems.OrderByDescending(kind => kind.Row.Load), Soldiers);
}

/// <summary>Selects the best soldiers, up to a configured number.</summary>
public sealed class TroopSelectorForNewbieGatherUranium(List<SoldierItem> soldiers, int limit) : TroopSelector(soldiers, limit)
{
    const int CountRow = 10135082;
    const int DefaultCount = 100;

    public override OrderedDictionary<int, int> QuickSelectTroop()
    {
        var count = CH<CConstConfig>.I(CountRow)?.Val ?? DefaultCount;
        return SelectInOrder(SoldierItems.OrderByDescending(kind => kind.Row.Lvl), (int)count);
    }
}

/// <summary>Returns the selector for a march. All marches use the best soldiers.</summary>
public static class TroopSelectorFactory
{
    public static TroopSelector GetTroopSelector(MarchAct marchAct, long targetId, List<SoldierItem> soldiers) =>
        new TroopSelectorForAttack(soldiers, (int)BuffMgr.I.GetAttrResult(BuffProperty.bp_leader_ship, 0));
}
