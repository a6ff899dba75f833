namespace Skeln.Map;

/// <summary>
/// A small step of work that waits for its turn. With children it stands for a whole tree of work, of which each call does one step.
/// Classes keep their instances in a pool: a static Require fills one, <see cref="OnDestroyImpl"/> gives it back.
/// </summary>
public abstract class FrameAction
{
    // A chain, since lists in pooled objects would grow each by itself.
    FrameAction? firstChild, lastChild, nextSibling;

    /// <summary>Whose turn it is; null when all are done.</summary>
    FrameAction? nextChild;

    bool hasBegun;

    /// <summary>The frame in which it was last done, if it is one that stays.</summary>
    public long executeTimeStamp { get; set; } = -1;

    public abstract long key { get; }
    public abstract FrameActionType type { get; }
    public virtual string name => GetType().Name;
    public virtual string debugInfo => $"{name} {key}";

    /// <summary>The layer whose work it is, if it must go with that.</summary>
    public virtual object? owner => null;

    /// <summary>While false no child runs.</summary>
    public virtual bool isEnabled => true;

    /// <summary>It stays in its queue and begins anew in the next frame.</summary>
    public virtual bool keepAlive => false;

    /// <summary>The own step has run, and children remain.</summary>
    public bool IsRunning => hasBegun && nextChild != null;

    public static long MakeKeyHelper(int id, FrameActionType type) => (long)id << 32 | (long)type;

    public void AddChildAction(FrameAction action)
    {
        if (lastChild == null) firstChild = action;
        else lastChild.nextSibling = action;
        lastChild = action;
        nextChild ??= action;
    }

    public void AddChildActions(List<FrameAction> actions)
    {
        foreach (var action in actions) AddChildAction(action);
    }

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
        {
            OnFinish();
            nextChild = firstChild;
            DoImpl();
        }
        else if (isEnabled && nextChild.Do())
        {
            nextChild = nextChild.nextSibling;
            if (!keepAlive) DropFirstChild();
        }

        return nextChild == null || !isEnabled;
    }

    public void OnDestroy()
    {
        while (firstChild != null) DropFirstChild();
        nextChild = null;
        hasBegun = false;
        OnDestroyImpl();
    }

    /// <summary>For a fresh use out of the pool.</summary>
    protected void InitAction() => executeTimeStamp = -1;

    protected abstract void DoImpl();

    /// <summary>Lets go of what it holds, and returns to its pool.</summary>
    protected abstract void OnDestroyImpl();

    /// <summary>All children of a round are done, and the next round begins.</summary>
    protected virtual void OnFinish() { }

    /// <summary>Back to its pool, where the next one may already need it.</summary>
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
