namespace UI;

/// <summary>Fills a layout with copies of its item, and keeps them for reuse. The layout on the same node arranges them.</summary>
public class UIGrid : Component
{
    /// <summary>The prototype, which stays hidden.</summary>
    public SceneObject item;

    /// <summary>Seconds between two items of <see cref="AddItems"/>; with 0 all appear at once.</summary>
    public float addItemCD = .06f;

    readonly Queue<SceneObject> pool = [];
    readonly Queue<object?> tempList = [];

    public List<SceneObject> MList { get; } = [];
    public List<UIGridItem> ItemList { get; } = [];

    /// <summary>Shows one more item, for the caller to fill.</summary>
    public SceneObject AddItem()
    {
        var copy = pool.TryDequeue(out var pooled) && pooled != null ? pooled : item.Clone(SceneObject);
        copy.Active = true;
        copy.SiblingIndex = int.MaxValue;
        MList.Add(copy);
        return copy;
    }

    /// <summary>Shows another item and returns its component, which must exist.</summary>
    public T AddItem<T>() where T : Component
    {
        var component = AddItem().Get<T>();
        if (component.Alive is UIGridItem gridItem) ItemList.Add(gridItem);
        return component;
    }

    /// <summary>
    /// Shows an item for each entry, one after another, after the existing ones. If the grid is inactive, this starts when it is shown.
    /// </summary>
    public void AddItems<T>(IEnumerable<T> dataList)
    {
        if (IsRunning) tempList.Clear();
        foreach (var data in dataList) tempList.Enqueue(data);
        if (IsRunning) StartFilling();
    }

    /// <summary>Passes new data to the existing items. Does nothing if there are too few of them.</summary>
    public void FreshItems<T>(IReadOnlyList<T> dataList)
    {
        if (ItemList.Count < dataList.Count) return;

        for (int i = 0; i < dataList.Count; i++) Fill(ItemList[i], dataList[i]);
    }

    public void Clear()
    {
        StopRoutines();
        foreach (var shown in MList)
        {
            if (shown == null) continue;

            shown.Active = false;
            pool.Enqueue(shown);
        }

        MList.Clear();
        ItemList.Clear();
        tempList.Clear();
    }

    protected override void OnCreate()
    {
        if (item != null)
        {
            item.Active = false;
            return;
        }

        Log.Error($"The grid at {SceneObject.Path} has no item.");
        Destroy();
    }

    protected override void OnEnable() => StartFilling();

    // If one item fails, the others must still be shown.
    static void Fill(UIGridItem gridItem, object? data)
    {
        try
        {
            gridItem.InitData(data);
        }
        catch (Exception error)
        {
            Log.Error(error);
        }
    }

    void StartFilling()
    {
        StopRoutines();
        if (tempList.Count > 0) StartRoutine(Steps());

        IEnumerator Steps()
        {
            while (tempList.TryDequeue(out object? data))
            {
                Fill(AddItem<UIGridItem>(), data);
                if (addItemCD > 0) yield return Wait.Seconds(addItemCD);
            }
        }
    }
}

/// <summary>Base class of a grid's cells.</summary>
public class UIGridItem : Component
{
    /// <summary>Scroll views that get the drags on the cell, each along its own axis. No template sets them.</summary>
    public ScrollArea? _scroll, _scroll2;

    public virtual void InitData(object? data) { }

    protected override void OnCreate()
    {
        // Without scroll views, drags are left to any scroll area above the cell.
        if (_scroll == null && _scroll2 == null) return;

        Forward(EventTriggerType.BeginDrag, (scroll, data) => scroll.OnBeginDrag(data));
        Forward(EventTriggerType.Drag, (scroll, data) => scroll.OnDrag(data));
        Forward(EventTriggerType.EndDrag, (scroll, data) => scroll.OnEndDrag(data));
    }

    void Forward(EventTriggerType type, Action<ScrollArea, PointerData> pass) => SceneObject.AddListener(type, (_, data) =>
    {
        var delta = data.Delta;
        foreach (var scroll in (ReadOnlySpan<ScrollArea?>)[_scroll, _scroll2])
        {
            if (scroll == null) continue;

            data.Delta = new(scroll.Horizontal ? delta.X : 0, scroll.Vertical ? delta.Y : 0);
            pass(scroll, data);
        }
    });
}
