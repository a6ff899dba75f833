namespace Game.Effect;

/// <summary>Lends the effects of <see cref="CR8Effects"/>. It loads only as many of each as are ever shown at once.</summary>
public sealed class EffectManager : SessionIns<EffectManager>
{
    readonly Dictionary<(int Effect, int FollowUp), Stack<EffectInfo>> idleEffectDic = [];
    readonly Dictionary<int, EffectInfo> activeEffectDic = [];

    /// <summary>How many are lent, and how many wait.</summary>
    internal (int Lent, int Idle) Counts => (activeEffectDic.Count, idleEffectDic.Values.Sum(waiting => waiting.Count));

    /// <summary>A hidden effect, ready to play.</summary>
    /// <param name="relationEffectId">The effect that follows where it ends; 0 for none.</param>
    public EffectInfo GetIdleEffectInfo(int effectId, int relationEffectId = 0)
    {
        if (!IdleOf(effectId, relationEffectId).TryPop(out var info))
            return CreateEffectInfo(effectId, relationEffectId);

        info.isIdle = false;
        activeEffectDic[info.Id] = info;
        return info;
    }

    public EffectInfo CreateEffectInfo(int effectId, int relationEffectId = 0)
    {
        var followUp = relationEffectId > 0 ? new EffectInfo(relationEffectId) : null;
        var info = new EffectInfo(effectId, followUp);
        activeEffectDic[info.Id] = info;
        return info;
    }

    /// <summary>An effect that waits already is left alone.</summary>
    public void RecycleEffectInfo(EffectInfo? info)
    {
        if (info is not { isIdle: false } || !activeEffectDic.Remove(info.Id)) return;

        info.isIdle = true;
        IdleOf(info.effectId, info.FollowUpId).Push(info);
    }

    /// <summary>All targets have gone, or stand elsewhere: nothing flies after them.</summary>
    public void EndFlights()
    {
        foreach (var info in activeEffectDic.Values.ToArray()) info.EndFlight();
    }

    /// <summary>Destroys all effects, lent or not.</summary>
    public void Dispose()
    {
        foreach (var info in idleEffectDic.Values.SelectMany(waiting => waiting).Concat(activeEffectDic.Values))
            info.Dispose();
        idleEffectDic.Clear();
        activeEffectDic.Clear();
    }

    protected override void OnSessionEnd() => Dispose();

    Stack<EffectInfo> IdleOf(int effectId, int followUpId) => idleEffectDic.GetOrAdd((effectId, followUpId));
}
