using static Guide.BTNodeStates;

namespace Guide;

public sealed class BTATrue : BTNode
{
    protected override BTNodeStates DoEvaluate() => Success;
}

public sealed class BTAFalse : BTNode
{
    protected override BTNodeStates DoEvaluate() => Fail;
}

/// <summary>Does its work at the first evaluation, and keeps the result until it is reset.</summary>
public abstract class BTAOnce : BTNode
{
    bool? loadSuccess;

    public override void Reset() => loadSuccess = null;

    protected sealed override BTNodeStates DoEvaluate() => (loadSuccess ??= Work()) ? Success : Fail;

    protected abstract bool Work();

    protected static bool Done(Action work)
    {
        work();
        return true;
    }

    /// <summary>False without a target. The mask ignores one that is no rectangle.</summary>
    protected static bool With(SceneObject? target, Action<RectTransform?> work) =>
        target != null && Done(() => work(target.Transform as RectTransform));
}

/// <summary>Calls a function until it stops running.</summary>
public sealed class BTACommonMethod(Func<BTNodeStates>? method) : BTNode
{
    BTNodeStates last = Running;

    public override void Reset()
    {
        last = Running;
        nodeState = Fail;
    }

    protected override BTNodeStates DoEvaluate()
    {
        if (last == Running) last = method?.Invoke() ?? Fail;
        return last;
    }
}

public sealed class BTAShowUIRectangleLightWhitMask(Func<SceneObject?> findTarget, string name) : BTAOnce
{
    public BTAShowUIRectangleLightWhitMask(string path) : this(() => Scenes.Find(path), path) { }

    public override void Reset()
    {
        base.Reset();
        UIGuideMask.RemoveRect(name);
    }

    protected override bool Work()
    {
        Log.Info($"in LoadShowUILight path:{name}");
        return With(findTarget(), target => UIGuideMask.AddRect(target, name, hideOnClick: false, followTransform: true));
    }
}

public sealed class BTAHideUIRectangleLightWhitMask(string path) : BTAOnce
{
    protected override bool Work()
    {
        Log.Info($"in LoadHideUILight path:{path}");
        return Done(() => UIGuideMask.RemoveRect(path));
    }
}

public sealed class BTAShowTips(Func<SceneObject?> findTarget, string path, string text, ArrowDir arrowDir) : BTAOnce
{
    public BTAShowTips(string path, string text, ArrowDir arrowDir) : this(() => Scenes.Find(path), path, text, arrowDir) { }

    protected override bool Work() => With(findTarget(), target => UIGuideMask.AddPureTextTips(target, path, text, arrowDir));
}

public sealed class BTAHideTips(string path) : BTAOnce
{
    protected override bool Work() => Done(() => UIGuideMask.RemovePureTextTips(path));
}

public sealed class BTAStartHighLight : BTAOnce
{
    protected override bool Work() => Done(UIGuideMask.StartHighlight);
}

public sealed class BTAStopHightLight : BTAOnce
{
    protected override bool Work()
    {
        UIGuideMask.StopHighlight();
        UIGuideMask.SetBlockClick(false);
        return true;
    }
}

/// <summary>Always fails: the tutorial has no timelines to play.</summary>
public sealed class BTATimeLine(string path) : BTAOnce
{
    protected override bool Work()
    {
        Log.Info($"in LoadTimeLine path:{path}");
        return false;
    }
}
