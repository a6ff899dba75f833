namespace Game.Effect;

/// <summary>The pool of the effects in <see cref="CR8Effects"/>.</summary>
public sealed class EffectManager : SessionIns<EffectManager>
{
    readonly Dictionary<(int Effect, int FollowUp), Stack<EffectInfo>> idleEffectDic = [];
    readonly Dictionary<int, EffectInfo> activeEffectDic = [];

    /// <summary>The numbers of effects in use and in the pool.</summary>
    internal (int Active, int Idle) Counts => (activeEffectDic.Count, idleEffectDic.Values.Sum(waiting => waiting.Count));

    /// <summary>Returns a hidden effect that is ready to play.</summary>
    /// <param name="relationEffectId">The follow-up effect of a flight; 0 for none.</param>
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

    /// <summary>Does nothing if the effect is already in the pool.</summary>
    public void RecycleEffectInfo(EffectInfo? info)
    {
        if (info is not { isIdle: false } || !activeEffectDic.Remove(info.Id)) return;

        info.isIdle = true;
        IdleOf(info.effectId, info.FollowUpId).Push(info);
    }

    /// <summary>Ends all flights that haven't reached a target yet.</summary>
    public void EndFlights()
    {
        foreach (var info in activeEffectDic.Values.ToArray()) info.EndFlight();
    }

    /// <summary>Destroys all effects, including those in use.</summary>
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
