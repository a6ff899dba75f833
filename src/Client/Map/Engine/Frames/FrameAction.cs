namespace Skeln.Map;

/// <summary>
/// A small step of work that waits in a queue. With children, it represents a whole tree of work, and each call of <see cref="Do"/> runs
/// one step of it. Classes keep their instances in a pool: a static method Require takes one out, <see cref="OnDestroyImpl"/> returns it.
/// </summary>
public abstract class FrameAction
{
    // The children form a linked list, because a separate list in each pooled object would have to grow first.
    FrameAction? firstChild, lastChild, nextSibling;

    /// <summary>The next child to run; null when all are done.</summary>
    FrameAction? nextChild;

    bool hasStarted;

    /// <summary>The number of the update in which an action with <see cref="keepAlive"/> last finished a round; -1 before that.</summary>
    public long executeTimeStamp { get; set; } = -1;

    public abstract long key { get; }
    public abstract FrameActionType type { get; }
    public virtual string name => GetType().Name;
    public virtual string debugInfo => $"{name} {key}";

    /// <summary>The data of the layer that the action belongs to, or null. When that layer is destroyed, the action is dropped.</summary>
    public virtual object? owner => null;

    /// <summary>While false, no child is run.</summary>
    public virtual bool isEnabled => true;

    /// <summary>Whether the action stays in its queue when it is done, and starts again in a later frame.</summary>
    public virtual bool keepAlive => false;

    /// <summary>Whether the action's own step is done, but children remain.</summary>
    public bool IsRunning => hasStarted && nextChild != null;

    public static long MakeKeyHelper(int id, FrameActionType type) => (long)id << 32 | (long)type;

    public void AddChildAction(FrameAction action)
    {
        if (lastChild == null)
            firstChild = action;
        else
            lastChild.nextSibling = action;

        lastChild = action;
        nextChild ??= action;
    }

    public void AddChildActions(List<FrameAction> actions)
    {
        foreach (var action in actions) AddChildAction(action);
    }

    /// <summary>Runs the action's own step, or one step of the next child.</summary>
    /// <returns>Whether everything is done.</returns>
    public bool Do()
    {
        if (!hasStarted || firstChild == null)
        {
            DoImpl();
            hasStarted = firstChild != null;
            return !hasStarted;
        }

        if (nextChild == null)
            Restart();
        else if (isEnabled)
            RunChild(nextChild);

        // An action that may not run its children counts as done without them.
        return nextChild == null || !isEnabled;
    }

    public void OnDestroy()
    {
        while (firstChild != null) ReleaseFirstChild();
        nextChild = null;
        hasStarted = false;
        OnDestroyImpl();
    }

    /// <summary>Prepares an action from the pool for its next use.</summary>
    protected void InitAction() => executeTimeStamp = -1;

    protected abstract void DoImpl();

    /// <summary>Releases everything that the action refers to, and returns it to its pool.</summary>
    protected abstract void OnDestroyImpl();

    /// <summary>Called between two rounds, when all children are done and about to run again.</summary>
    protected virtual void OnFinish() { }

    /// <summary>Starts the next round of an action that stays in its queue.</summary>
    void Restart()
    {
        OnFinish();
        nextChild = firstChild;
        DoImpl();
    }

    void RunChild(FrameAction child)
    {
        if (!child.Do()) return;

        nextChild = child.nextSibling;
        if (!keepAlive) ReleaseFirstChild();
    }

    void ReleaseFirstChild()
    {
        var child = firstChild!;
        firstChild = child.nextSibling;
        if (firstChild == null) lastChild = null;
        child.nextSibling = null;
        child.OnDestroy();
    }
}

public enum FrameActionType
{
    AddTileObject,
    AddTileObject2,
    RemoveTileObject,
    RemoveTileObject2,
    UpdateTileObject,
    UpdateTileObject2,
    UpdateTileObjects,
    UpdateTileObjects2,
    UpdateTileObjectCull,
    UpdateTileObjectCull2,
    CheckDecorationObjectOverlap,
    CheckDecorationObjectOverlap2,
    SetGridObjectVisibility,
    ShowFrontTile,
    ShowFrontTile2,
    HideFrontTile,
    HideFrontTile2,
    UpdateFrontLayerViewport,
    UpdateFrontLayerViewport2,
    SetObjectActive,
}
