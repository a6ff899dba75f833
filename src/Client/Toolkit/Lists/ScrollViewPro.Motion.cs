namespace Skeln.UI;

// Movement by drags, flings, the mouse wheel and code. Everything uses real time.
public sealed partial class ScrollViewPro : IDragHandler, IScrollHandler
{
    const float DragGain = 2.35f;

    /// <summary>Updated whenever the count or the size changes. False if there are too few entries to fill the list.</summary>
    public bool canMove = true;

    public bool enableDrag = true;

    /// <summary>The seconds that <see cref="tweenToIndex"/> takes for a whole turn.</summary>
    public float tweenToIndexTime = .5f;

    /// <summary>Seconds that a fling takes to stop once it is past an end.</summary>
    public float brakeTime = .15f;

    /// <summary>Seconds that the list takes to spring back from beyond an end.</summary>
    public float dragBackTime = .8f;

    /// <summary>Fraction of a drag that still counts beyond an end.</summary>
    public float _dragStopValue = .5f;

    /// <summary>Progress at which <see cref="onStopMove"/> is called for the first time, before the end.</summary>
    public float _nearStopProgress = .8f;

    public Action? onStartMove, OnMove;

    /// <summary>Called with the entry that comes first: shortly before most moves end, and again at their end.</summary>
    public Action<int>? onStopMove;

    /// <summary>The angle of the list when the drag began.</summary>
    float sAngle;

    /// <summary>Where the finger was along the list when the drag began.</summary>
    float sx;

    /// <summary>In degrees a second.</summary>
    float angleTimeSpeed;

    /// <summary>Wheel movement that a carousel hasn't followed yet, in notches. Touchpads send fractions of a notch.</summary>
    float turning;

    /// <summary>Null while the list isn't moving.</summary>
    Move? move;

    /// <summary>Amplifies drags by a factor of 1 plus this value.</summary>
    public float dragMult { get; set => field = value > -1 ? value : field; }

    /// <summary>How far a fling carries.</summary>
    public float slideMult { get; set => field = value > -1 ? value : field; } = 1;

    bool IDragHandler.AcceptsDrag => enableDrag && (canMove || SceneObject.Parent.Alive?.FindAbove<IDragHandler>() == null);

    /// <summary>Lets the drags on another object move the list.</summary>
    public void FollowDragsOn(SceneObject go)
    {
        var listener = EventTriggerListener.Get(go);
        listener.IsResponseDrag = true;
        listener.onBeginDrag = listener.onBeginDrag - onDragStart + onDragStart;
        listener.onDrag = listener.onDrag - onDrag + onDrag;
        listener.onEndDrag = listener.onEndDrag - onDragEnd + onDragEnd;
    }

    /// <summary>Scrolls smoothly until the entry comes first, as far as the end allows. A ring takes the shortest way.</summary>
    public void tweenToIndex(int entry, bool moveslow = false)
    {
        if (!IsReady()) return;

        float target = connectBeginEnd ? AngleOf(entry) : Limited(AngleOf(entry));
        curIndex = EntryAt(target);
        if (connectBeginEnd)
        {
            resetCurAngle();
            float ring = maxNum * angleSpace;
            target = new[] { target + ring, target, target - ring }.MinBy(candidate => Math.Abs(candidate - angle));
        }

        if (moveslow && !connectBeginEnd)
            MoveTo(target, .75f, Method.EASE_OUT, reportStop: true);
        else
            MoveTo(target, tweenToIndexTime * Math.Abs(angle - target) / 360, Method.EASE_IN_OUT, reportStop: true);
    }

    /// <summary>
    /// Scrolls smoothly until the entry comes first or, if <paramref name="isBottom"/> is set, last, as far as the ends allow.
    /// </summary>
    public void tweenToNear(int entry, bool isBottom)
    {
        if (!IsReady()) return;

        float before = isBottom ? (VisibleEntries - 1) * angleSpace : 0;
        MoveTo(Limited(AngleOf(entry) + before), .3f, Method.EASE_IN_OUT, reportStop: true);
    }

    /// <summary>If an entry is cut off at the edge, scrolls just far enough to show it completely.</summary>
    public void fullDisplayItem(int entry)
    {
        if (views.Find(view => view.Index == entry) is not { } shown) return;

        var fromMiddle = shown.Rect.LocalPosition.XY + shown.Rect.Rect.Center - parent.RectTransform.Rect.Center;
        float along = Vector2.Dot(fromMiddle, Forward);
        float maxDistance = (LengthOf(parent) - LengthOf(shown.Rect.SceneObject)) / 2;
        bool isCut = Math.Abs(along) > maxDistance + .5f;
        if (isCut) tweenToNear(entry, isBottom: along > 0);
    }

    public void onDragStart(SceneObject go, PointerData data)
    {
        if (!enableDrag || !IsReady()) return;

        if (canMove) onStartMove?.Invoke();
        sAngle = angle;
        sx = PointerPosition(data);
    }

    public void onDrag(SceneObject go, PointerData data)
    {
        if (!enableDrag || !canMove || !IsReady()) return;

        OnMove?.Invoke();
        float targetAngle = sAngle + DraggedAngle(data);
        if (!connectBeginEnd) targetAngle = float.Lerp(ClampToEnds(targetAngle), targetAngle, _dragStopValue);
        MoveTo(targetAngle, .1f, Method.EASE_OUT);
    }

