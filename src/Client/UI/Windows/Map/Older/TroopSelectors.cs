namespace UI;

/// <summary>Soldiers of one kind that could march.</summary>
public readonly record struct SoldierItem(int SoldierId, int SoldierCount)
{
    internal CSoldier Row => CH<CSoldier>.I(SoldierId)!;
}

/// <summary>Chooses soldiers for a march at one press, no more than may march together.</summary>
public abstract class TroopSelector(List<SoldierItem> soldiers, int limit)
{
    public List<SoldierItem> SoldierItems => soldiers;
    public int TroopLimit => limit;

    /// <summary>How many go of each kind, in the order in which the kinds were chosen.</summary>
    public abstract OrderedDictionary<int, int> QuickSelectTroop();

    protected static OrderedDictionary<int, int> TakeInOrder(IEnumerable<SoldierItem> kinds, int limit)
    {
        OrderedDictionary<int, int> chosen = [];
        foreach (var kind in kinds)
        {
            if (limit <= 0) break;

            int taken = Math.Min(kind.SoldierCount, limit);
            chosen[kind.SoldierId] = taken;
            limit -= taken;
        }

        return chosen;
    }
}

/// <summary>The best soldiers, spread evenly over the kinds of a level.</summary>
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

                // A kind with few leaves its share to those after it.
                int taken = Math.Min(left / kinds, kind.SoldierCount);
                chosen[kind.SoldierId] = taken;
                left -= taken;
                kinds--;
            }
        }

        return chosen;
    }
}

/// <summary>Takes those who carry most, until all can be carried.</summary>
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
            int taken = Math.Min(Math.Min(kind.SoldierCount, left), needed);
            chosen[kind.SoldierId] = taken;
            left -= taken;
            load -= each * taken;
        }

        return chosen;
    }
}

/// <summary>The first march to a point: a hundred who carry most.</summary>
public sealed class TroopSelectorForNewbieGather(List<SoldierItem> soldiers, int limit) : TroopSelector(soldiers, limit)
{
    const int Soldiers = 100;

    public override OrderedDictionary<int, int> QuickSelectTroop() =>
        TakeInOrder(SoldierItems.OrderByDescending(kind => kind.Row.Load), Soldiers);
}

/// <summary>The first march to the rarest point: as many as a constant says, the best first.</summary>
public sealed class TroopSelectorForNewbieGatherUranium(List<SoldierItem> soldiers, int limit) : TroopSelector(soldiers, limit)
{
    const int CountRow = 10135082;
    const int CountWithoutRow = 100;

    public override OrderedDictionary<int, int> QuickSelectTroop()
    {
        var count = CH<CConstConfig>.I(CountRow)?.Val ?? CountWithoutRow;
        return TakeInOrder(SoldierItems.OrderByDescending(kind => kind.Row.Lvl), (int)count);
    }
}

/// <summary>Gives the way to choose soldiers for a march. All marches take the best ones.</summary>
public static class TroopSelectorFactory
{
    public static TroopSelector GetTroopSelector(MarchAct marchAct, long targetId, List<SoldierItem> soldiers) =>
        new TroopSelectorForAttack(soldiers, (int)BuffMgr.I.GetAttrResult(BuffProperty.bp_leader_ship, 0));
}
