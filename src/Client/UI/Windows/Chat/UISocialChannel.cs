namespace UI;

/// <summary>How a list scrolls when its entries have changed.</summary>
public enum ListViewMoveType
{
    /// <summary>Keeps the item being read in place, even if older ones have been inserted above it.</summary>
    RecoverToPreviousView,

    ToBottom,
    NoMovement,
}

/// <summary>
/// Shows one channel in a list, either a conversation or a page of the feed. The newest item is at the bottom. The first row is the loading
/// indicator for older ones.
/// </summary>
public abstract class UISocialChannel
{
    /// <summary>Height of the loading indicator, and the distance that the list must be pulled to load more.</summary>
    protected const float LoadingTipItemHeight = 100;

    bool wasAtBeginning;

    public bool UnderControl { get; private set; }

    /// <summary>Whether the player is at the end of the list or close to it.</summary>
    public abstract bool IsAtEnd { get; }

    protected SkelnLoopListView List { get; private set; } = null!;

    /// <summary>Shown instead of an empty list.</summary>
    protected SceneObject EmptyHint { get; private set; } = null!;

    /// <summary>Number of rows, including loading indicators.</summary>
    protected abstract int CurrentItemCount { get; }

    protected SkelnScrollRect Scroll => (SkelnScrollRect)List.ScrollRect;

    /// <summary>Scroll offset of the list; negative while it is pulled past its beginning.</summary>
    protected float ScrollOffset => List.ContainerTrans.AnchoredPosition.Y;

    /// <summary>Maximum scroll offset.</summary>
    protected float End => Math.Max(0, List.ContainerTrans.Size.Y - List.ViewPortHeight);

    public virtual void StartControl(SceneObject rootGO, string shownChannel)
    {
        UnderControl = true;
        EmptyHint = rootGO.Child("NoMessage");
        List = rootGO.Get<SkelnLoopListView>("scroll_rect");
        if (!List.ListViewInited) List.InitListView(0, CreateItem);

        Scroll.onDrag = _ => OnPulled();
        Scroll.onEndDrag = _ => OnReleased();
        Scroll.Changed = _ => OnScrolled();
    }

    public virtual void StopControl()
    {
        if (!UnderControl) return;

        UnderControl = false;
        EventMgr.UnregisterEvent(this);
        MessageMgr.UnregisterMsg(this);
        ClearLoopListView();
    }

    public virtual void ClearLoopListView() => List.SetListItemCount(0);

    public void ScrollToBottom() => List.MovePanelToItemIndex(CurrentItemCount - 1);

    public abstract void RefreshDataAndShowItems(ListViewMoveType moveType);

    /// <summary>
    /// Called when a row's height has changed, for example because of a translation. Waits a frame until the row has its new size.
    /// </summary>
    public void OnItemSizeChanged(int index) => RoutineMgr.DelayFrameCall(1, () =>
    {
        if (!UnderControl || List.Alive == null) return;

        bool staysAtEnd = IsAtEnd;
        List.OnItemSizeChanged(index);
        if (staysAtEnd) ScrollToBottom();
    });

    protected virtual bool IsTipRow(int row) => row == 0;

    /// <summary>Whether the loading indicator in that row should be shown.</summary>
    protected abstract bool IsLoading(int row);

    /// <summary>Whether the row contains something to read, so that its position can be kept.</summary>
    protected virtual bool IsReadable(int row) => !IsTipRow(row);

    protected abstract SkelnLoopListViewItem CreateRow(int index);

    /// <summary>Called while the player drags the list.</summary>
    protected abstract void OnPulled();

    protected abstract void OnReleased();

    /// <summary>Called when the list reaches its beginning without being dragged.</summary>
    protected abstract void OnStartReached();

    /// <summary>Updates a loading indicator that should appear or disappear.</summary>
    protected void RefreshTipRow(int row)
    {
        var sign = List.GetShownItemByItemIndex(row);
        if (sign == null) return;

        ShowTipRow(sign, IsLoading(row));
        List.OnItemSizeChanged(row);
    }

    /// <summary>The first readable row that isn't cut off at the top.</summary>
    protected VisibleRow? FindFirstVisibleRow()
    {
        foreach (var row in List.ItemList)
        {
            float place = -row.TopY - ScrollOffset;
            if (place >= 0 && IsReadable(row.ItemIndex)) return new(row.ItemIndex, place);
        }

        return null;
    }

    static void ShowTipRow(SkelnLoopListViewItem sign, bool isShown)
    {
        sign.SceneObject.Children[0].Active = isShown;
        sign.RectTransform.SizeDelta = sign.RectTransform.SizeDelta with { Y = isShown ? LoadingTipItemHeight : 0 };
    }

    SkelnLoopListViewItem? CreateItem(SkelnLoopListView list, int index)
    {
        if (index < 0 || index >= CurrentItemCount) return null;
        if (!IsTipRow(index)) return CreateRow(index);

        var sign = list.NewListViewItem("cont_network")!;
        ShowTipRow(sign, IsLoading(index));
        return sign;
    }

    /// <summary>Detects when the list reaches its beginning without being dragged. The mouse wheel can't pull it any further.</summary>
    void OnScrolled()
    {
        bool isAtBeginning = !Scroll.isDrag && ScrollOffset < 1 && End > 0;
        bool hasCome = isAtBeginning && !wasAtBeginning;
        wasAtBeginning = isAtBeginning;
        if (UnderControl && hasCome) OnStartReached();
    }

    /// <param name="Place">Distance from the top edge of the visible area.</param>
    protected readonly record struct VisibleRow(int Index, float Place);
}
