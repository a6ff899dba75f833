namespace Game.Effect;

/// <summary>Caps the follow-up effects that show at once. When they are too many, the least important gives way.</summary>
public static class EffectNumLimit
{
    const int Cap = 20;
    const int CapOnWeakDevices = 10;
    const int BestWeakQuality = 2;

    static readonly List<RelationEffLimitData> shown = [];

    /// <summary>Whether these follow-ups may show on a unit of that camp. If so, they count from now on.</summary>
    public static bool CheckShowRelationEffect(int targetCamp, TSEffectRelation effect)
    {
        if (shown.Exists(entry => entry.eff == effect)) return true;

        shown.RemoveAll(entry => !entry.eff.IsActive());
        var newcomer = new RelationEffLimitData(effect.Priority, targetCamp, effect);
        int cap = GameQuality.GetDefaultQuality() <= BestWeakQuality ? CapOnWeakDevices : Cap;
        if (shown.Count >= cap)
        {
            var least = shown.Max();
            if (newcomer.CompareTo(least) > 0) return false;

            least.eff.RelationObjShowActivity(false);
            shown.Remove(least);
        }

        shown.Add(newcomer);
        return true;
    }

    /// <summary>The most important comes first: the higher priority, then the lower camp.</summary>
    readonly record struct RelationEffLimitData(int priority, int targetCmp, TSEffectRelation eff) : IComparable<RelationEffLimitData>
    {
        public int CompareTo(RelationEffLimitData other) =>
            priority == other.priority ? targetCmp.CompareTo(other.targetCmp) : other.priority.CompareTo(priority);
    }
}
