namespace UI;

/// <summary>Where a list goes when its lines have changed.</summary>
public enum ListViewMoveType
{
    /// <summary>What the player reads keeps its place, although older lines have come in above it.</summary>
    RecoverToPreviousView,

    ToBottom,
    NoMovement,
}

/// <summary>Fills the message area of the chat window with one channel, be it a talk or a page of the feed.</summary>
public abstract class UISocialChannel
{
    public bool UnderControl { get; private set; }

    public virtual void StartControl(SceneObject rootGO, string shownChannel) => UnderControl = true;

    public virtual void StopControl() => UnderControl = false;

    public abstract void RefreshDataAndShowItems(ListViewMoveType moveType);

    /// <summary>Called when a row has grown or shrunk, as by its translation.</summary>
    public abstract void OnItemSizeChanged(int index);
}
