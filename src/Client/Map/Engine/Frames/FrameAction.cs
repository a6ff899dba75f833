namespace Skeln.Map;

/// <summary>
/// A small step of work that waits for its turn. With children it stands for a whole tree of work, of which each call does one step.
/// Classes keep their instances in a pool: a static Require fills one, <see cref="OnDestroyImpl"/> gives it back.
/// </summary>
public abstract class FrameAction
{
    readonly List<FrameAction> childActions = [];

    /// <summary>-1 until the own step has run.</summary>
    int nextExecutingChildActionIndex = -1;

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
    public bool IsRunning => nextExecutingChildActionIndex >= 0 && nextExecutingChildActionIndex < childActions.Count;

    public static long MakeKeyHelper(int id, FrameActionType type) => (long)id << 32 | (long)type;

    public void AddChildAction(FrameAction action) => childActions.Add(action);
    public void AddChildActions(List<FrameAction> actions) => childActions.AddRange(actions);

    /// <returns>Whether everything is done.</returns>
    public bool Do()
    {
        bool isFresh = nextExecutingChildActionIndex < 0;
        if (childActions.Count == 0 || isFresh)
        {
            DoImpl();
            if (childActions.Count == 0) return true;

            nextExecutingChildActionIndex = 0;
            return false;
        }

        if (nextExecutingChildActionIndex >= childActions.Count)
        {
            OnFinish();
            nextExecutingChildActionIndex = 0;
            DoImpl();
        }
        else if (isEnabled && childActions[nextExecutingChildActionIndex].Do())
        {
            nextExecutingChildActionIndex++;
        }

        return nextExecutingChildActionIndex >= childActions.Count || !isEnabled;
    }

    public void OnDestroy()
    {
        foreach (var child in childActions) child.OnDestroy();
        childActions.Clear();
        nextExecutingChildActionIndex = -1;
        OnDestroyImpl();
    }

    /// <summary>For a fresh use out of the pool.</summary>
    protected void InitAction() => executeTimeStamp = -1;

    protected abstract void DoImpl();

    /// <summary>Lets go of what it holds, and returns to its pool.</summary>
    protected abstract void OnDestroyImpl();

    /// <summary>All children of a round are done, and the next round begins.</summary>
    protected virtual void OnFinish() { }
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
