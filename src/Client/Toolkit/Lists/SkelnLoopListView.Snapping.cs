namespace Skeln.UI;

enum SnapStatus { NoTargetSet, TargetHasSet, SnapMoving, SnapMoveFinish }

/// <summary>One glide of a list towards a row.</summary>
record struct SkelnSnapData(SnapStatus mSnapStatus, int mSnapTargetIndex, bool mIsForceSnapTo = false, float mMoveMaxAbsVec = -1)
{
    /// <summary>The whole distance along the list, and the part covered so far.</summary>
    public float mTargetSnapVal, mCurSnapVal;

    /// <summary>The row that is used instead while the target doesn't exist.</summary>
    public int? mTempTargetIndex;
}

public sealed partial class SkelnLoopListView
{
    /// <summary>In design units: a list that is pulled farther beyond an end springs back first.</summary>
    const float MaxOverscroll = 3;

    /// <summary>Whether the list, once it has slowed down, moves the nearest row's snap point to that of the viewport.</summary>
    public bool mItemSnapEnable;

    /// <summary>The snap points, as fractions of the rectangles from their bottom left corner.</summary>
    public Vector2 mViewPortSnapPivot, mItemSnapPivot;

    public Action<SkelnLoopListView, SkelnLoopListViewItem>? mOnSnapNearestChanged, mOnSnapItemFinished;

    SkelnSnapData curSnapData;
    EventTriggerListener? scrollBarClickEventListener;

    /// <summary>The speed of the glide, in design units per second.</summary>
    float snapVelocity;

    /// <summary>Scroll position for which the nearest row was last determined.</summary>
    float lastSnapCheckPos;
    bool isSnapCheckPending = true;

    public bool ItemSnapEnable { get => mItemSnapEnable; set => mItemSnapEnable = value; }

    /// <summary>Speed towards a row while it doesn't exist, in design units per second.</summary>
    public float SnapMoveDefaultMaxAbsVec { get; set; } = 3400;

    public int CurSnapNearestItemIndex { get; private set; } = -1;

    float MaxScroll => GetContentPanelSize() - ViewPortSize;

    /// <summary>Glides to a row, however far away it is. Only works while snapping is enabled.</summary>
    public void SetSnapTargetItemIndex(int itemIndex, float moveMaxAbsVec = -1)
    {
        StopMovement();
        int target = ItemTotalCount > 0 ? Math.Clamp(itemIndex, 0, ItemTotalCount - 1) : itemIndex;
        curSnapData = new(SnapStatus.TargetHasSet, target, mIsForceSnapTo: true, moveMaxAbsVec);
    }

    public void FinishSnapImmediately() => UpdateSnapMove(immediate: true, forceSendEvent: false);

    /// <summary>Makes the next update determine the nearest row again, even if nothing has moved.</summary>
    public void ForceSnapUpdateCheck() => isSnapCheckPending = true;

    public void ClearSnapData() => curSnapData = default;

    public void UpdateAllShownItemSnapData()
    {
        if (!mItemSnapEnable) return;

        foreach (var item in itemList)
            item.DistanceWithViewPortSnapCenter = -SnapDistance(item) * (Forward.X + Forward.Y);
    }

    public bool CanSnap()
    {
        bool isHeld = IsDraging || scrollBarClickEventListener.Alive?.IsPressd() == true;
        if (isHeld || MaxScroll <= 0) return false;

        bool isSlow = Math.Abs(Vector2.Dot(ScrollRect.Velocity, Forward)) <= settings.mSnapVecThreshold;
        bool isWithinEnds = Scroll >= -MaxOverscroll && Scroll <= MaxScroll + MaxOverscroll;
        return isSlow && isWithinEnds;
    }

    public void UpdateSnapMove(bool immediate = false, bool forceSendEvent = false)
    {
        if (!mItemSnapEnable || itemList.Count == 0) return;

        if (Scroll != lastSnapCheckPos || isSnapCheckPending) FindNearest(forceSendEvent);
        if (!CanSnap())
        {
            ClearSnapData();
            return;
        }

        UpdateCurSnapData();
        if (curSnapData.mSnapStatus == SnapStatus.SnapMoving) AdvanceSnap(immediate);
    }

    void HookScrollBar()
    {
        var bar = IsVertList ? ScrollRect.VerticalBar : ScrollRect.HorizontalBar;
        scrollBarClickEventListener = bar.Alive?.SceneObject.AddListener(EventTriggerType.Down, (_, _) => ForceSnapUpdateCheck());
        scrollBarClickEventListener.Alive?.onUp += (_, _) => ClearSnapData();
    }

    /// <summary>Returns how far the list must scroll to move the row to the snap point.</summary>
    float SnapDistance(SkelnLoopListViewItem item) =>
        item.Start + PivotFraction(mItemSnapPivot) * item.ItemSize - (Scroll + PivotFraction(mViewPortSnapPivot) * ViewPortSize);

