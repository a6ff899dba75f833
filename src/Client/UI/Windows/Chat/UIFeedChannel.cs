namespace UI;

/// <summary>
/// A page of the feed. Pulled past its beginning it loads older things, past its end the newest ones; the wheel only has to reach the
/// beginning.
/// </summary>
public abstract class UIFeedChannel : UISocialChannel
{
    /// <summary>In seconds: no answer comes after that.</summary>
    const float LongestWait = 10;

    /// <summary>The page that is pulled for; it is asked for at the release.</summary>
    PullTimming pulled;

    PullTimming waitingFor;

    /// <summary>Runs out when no answer comes.</summary>
    int waitTimer;

    bool hasAll;

    /// <summary>Something has happened since the page was asked for that is on its way.</summary>
    bool isBehind;

    protected abstract int Count { get; }

    /// <summary>The player has begun to write in one of the rows, which would show something else after a new page.</summary>
    protected virtual bool IsWriting => false;

    /// <summary>The first and the last row are signs, and what the page shows stands between them.</summary>
    protected override int CurrentItemCount => Count + 2;

    int Last => CurrentItemCount - 1;

    public override bool IsReadingTheEnd => Scrolled + 1 > End;

    public override void StartControl(SceneObject rootGO, string shownChannel)
    {
        base.StartControl(rootGO, shownChannel);
        hasAll = false;
        isBehind = false;
        waitingFor = PullTimming.Invalid;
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
        var reading = FindWhatIsRead();
        Rebuild();
        EmptySign.Active = Count == 0;
        List.SetListItemCount(CurrentItemCount, resetPos: false);
        if (moveType == ListViewMoveType.ToBottom || reading is not { } read)
            ScrollToBottom();
        else if (moveType == ListViewMoveType.RecoverToPreviousView)
            List.MovePanelToItemIndex(read.Index + List.ItemTotalCount - countBefore, read.Place);
        else
            List.RefreshAllShownItem();
    }

    /// <summary>Loads what has happened on this page. A player who reads older things or writes isn't disturbed.</summary>
    protected void LoadNews()
    {
        isBehind = waitingFor != PullTimming.Invalid;
        if (!IsWriting && Scrolled + LoadingTipItemHeight > End) Load(PullTimming.Latest);
    }

    /// <summary>Reads the store anew.</summary>
    protected abstract void Rebuild();

    protected abstract void Ask(PullTimming page);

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
        if (isBehind) LoadNews();
    }

    protected override bool IsSign(int row) => row == 0 || row == Last;

    protected override bool IsLoading(int sign) => waitingFor == (sign == 0 ? PullTimming.History : PullTimming.Latest);

    protected override void OnPulled()
    {
        if (Scrolled < -LoadingTipItemHeight)
            pulled = PullTimming.History;
        else
            pulled = Scrolled > End + LoadingTipItemHeight ? PullTimming.Latest : PullTimming.Invalid;
    }

    protected override void OnReleased() => Load(pulled);

    protected override void OnBeginning()
    {
        if (!hasAll) Load(PullTimming.History);
    }

    void Load(PullTimming page)
    {
        pulled = PullTimming.Invalid;
        if (!UnderControl || page == PullTimming.Invalid || waitingFor != PullTimming.Invalid) return;

        waitingFor = page;
        RefreshSign(page == PullTimming.History ? 0 : Last);
        waitTimer = NTimer.CountDown(LongestWait, OnNoAnswer);
        Ask(page);
    }

    void EndWaiting()
    {
        NTimer.Destroy(waitTimer);
        waitingFor = PullTimming.Invalid;
        RefreshSign(0);
        RefreshSign(Last);
    }

    void OnNoAnswer()
    {
        EndWaiting();
        FloatTips.FloatKey("MENU_server_disconnected_title");
    }
}
