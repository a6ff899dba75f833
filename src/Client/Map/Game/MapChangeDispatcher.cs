namespace Skeln;

/// <summary>
/// The camera may stay at one height for hours while things come and go below it, so those who have gone are forgotten without a change.
/// </summary>
abstract class MapChangeDispatcher<T> : LoopActionController<T, LoopNode<T>> where T : class
{
    const int MostGone = 16;

    int gone;
    bool isPerforming;

    public override int AddAction(object? listener, T? action)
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
}
