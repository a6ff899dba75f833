namespace UI;

/// <summary>Where a list goes when its lines have changed.</summary>
public enum ListViewMoveType
{
    /// <summary>What the player reads keeps its place, although older lines have come in above it.</summary>
    RecoverToPreviousView,

    ToBottom,
    NoMovement,
}

/// <summary>
/// Fills the message area of the chat window with one channel, be it a talk or a page of the feed: a list with the newest at the foot. Its
/// first row is the sign that older things are loading.
/// </summary>
public abstract class UISocialChannel
{
    /// <summary>How far the list must be pulled for more, and the room that the sign of loading takes.</summary>
    protected const float LoadingTipItemHeight = 100;

    /// <summary>Whether the player was at the beginning when the list last moved.</summary>
    bool wasAtBeginning;

    public bool UnderControl { get; private set; }

    /// <summary>A player who reads the end still sees it when the list changes.</summary>
    public abstract bool IsReadingTheEnd { get; }

    protected SkelnLoopListView List { get; private set; } = null!;

    /// <summary>Shown in place of an empty list.</summary>
    protected SceneObject EmptySign { get; private set; } = null!;

    /// <summary>How many rows the list has, the signs of loading included.</summary>
    protected abstract int CurrentItemCount { get; }

    protected SkelnScrollRect Scroll => (SkelnScrollRect)List.ScrollRect;

    /// <summary>How far the list is scrolled; below 0 while it is pulled past its beginning.</summary>
    protected float Scrolled => List.ContainerTrans.AnchoredPosition.Y;

    /// <summary>How far it can be scrolled.</summary>
    protected float End => Math.Max(0, List.ContainerTrans.Size.Y - List.ViewPortHeight);

    public virtual void StartControl(SceneObject rootGO, string shownChannel)
    {
        UnderControl = true;
        EmptySign = rootGO.Child("NoMessage");
        List = rootGO.Get<SkelnLoopListView>("scroll_rect");
        if (!List.ListViewInited) List.InitListView(0, MakeItem);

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

    /// <summary>Called when a row has grown or shrunk, as by its translation. Waits a frame, until the row has its new size.</summary>
    public void OnItemSizeChanged(int index) => RoutineMgr.DelayFrameCall(1, () =>
    {
        if (!UnderControl || List.Alive == null) return;

        bool staysAtEnd = IsReadingTheEnd;
        List.OnItemSizeChanged(index);
        if (staysAtEnd) ScrollToBottom();
    });

    protected virtual bool IsSign(int row) => row == 0;

    /// <summary>Whether that sign shows now.</summary>
    protected abstract bool IsLoading(int sign);

    /// <summary>Whether that row holds something to read, whose place the player knows.</summary>
    protected virtual bool IsReadable(int row) => !IsSign(row);

    protected abstract SkelnLoopListViewItem MakeRow(int index);

    /// <summary>The player drags the list.</summary>
    protected abstract void OnPulled();

    protected abstract void OnReleased();

    /// <summary>The player has come to the beginning of the list without pulling it.</summary>
    protected abstract void OnBeginning();

    /// <summary>Called when a sign is to appear or to go.</summary>
    protected void RefreshSign(int row)
    {
        var sign = List.GetShownItemByItemIndex(row);
        if (sign == null) return;

        ShowSign(sign, IsLoading(row));
        List.OnItemSizeChanged(row);
    }

    /// <summary>The first readable row that is whole in sight.</summary>
    protected RowInSight? FindWhatIsRead()
    {
        foreach (var row in List.ItemList)
        {
            float place = -row.TopY - Scrolled;
            if (place >= 0 && IsReadable(row.ItemIndex)) return new(row.ItemIndex, place);
        }

        return null;
    }

    static void ShowSign(SkelnLoopListViewItem sign, bool isShown)
    {
        sign.SceneObject.Children[0].Active = isShown;
        sign.RectTransform.SizeDelta = sign.RectTransform.SizeDelta with { Y = isShown ? LoadingTipItemHeight : 0 };
    }

    SkelnLoopListViewItem? MakeItem(SkelnLoopListView list, int index)
    {
        if (index < 0 || index >= CurrentItemCount) return null;
        if (!IsSign(index)) return MakeRow(index);

        var sign = list.NewListViewItem("cont_network")!;
        ShowSign(sign, IsLoading(index));
        return sign;
    }

    /// <summary>
    /// A wheel can't pull the list past its beginning. It stops a hair's breadth before it. The list also moves when a sign of loading
    /// goes, and then the player hasn't come anew.
    /// </summary>
    void OnScrolled()
    {
        bool isAtBeginning = !Scroll.isDrag && Scrolled < 1 && End > 0;
        bool hasCome = isAtBeginning && !wasAtBeginning;
        wasAtBeginning = isAtBeginning;
        if (UnderControl && hasCome) OnBeginning();
    }

    /// <param name="Place">How far it stands below the upper edge of the list.</param>
    protected readonly record struct RowInSight(int Index, float Place);
}
