namespace Game.Effect;

/// <summary>Lends the effects of <see cref="CR8Effects"/>. It loads only as many of each as are ever shown at once.</summary>
public sealed class EffectManager : SessionIns<EffectManager>
{
    readonly Dictionary<(int Effect, int FollowUp), Stack<EffectInfo>> _idleEffectDic = [];
    readonly Dictionary<int, EffectInfo> _activeEffectDic = [];

    /// <summary>So many are lent, and so many wait.</summary>
    internal (int Lent, int Idle) Counts => (_activeEffectDic.Count, _idleEffectDic.Values.Sum(waiting => waiting.Count));

    /// <summary>A hidden effect, ready to play.</summary>
    /// <param name="relationEffectId">The effect that follows where it ends; 0 for none.</param>
    public EffectInfo GetIdleEffectInfo(int effectId, int relationEffectId = 0)
    {
        if (!IdleOf(effectId, relationEffectId).TryPop(out var info)) return CreateEffectInfo(effectId, relationEffectId);

        info.isIdle = false;
        _activeEffectDic[info.Id] = info;
        return info;
    }

    public EffectInfo CreateEffectInfo(int effectId, int relationEffectId = 0)
    {
        var followUp = relationEffectId > 0 ? new EffectInfo(relationEffectId) : null;
        var info = new EffectInfo(effectId, followUp);
        _activeEffectDic[info.Id] = info;
        return info;
    }

    /// <summary>One that waits already is left alone.</summary>
    public void RecycleEffectInfo(EffectInfo? info)
    {
        if (info is not { isIdle: false } || !_activeEffectDic.Remove(info.Id)) return;

        info.isIdle = true;
        IdleOf(info.effectId, info.FollowUpId).Push(info);
    }

    /// <summary>Destroys all effects, lent or not.</summary>
    public void Dispose()
    {
        foreach (var info in _idleEffectDic.Values.SelectMany(waiting => waiting).Concat(_activeEffectDic.Values)) info.Dispose();
        _idleEffectDic.Clear();
        _activeEffectDic.Clear();
    }

    protected override void OnSessionEnd() => Dispose();

    Stack<EffectInfo> IdleOf(int effectId, int followUpId)
    {
        if (!_idleEffectDic.TryGetValue((effectId, followUpId), out var waiting)) _idleEffectDic[(effectId, followUpId)] = waiting = [];
        return waiting;
    }
}
