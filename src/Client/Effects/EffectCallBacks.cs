namespace Game.Effect;

/// <summary>What a flying effect brings to its target. Where it is wasted, no follow-up effect is shown.</summary>
public interface IEffectLoad
{
    bool IsWastedOn(object? target);
}

/// <summary>Tells the owner, once, that the flight has reached its end.</summary>
public sealed class TSEffectMoveEndCallBack(TSEffect1 effect)
{
    Action<int, object?, object?>? action;
    object? target, load;

    /// <summary>Whether the flight hasn't reached its end yet.</summary>
    public bool IsAwaited => action != null;

    /// <summary>The callback gets the number of the part or hop that has arrived, the target and the load.</summary>
    public void SetMoveEndCallBack(Action<int, object?, object?> callback, object? target, object? load)
    {
        action = callback;
        this.target = target;
        this.load = load;
    }

    /// <param name="indexId">Below 0: the last one.</param>
    public void OnMoveEndCallBack(int indexId, bool showRelation)
    {
        var once = action;
        action = null;
        bool isLast = indexId < 0;
        once?.Invoke(isLast ? effect.EffectRelation.relationCount - 1 : indexId, target, load);
        if (!showRelation) return;

        bool isWasted = load is IEffectLoad carried && carried.IsWastedOn(target);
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

/// <summary>Tells the owners, once and in order, that a use is over and the effect is hidden.</summary>
public sealed class TSEffectDestroyCallBack(TSEffect1 effect)
{
    readonly Queue<(Action<object?, TSEffect1> Action, object? Parameter)> waiting = [];

    public void SetDestroyCallBack(Action<object?, TSEffect1> callback, object? parameter) => waiting.Enqueue((callback, parameter));
    public void ClearDestroyCallBack() => waiting.Clear();

    /// <summary>What a callback adds meanwhile belongs to the next use.</summary>
    public void DestroyCallBack()
    {
        for (int left = waiting.Count; left > 0 && waiting.TryDequeue(out var next); left--)
            next.Action(next.Parameter, effect);
    }
}
