namespace UI;

/// <summary>
/// A page of the feed, with the newest at the foot. Pulled past its beginning it loads older things, past its end the newest ones; the
/// wheel only has to reach the beginning.
/// </summary>
public abstract class UIFeedChannel : UISocialChannel
{
    /// <summary>How far the list must be pulled, and the room that the sign of waiting takes.</summary>
    const float LoadingTipItemHeight = 100;

    /// <summary>In seconds: no answer comes after that.</summary>
    const float LongestWait = 10;

    /// <summary>The page that is pulled for; it is asked for at the release.</summary>
    PullTimming pulled;

    PullTimming waitingFor;
    SceneObject emptySign = null!;
    bool hasAll;
    int waits;

    protected SkelnLoopListView List { get; private set; } = null!;

    protected abstract int Count { get; }

    /// <summary>The player has begun to write in one of the rows, which would show something else after a new page.</summary>
    protected virtual bool IsWriting => false;

    /// <summary>The list's last row. It and row 0 hold the signs of waiting, and what the page shows stands between them.</summary>
    int Last => Count + 1;

    SkelnScrollRect Scroll => (SkelnScrollRect)List.ScrollRect;

    /// <summary>How far the list is scrolled; below 0 while it is pulled past its beginning.</summary>
    float Scrolled => List.ContainerTrans.AnchoredPosition.Y;

    float End => Math.Max(0, List.ContainerTrans.Size.Y - List.ViewPortHeight);

    protected bool IsAtEnd => Scrolled + 1 > End;

    public override void StartControl(SceneObject rootGO, string shownChannel)
    {
        base.StartControl(rootGO, shownChannel);
        emptySign = rootGO.Child("NoMessage");
        List = rootGO.Get<SkelnLoopListView>("scroll_rect");
        if (!List.ListViewInited) List.InitListView(0, MakeItem);

        Scroll.onDrag = _ => pulled = PulledFor();
        Scroll.onEndDrag = _ => Load(pulled);
        Scroll.Changed = _ =>
        {
            // The wheel stops a hair's breadth before it.
            bool isAtBeginning = !Scroll.isDrag && Scrolled < 1 && End > 0;
            if (isAtBeginning && !hasAll) Load(PullTimming.History);
        };

        hasAll = false;
        waitingFor = PullTimming.Invalid;
        RefreshDataAndShowItems(ListViewMoveType.ToBottom);
        Load(PullTimming.Latest);
    }

    public override void StopControl()
    {
        if (!UnderControl) return;

        base.StopControl();
        EventMgr.UnregisterEvent(this);
        MessageMgr.UnregisterMsg(this);
        List.SetListItemCount(0);
    }

    /// <summary>Waits a frame, until the row has its new size. Who looks at the newest goes on doing so.</summary>
    public override void OnItemSizeChanged(int index) => RoutineMgr.DelayFrameCall(1, () =>
    {
        if (!UnderControl || List.Alive == null) return;

        bool isAtEnd = IsAtEnd;
        List.OnItemSizeChanged(index);
        if (isAtEnd) List.MovePanelToItemIndex(Last);
    });

    public override void RefreshDataAndShowItems(ListViewMoveType moveType)
    {
        if (!UnderControl) return;

        int countBefore = List.ItemTotalCount;
        var reading = FindWhatIsRead();
        Rebuild();
        emptySign.Active = Count == 0;
        List.SetListItemCount(Last + 1, resetPos: false);
        if (moveType == ListViewMoveType.ToBottom || reading == null)
            List.MovePanelToItemIndex(Last);
        else if (moveType == ListViewMoveType.RecoverToPreviousView)
            List.MovePanelToItemIndex(reading.Value.Index + List.ItemTotalCount - countBefore, reading.Value.Place);
        else
            List.RefreshAllShownItem();
    }

    /// <summary>Loads what has happened on this page. Who reads older things or writes isn't disturbed.</summary>
    protected void LoadNews()
    {
        if (!IsWriting && Scrolled + LoadingTipItemHeight > End) Load(PullTimming.Latest);
    }

    /// <summary>Reads the store anew.</summary>
    protected abstract void Rebuild();

    protected abstract void Ask(PullTimming page);

    protected abstract SkelnLoopListViewItem MakeRow(int index);

    /// <summary>A page has come, or none will.</summary>
    /// <param name="hasMore">Whether the page holds anything.</param>
    protected void OnPage(PullTimming page, bool hasMore)
    {
        var wanted = waitingFor;
        EndWaiting();
        if (page == PullTimming.History) hasAll = !hasMore;
        if (page == PullTimming.Invalid) return;

        bool staysInPlace = page == PullTimming.History && wanted != PullTimming.Invalid;
        RefreshDataAndShowItems(staysInPlace ? ListViewMoveType.RecoverToPreviousView : ListViewMoveType.ToBottom);
    }

    PullTimming PulledFor()
    {
        if (Scrolled < -LoadingTipItemHeight) return PullTimming.History;

        return Scrolled > End + LoadingTipItemHeight ? PullTimming.Latest : PullTimming.Invalid;
    }

    void Load(PullTimming page)
    {
        pulled = PullTimming.Invalid;
        if (!UnderControl || page == PullTimming.Invalid || waitingFor != PullTimming.Invalid) return;

        waitingFor = page;
        ShowTip(page == PullTimming.History ? 0 : Last);
        Ask(page);
        int wait = ++waits;
        NTimer.CountDown(LongestWait, () =>
        {
            if (!UnderControl || waits != wait || waitingFor == PullTimming.Invalid) return;

            EndWaiting();
            FloatTips.FloatKey("MENU_server_disconnected_title");
        });
    }

    void EndWaiting()
    {
        waitingFor = PullTimming.Invalid;
        ShowTip(0);
        ShowTip(Last);
    }

    /// <summary>The first row that is whole in sight, and where it stands.</summary>
    (int Index, float Place)? FindWhatIsRead()
    {
        foreach (var row in List.ItemList)
        {
            float place = -row.TopY - Scrolled;
            if (place >= 0 && row.ItemIndex > 0 && row.ItemIndex < List.ItemTotalCount - 1)
                return (row.ItemIndex, place);
        }

        return null;
    }

    SkelnLoopListViewItem? MakeItem(SkelnLoopListView list, int index)
    {
        if (index < 0 || index > Last) return null;

        bool isTip = index == 0 || index == Last;
        return isTip ? FillTip(list.NewListViewItem("cont_network")!, index) : MakeRow(index);
    }

    void ShowTip(int index)
    {
        var tip = List.GetShownItemByItemIndex(index);
        if (tip == null) return;

        FillTip(tip, index);
        List.OnItemSizeChanged(index);
    }

    SkelnLoopListViewItem FillTip(SkelnLoopListViewItem tip, int index)
    {
        var page = index == 0 ? PullTimming.History : PullTimming.Latest;
        bool isShown = waitingFor == page;
        tip.SceneObject.Children[0].Active = isShown;
        tip.RectTransform.SizeDelta = tip.RectTransform.SizeDelta with { Y = isShown ? LoadingTipItemHeight : 0 };
        return tip;
    }
}
