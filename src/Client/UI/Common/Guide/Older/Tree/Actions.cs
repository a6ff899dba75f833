/*
 * Leaf nodes for scripted tutorials, which put frames, tips and highlighting on the screen through
 * UIGuideMask or call a given function. BTNode.Evaluate runs them every frame, so BTAOnce makes
 * sure that the work behind a node is done once per run and its result repeated. Showing and
 * hiding are separate nodes that share no object, only the key under which the frame or tip was
 * added.
 */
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

/// <summary>Does its work when it is first evaluated, and keeps the result until it is reset.</summary>
public abstract class BTAOnce : BTNode
{
    bool? hasSucceeded;

    public override void Reset() => hasSucceeded = null;

    /// <summary>
    /// A failure is kept as well: a target that is missing at the first evaluation isn't looked for
    /// again until Reset. If Execute throws, nothing is kept and the next evaluation tries again.
    /// </summary>
    protected sealed override BTNodeStates DoEvaluate() => (hasSucceeded ??= Execute()) ? Success : Fail;

    /// <returns>Whether it was successful.</returns>
    protected abstract bool Execute();
}

/// <summary>Calls a function until it stops returning Running.</summary>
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
        // A missing function counts as Fail. After any result but Running, the function isn't
        // called again before Reset.
        if (last == Running) last = method?.Invoke() ?? Fail;
        return last;
    }
}

public sealed class BTAShowUIRectangleLightWhitMask(Func<SceneObject?> findTarget, string name) : BTAOnce
{
    /// <summary>
    /// The lookup is deferred to the first evaluation, so the object needn't exist yet when the
    /// tree is built.
    /// </summary>
    public BTAShowUIRectangleLightWhitMask(string path) : this(() => Scenes.Find(path), path) { }

    public override void Reset()
    {
        base.Reset();
        // Takes the frame away too, so a reset tree leaves none behind.
        UIGuideMask.RemoveRect(name);
    }

    protected override bool Execute()
    {
        Log.Info($"in LoadShowUILight path:{name}");
        var target = findTarget();
        if (target == null) return false;

        UIGuideMask.AddRect(target.Transform as RectTransform, name, hideOnClick: false, followTransform: true);
        return true;
    }
}

/// <summary>
/// The path must equal the name given to the node that added the frame. Succeeds whether or not
/// there was one.
/// </summary>
public sealed class BTAHideUIRectangleLightWhitMask(string path) : BTAOnce
{
    protected override bool Execute()
    {
        Log.Info($"in LoadHideUILight path:{path}");
        UIGuideMask.RemoveRect(path);
        return true;
    }
}

/// <summary>
/// Reset only allows the tip to be added again; removing it takes a BTAHideTips with the same path.
/// </summary>
public sealed class BTAShowTips(Func<SceneObject?> findTarget, string path, string text, ArrowDir arrowDir) : BTAOnce
{
    public BTAShowTips(string path, string text, ArrowDir arrowDir) : this(() => Scenes.Find(path), path, text, arrowDir) { }

    protected override bool Execute()
    {
        var target = findTarget();
        if (target == null) return false;

        UIGuideMask.AddPureTextTips(target.Transform as RectTransform, path, text, arrowDir);
        return true;
    }
}

public sealed class BTAHideTips(string path) : BTAOnce
{
    protected override bool Execute()
    {
        UIGuideMask.RemovePureTextTips(path);
        return true;
    }
}

public sealed class BTAStartHighLight : BTAOnce
{
    protected override bool Execute()
    {
        UIGuideMask.StartHighlight();
        return true;
    }
}

public sealed class BTAStopHightLight : BTAOnce
{
    protected override bool Execute()
    {
        UIGuideMask.StopHighlight();
        // Also lets clicks through again, which BTAStartHighLight doesn't block itself.
        UIGuideMask.SetBlockClick(false);
        return true;
    }
}

/// <summary>Always fails: the tutorial has no timelines to play.</summary>
public sealed class BTATimeLine(string path) : BTAOnce
{
    protected override bool Execute()
    {
        Log.Info($"in LoadTimeLine path:{path}");
        return false;
    }
}