    float PivotFraction(Vector2 pivot) => Vector2.Dot(pivot - ProjectToStartEdge(pivot), Forward);

    void FindNearest(bool forceSendEvent)
    {
        lastSnapCheckPos = Scroll;
        isSnapCheckPending = false;
        var nearest = itemList[0];
        foreach (var item in itemList)
            if (Math.Abs(SnapDistance(item)) < Math.Abs(SnapDistance(nearest))) nearest = item;

        bool changed = nearest.ItemIndex != CurSnapNearestItemIndex;
        CurSnapNearestItemIndex = nearest.ItemIndex;
        if (changed || forceSendEvent) mOnSnapNearestChanged?.Invoke(this, nearest);
    }

    void UpdateCurSnapData()
    {
        if (!ShouldKeepTarget())
        {
            bool isNearestThere = GetShownItemByItemIndex(CurSnapNearestItemIndex) != null;
            if (!isNearestThere) return;

            curSnapData = new(SnapStatus.TargetHasSet, CurSnapNearestItemIndex);
        }

        StartSnapTo(curSnapData.mSnapTargetIndex);
    }

    /// <summary>
    /// Whether to keep the current target. A row that the list was sent to remains the target until it is reached, any other one as long as
    /// it is the nearest.
    /// </summary>
    bool ShouldKeepTarget()
    {
        var snap = curSnapData;
        if (snap.mSnapStatus == SnapStatus.NoTargetSet) return false;

        bool isSent = snap.mIsForceSnapTo && snap.mSnapStatus != SnapStatus.SnapMoveFinish;
        return isSent || snap.mSnapTargetIndex == CurSnapNearestItemIndex;
    }

    /// <summary>Starts moving to a row or, while that doesn't exist, to the nearest existing one.</summary>
    void StartSnapTo(int target)
    {
        var goal = GetShownItemNearestItemIndex(target);
        if (goal == null) return;

        ref var snap = ref curSnapData;
        int? standIn = goal.ItemIndex == target ? null : goal.ItemIndex;
        bool isNew = snap.mSnapStatus == SnapStatus.TargetHasSet;
        bool hasOtherStandIn = snap.mTempTargetIndex != null && snap.mTempTargetIndex != standIn;
        if (!isNew && !hasOtherStandIn) return;

        UpdateAllShownItemSnapData();
        snap.mSnapStatus = SnapStatus.SnapMoving;
        snap.mTargetSnapVal = SnapDistance(goal);
        snap.mCurSnapVal = 0;
        snap.mTempTargetIndex = standIn;
    }

    void AdvanceSnap(bool immediate)
    {
        ref var snap = ref curSnapData;
        StopMovement();
        float before = snap.mCurSnapVal;
        float left = snap.mTargetSnapVal - before;
        bool isToStandIn = snap.mTempTargetIndex != null;
        snap.mCurSnapVal = before + (isToStandIn ? LinearStep(left) : SmoothStep(left));

        bool arrived = immediate || Math.Abs(snap.mTargetSnapVal - snap.mCurSnapVal) < settings.mSnapFinishThreshold;
        Scroll = Math.Clamp(Scroll + (arrived ? left : snap.mCurSnapVal - before), 0, MaxScroll);
        if (!arrived || (isToStandIn && !immediate)) return;

        snap.mSnapStatus = SnapStatus.SnapMoveFinish;
        FindNearest(forceSendEvent: false);
        var reached = GetShownItemByItemIndex(CurSnapNearestItemIndex);
        if (reached != null) mOnSnapItemFinished?.Invoke(this, reached);
    }

    /// <summary>Returns the part of the distance to cover in this frame at constant speed.</summary>
    float LinearStep(float left)
    {
        float speed = curSnapData.mMoveMaxAbsVec > 0 ? curSnapData.mMoveMaxAbsVec : SnapMoveDefaultMaxAbsVec;
        snapVelocity = MathF.CopySign(speed, curSnapData.mTargetSnapVal);
        return Math.Clamp(left, -speed * Clock.RealDelta, speed * Clock.RealDelta);
    }

    /// <summary>
    /// Returns the part of the distance to cover in this frame. Moves like a critically damped spring, but never overshoots.
    /// </summary>
    float SmoothStep(float left)
    {
        bool goesOtherWay = snapVelocity * curSnapData.mTargetSnapVal < 0;
        if (goesOtherWay) snapVelocity = 0;

        float stiffness = 2 / settings.mSmoothDumpRate;
        float decay = MathF.Exp(-stiffness * Clock.RealDelta);
        float push = (snapVelocity - stiffness * left) * Clock.RealDelta;
        float step = left + (push - left) * decay;
        snapVelocity = (snapVelocity - stiffness * push) * decay;
        if (Math.Abs(step) < Math.Abs(left)) return step;

        snapVelocity = 0;
        return left;
    }
}
