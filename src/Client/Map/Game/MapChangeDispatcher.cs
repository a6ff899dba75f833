namespace Skeln;

/// <summary>
/// Notifies handlers of changes to the map. The base class only discards removed handlers at the next change. Since the camera can stay at
/// the same height for hours while objects come and go, adding a handler also discards them if there are many.
/// </summary>
/// <param name="notify">Notifies a single handler.</param>
sealed class MapChangeDispatcher<THandler, TChange>(Action<THandler, TChange> notify) : LoopActionController<THandler, LoopNode<THandler>>
    where THandler : class
{
    const int MaxRemoved = 16;

    TChange change = default!;
    int removedCount;
    bool isPerforming;

    public void Notify(TChange changed)
    {
        change = changed;
        Perform();
    }

    public override int AddAction(object? listener, THandler? action)
    {
        if (removedCount > MaxRemoved && !isPerforming)
        {
            Resync();
            removedCount = 0;
        }

        return base.AddAction(listener, action);
    }

    public override void Perform()
    {
        isPerforming = true;
        removedCount = 0;
        base.Perform();
        isPerforming = false;
    }

    public override void RemoveAction(object? listener)
    {
        removedCount++;
        base.RemoveAction(listener);
    }

    protected override void InvokeAction(ref LoopNode<THandler> node) => notify(node.Action, change);
}
