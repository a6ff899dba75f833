namespace Game.Effect;

/// <summary>The payload that a flying effect delivers. If the payload has no effect on the target, no follow-up effect is shown.</summary>
public interface IEffectPayload
{
    bool HasNoEffectOn(object? target);
}

/// <summary>Notifies the owner once, when the flight reaches its end or its first stop.</summary>
public sealed class TSEffectMoveEndCallBack(TSEffect1 effect)
{
    Action<int, object?, object?>? action;
    object? target, load;

    /// <summary>Whether there is a callback that hasn't been called yet.</summary>
    public bool IsPending => action != null;

    /// <summary>The callback receives the index of the part or hop that arrived, the target and the payload.</summary>
    public void SetMoveEndCallBack(Action<int, object?, object?> callback, object? target, object? load)
    {
        action = callback;
        this.target = target;
        this.load = load;
    }

    /// <param name="indexId">The part or hop that arrived; negative for the last one.</param>
    public void OnMoveEndCallBack(int indexId, bool showRelation)
    {
        var once = action;
        action = null;
        bool isLast = indexId < 0;
        once?.Invoke(isLast ? effect.EffectRelation.relationCount - 1 : indexId, target, load);
        if (!showRelation) return;

        bool isWasted = load is IEffectPayload carried && carried.HasNoEffectOn(target);
        bool fliesOn = !isLast && effect.FlyType == TSEffect1.FlyEnum.EJECTION;
        if (!isWasted) effect.EffectRelation.OnShowRelationRes(resetPos: !fliesOn);
    }

    public void OnClearMoveEndCallBack()
    {
        action = null;
        target = null;
        load = null;
    }
}

/// <summary>Notifies the owners, once and in order, when a use is over and the effect has been hidden, or when it is destroyed.</summary>
public sealed class TSEffectDestroyCallBack(TSEffect1 effect)
{
    readonly Queue<(Action<object?, TSEffect1> Action, object? Parameter)> waiting = [];

    public void SetDestroyCallBack(Action<object?, TSEffect1> callback, object? parameter) => waiting.Enqueue((callback, parameter));
    public void ClearDestroyCallBack() => waiting.Clear();

    /// <summary>Callbacks that are added during this call are kept for the next use.</summary>
    public void DestroyCallBack()
    {
        for (int left = waiting.Count; left > 0 && waiting.TryDequeue(out var next); left--)
            next.Action(next.Parameter, effect);
    }
}
