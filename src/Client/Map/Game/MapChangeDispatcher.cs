namespace Skeln;

/// <summary>
/// Tells handlers what has changed on the map. The base class forgets those who have gone at the next change. But the camera may stay at
/// one height for hours while things come and go below it, so a newcomer has them forgotten, too, once they are many.
/// </summary>
/// <param name="tell">Tells one handler.</param>
sealed class MapChangeDispatcher<THandler, TChange>(Action<THandler, TChange> tell) : LoopActionController<THandler, LoopNode<THandler>>
    where THandler : class
{
    const int MostGone = 16;

    TChange change = default!;
    int gone;
    bool isPerforming;

    public void Tell(TChange changed)
    {
        change = changed;
        Perform();
    }

    public override int AddAction(object? listener, THandler? action)
    {
        if (gone > MostGone && !isPerforming)
        {
            Resync();
            gone = 0;
        }

        return base.AddAction(listener, action);
    }

    public override void Perform()
    {
        isPerforming = true;
        gone = 0;
        base.Perform();
        isPerforming = false;
    }

    public override void RemoveAction(object? listener)
    {
        gone++;
        base.RemoveAction(listener);
    }

    protected override void InvokeAction(ref LoopNode<THandler> node) => tell(node.Action, change);
}
