namespace UI;

/// <summary>
/// A page of the feed. Pulling it past its beginning loads older items, and past its end the latest. With the mouse wheel, reaching the
/// beginning is enough.
/// </summary>
public abstract class UIFeedChannel : UISocialChannel
{
    /// <summary>Timeout for an answer, in seconds.</summary>
    const float TimeoutSeconds = 10;

    /// <summary>The page that will be requested when the player releases the list.</summary>
    PullTimming pulled;

    PullTimming pendingPull;

    /// <summary>Timer that ends the wait if no answer arrives.</summary>
    int waitTimer;

    bool hasLoadedAll;

    /// <summary>Whether something has changed while a page was loading.</summary>
    bool isOutdated;

    protected abstract int Count { get; }

    /// <summary>Whether the player has an unsent comment in one of the rows.</summary>
    protected virtual bool IsWriting => false;

    /// <summary>Includes a loading indicator in the first and the last row.</summary>
    protected override int CurrentItemCount => Count + 2;

    int Last => CurrentItemCount - 1;

    public override bool IsAtEnd => ScrollOffset + 1 > End;

    public override void StartControl(SceneObject rootGO, string shownChannel)
    {
        base.StartControl(rootGO, shownChannel);
        hasLoadedAll = false;
        isOutdated = false;
        pendingPull = PullTimming.Invalid;
        RefreshDataAndShowItems(ListViewMoveType.ToBottom);
        Load(PullTimming.Latest);
    }

    public override void StopControl()
    {
        base.StopControl();
        NTimer.Destroy(waitTimer);
    }

    public override void RefreshDataAndShowItems(ListViewMoveType moveType)
    {
        if (!UnderControl) return;

        int countBefore = List.ItemTotalCount;
        var reading = FindFirstVisibleRow();
        Rebuild();
        EmptyHint.Active = Count == 0;
        List.SetListItemCount(CurrentItemCount, resetPos: false);
        if (moveType == ListViewMoveType.ToBottom || reading is not { } read)
            ScrollToBottom();
        else if (moveType == ListViewMoveType.RecoverToPreviousView)
            List.MovePanelToItemIndex(read.Index + List.ItemTotalCount - countBefore, read.Place);
        else
            List.RefreshAllShownItem();
    }

    /// <summary>Loads the latest items, unless the player is writing or reading further up.</summary>
    protected void LoadLatest()
    {
        isOutdated = pendingPull != PullTimming.Invalid;
        if (!IsWriting && ScrollOffset + LoadingTipItemHeight > End) Load(PullTimming.Latest);
    }

    /// <summary>Rebuilds the entries from the stored data.</summary>
    protected abstract void Rebuild();

    protected abstract void Ask(PullTimming page);

    /// <summary>Called when a page has arrived, or when none will.</summary>
    /// <param name="hasMore">Whether there are more items than before.</param>
    protected void OnPageLoaded(PullTimming page, bool hasMore)
    {
        var requestedPull = pendingPull;
        EndWaiting();
        if (page == PullTimming.History) hasLoadedAll = !hasMore;
        if (page == PullTimming.Invalid) return;

        bool staysInPlace = page == PullTimming.History && requestedPull != PullTimming.Invalid;
        RefreshDataAndShowItems(staysInPlace ? ListViewMoveType.RecoverToPreviousView : ListViewMoveType.ToBottom);
        if (isOutdated) LoadLatest();
    }

    protected override bool IsTipRow(int row) => row == 0 || row == Last;

    protected override bool IsLoading(int row) => pendingPull == (row == 0 ? PullTimming.History : PullTimming.Latest);

    protected override void OnPulled()
    {
        if (ScrollOffset < -LoadingTipItemHeight)
            pulled = PullTimming.History;
        else
            pulled = ScrollOffset > End + LoadingTipItemHeight ? PullTimming.Latest : PullTimming.Invalid;
    }

    protected override void OnReleased() => Load(pulled);

    protected override void OnStartReached()
    {
        if (!hasLoadedAll) Load(PullTimming.History);
    }

    void Load(PullTimming page)
    {
        pulled = PullTimming.Invalid;
        if (!UnderControl || page == PullTimming.Invalid || pendingPull != PullTimming.Invalid) return;

        pendingPull = page;
        RefreshTipRow(page == PullTimming.History ? 0 : Last);
        waitTimer = NTimer.CountDown(TimeoutSeconds, OnTimeout);
        Ask(page);
    }

    void EndWaiting()
    {
        NTimer.Destroy(waitTimer);
        pendingPull = PullTimming.Invalid;
        RefreshTipRow(0);
        RefreshTipRow(Last);
    }

    void OnTimeout()
    {
        EndWaiting();
        FloatTips.FloatKey("MENU_server_disconnected_title");
    }
}
