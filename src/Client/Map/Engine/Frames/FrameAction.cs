namespace Skeln.Map;

/// <summary>
/// A small step of work that waits in a queue. With children it stands for a whole tree of work, of which each call of <see cref="Do"/>
/// does one step. Classes keep their instances in a pool: a static Require fills one, <see cref="OnDestroyImpl"/> gives it back.
/// </summary>
public abstract class FrameAction
{
    // The children are a chain, since the list of each pooled object would grow anew.
    FrameAction? firstChild, lastChild, nextSibling;

    /// <summary>The child whose turn it is; null when all are done.</summary>
    FrameAction? nextChild;

    bool hasBegun;

    /// <summary>The frame in which it was last done, for an action with <see cref="keepAlive"/>.</summary>
    public long executeTimeStamp { get; set; } = -1;

    public abstract long key { get; }
    public abstract FrameActionType type { get; }
    public virtual string name => GetType().Name;
    public virtual string debugInfo => $"{name} {key}";

    /// <summary>The layer whose work this is. When that is destroyed, the action is dropped. Null for none.</summary>
    public virtual object? owner => null;

    /// <summary>While false no child runs.</summary>
    public virtual bool isEnabled => true;

    /// <summary>Whether it stays in its queue and begins anew in the next frame.</summary>
    public virtual bool keepAlive => false;

    /// <summary>Whether its own step has been done, and children remain.</summary>
    public bool IsRunning => hasBegun && nextChild != null;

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

    /// <summary>Does its own step, or one of the child whose turn it is.</summary>
    /// <returns>Whether everything is done.</returns>
    public bool Do()
    {
        if (!hasBegun || firstChild == null)
        {
            DoImpl();
            hasBegun = firstChild != null;
            return !hasBegun;
        }

        if (nextChild == null)
            BeginAnew();
        else if (isEnabled)
            DoChild(nextChild);

        // An action that may not do its children is done without them.
        return nextChild == null || !isEnabled;
    }

    public void OnDestroy()
    {
        while (firstChild != null) DropFirstChild();
        nextChild = null;
        hasBegun = false;
        OnDestroyImpl();
    }

    /// <summary>Prepares an action from the pool for its next use.</summary>
    protected void InitAction() => executeTimeStamp = -1;

    protected abstract void DoImpl();

    /// <summary>Lets go of what it holds, and returns to its pool.</summary>
    protected abstract void OnDestroyImpl();

    /// <summary>Called between two rounds: all children are done, and will be done again.</summary>
    protected virtual void OnFinish() { }

    /// <summary>Begins the next round of an action that stays.</summary>
    void BeginAnew()
    {
        OnFinish();
        nextChild = firstChild;
        DoImpl();
    }

    void DoChild(FrameAction child)
    {
        if (!child.Do()) return;

        nextChild = child.nextSibling;
        if (!keepAlive) DropFirstChild();
    }

    /// <summary>Returns the child to its pool at once, since the next action may need it.</summary>
    void DropFirstChild()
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
