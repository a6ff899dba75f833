namespace UI;

/// <summary>Lets the rows of a list appear one after another.</summary>
public sealed class UIItemSequenceAnim : Component
{
    /// <summary>Seconds between two rows.</summary>
    public float _speed = 1;

    SceneObject[] items = [];

    public void OpenItemAnim()
    {
        items = [.. SceneObject.Children];
        foreach (var item in items) item.Active = false;
        ShowItem();
    }

    public void ShowItem()
    {
        StopRoutines();
        StartRoutine(Reveal());
    }

    IEnumerator Reveal()
    {
        foreach (var item in items)
        {
            yield return Wait.Seconds(_speed);

            // Rows that have never been filled stay hidden.
            if (item != null && item.Find<SkelnLoopListViewItem>()?.ItemIndex is not (null or -1))
                item.Active = true;
        }
    }
}