    public void onDragEnd(SceneObject go, PointerData data)
    {
        if (!enableDrag || !canMove || !IsReady()) return;

        float dragged = DraggedAngle(data);
        float carried = move != null ? slideMult * angleTimeSpeed * (dragMult + 1) : 0;
        float target = sAngle + dragged + carried;
        float entries = target / angleSpace;
        float snapped = (dragged < 0 ? MathF.Floor(entries) : MathF.Ceiling(entries)) * angleSpace;
        if (connectBeginEnd)
        {
            curIndex = WrapEntry(EntryAt(snapped));
            Fling(snapped, resetCurAngle);
            return;
        }

        // A fling that is aimed past an end keeps its speed, and only brakes there.
        if (target == ClampToEnds(target)) target = ClampToEnds(snapped);
        curIndex = EntryAt(ClampToEnds(target));
        if (angle == ClampToEnds(angle))
            Fling(target, SpringBack);
        else
            MoveTo(ClampToEnds(angle), dragBackTime, Method.EASE_OUT, reportStop: true);
    }

    void IDragHandler.OnBeginDrag(PointerData data) => onDragStart(SceneObject, data);

    void IDragHandler.OnDrag(PointerData data) => onDrag(SceneObject, data);

    void IDragHandler.OnEndDrag(PointerData data) => onDragEnd(SceneObject, data);

    bool IScrollHandler.AcceptsScroll(PointerData data) => enableDrag && canMove && IsReady();

    /// <summary>
    /// Moves one entry per notch. A carousel only moves by whole entries, or the one in front might not be the selected one.
    /// </summary>
    void IScrollHandler.OnScroll(PointerData data)
    {
        turning += data.Scroll.Y - data.Scroll.X;
        float entries = IsStraight ? turning : MathF.Round(turning);
        turning -= entries;
        if (entries != 0) ScrollBack(entries);
    }

    /// <summary>An arrow key also moves one entry.</summary>
    bool IScrollHandler.Go(Vector2 way, Stride stride)
    {
        float along = Vector2.Dot(way, Forward);
        if (!enableDrag || !canMove || !IsReady() || Math.Abs(along) < .5f) return false;

        float entries = stride switch
        {
            Stride.Line => 1,
            Stride.Page => Math.Max(1, VisibleEntries - 1),
            _ => maxNum,
        };
        ScrollBack(-MathF.Sign(along) * entries);
        return true;
    }

    void ScrollBack(float entries)
    {
        float start = move is { Kind: not MoveKind.Brake } current ? current.To : angle;
        float target = start + entries * angleSpace;
        if (!connectBeginEnd) target = ClampToEnds(target);
        curIndex = connectBeginEnd ? WrapEntry(EntryAt(target)) : EntryAt(target);
        MoveTo(target, .2f, Method.EASE_OUT, reportStop: true);
    }

    /// <summary>Returns the pointer's position along the list in design units, so that drags work the same at any window size.</summary>
    float PointerPosition(PointerData data)
    {
        parent.RectTransform.ScreenToLocal(data.Position, data.Camera, out var local);
        return Vector2.Dot(local, Forward);
    }

    float DraggedAngle(PointerData data) => (dragMult + 1) * float.RadiansToDegrees((PointerPosition(data) - sx) / radius) * DragGain;

    float ClampToEnds(float wanted) => Math.Clamp(wanted, LowestAngle, angleMax);

    int EntryAt(float turned) => (int)MathF.Floor(1.001f - turned / angleSpace);

    void Fling(float target, Action then) =>
        move = new Move(MoveKind.Fling, Math.Abs(angle - target) / 360 + .2f, Method.EASE_OUT)
        {
            From = angle,
            To = target,
            ReportsStop = true,
            Then = then,
        };

    void SpringBack()
    {
        if (angle != ClampToEnds(angle)) MoveTo(ClampToEnds(angle), dragBackTime, Method.EASE_OUT);
    }

    /// <summary>Removes complete turns from a ring's angle.</summary>
    void resetCurAngle() => angle = -Wrap(-angle, Math.Max(1, maxNum) * angleSpace);

    void MoveTo(float target, float seconds, Method method, bool reportStop = false) =>
        move = new Move(MoveKind.Glide, seconds, method) { From = angle, To = target, ReportsStop = reportStop };

    void tweenUpdate(Move current, float deltaTime)
    {
        current.Elapsed += deltaTime;
        float next = current.Next(angle, deltaTime);
        angleTimeSpeed = (next - angle) / deltaTime;
        angle = next;

        bool isNearEnd = current.IsOver || (current.Progress > _nearStopProgress && !current.HasReported);
        bool reports = current.ReportsStop && isNearEnd;
        current.HasReported |= reports;
        move = current.IsOver ? null : BrakeBeyondEnd(current);

        PlaceViews();
        if (reports) onStopMove?.Invoke(FirstVisible());

        // The callback may have started another move.
        if (current.IsOver && move == null) current.Then?.Invoke();
    }

    /// <summary>Returns the move or, if it is a fling that has passed an end, a braking one that replaces it.</summary>
    Move BrakeBeyondEnd(Move current)
    {
        bool isBeyondEnd = !connectBeginEnd && angle != ClampToEnds(angle);
        if (current.Kind != MoveKind.Fling || !isBeyondEnd) return current;

        return current with { Kind = MoveKind.Brake, Seconds = brakeTime, Method = Method.LINEAR, Elapsed = 0, Speed = angleTimeSpeed };
    }

    int FirstVisible() => IsStraight ? (int)MathF.Round(-angle / angleSpace) + 1 : curIndex;
}
