namespace Game.Effect;

/// <summary>Limits how many follow-up effects are shown at once, by hiding the least important one. The game doesn't call it.</summary>
public static class EffectNumLimit
{
    const int MaxEffects = 20;
    const int MaxEffectsOnWeakDevices = 10;
    const int MaxWeakQuality = 2;

    static readonly List<RelationEffLimitData> shown = [];

    /// <summary>Whether these follow-up effects may be shown on a unit of this camp. If so, they count towards the limit.</summary>
    public static bool CheckShowRelationEffect(int targetCamp, TSEffectRelation effect)
    {
        if (shown.Exists(entry => entry.eff == effect)) return true;

        shown.RemoveAll(entry => !entry.eff.IsActive());
        var newcomer = new RelationEffLimitData(effect.Priority, targetCamp, effect);
        int cap = GameQuality.GetDefaultQuality() <= MaxWeakQuality ? MaxEffectsOnWeakDevices : MaxEffects;
        if (shown.Count >= cap)
        {
            var leastImportant = shown.Max();
            if (newcomer.CompareTo(leastImportant) > 0) return false;

            leastImportant.eff.RelationObjShowActivity(false);
            shown.Remove(leastImportant);
        }

        shown.Add(newcomer);
        return true;
    }

    /// <summary>Sorts the most important first: by higher priority, then by lower camp.</summary>
    readonly record struct RelationEffLimitData(int priority, int targetCmp, TSEffectRelation eff) : IComparable<RelationEffLimitData>
    {
        public int CompareTo(RelationEffLimitData other) =>
            priority == other.priority ? targetCmp.CompareTo(other.targetCmp) : other.priority.CompareTo(priority);
    }
}
