namespace Skeln.UI;

// How drags, flings, the wheel and code move the list: always on real time.
public sealed partial class ScrollViewPro : IDragHandler, IScrollHandler
{
    const float DragGain = 2.35f;

    /// <summary>Set anew by each change of the count: a list that fits stands still.</summary>
    public bool canMove = true;

    public bool enableDrag = true;

    /// <summary>The seconds that <see cref="tweenToIndex"/> takes for a whole turn.</summary>
    public float tweenToIndexTime = .5f;

    /// <summary>The seconds in which a fling comes to rest beyond an end.</summary>
    public float brakeTime = .15f;

    /// <summary>The seconds in which the list springs back from beyond an end.</summary>
    public float dragBackTime = .8f;

    /// <summary>The share of a drag that counts beyond an end.</summary>
    public float _dragStopValue = .5f;

    /// <summary>The progress at which <see cref="onStopMove"/> is called ahead of the end.</summary>
    public float _nearStopProgress = .8f;

    public Action? onStartMove, OnMove;

    /// <summary>Hears the entry that a move ends on: shortly before its end, and at the end again.</summary>
    public Action<int>? onStopMove;

    /// <summary>The angle of the list when the drag began.</summary>
    float sAngle;

    /// <summary>Where the finger was along the list when the drag began.</summary>
    float sx;

    /// <summary>In degrees a second.</summary>
    float angleTimeSpeed;

    /// <summary>By how much of a notch a carousel is behind the wheel, or before it: a touchpad sends such parts.</summary>
    float turning;

    /// <summary>Null while the list stands.</summary>
    Move? move;

    /// <summary>Drags count this much more.</summary>
    public float dragMult { get; set => field = value > -1 ? value : field; }

    /// <summary>How far a fling carries.</summary>
    public float slideMult { get; set => field = value > -1 ? value : field; } = 1;

    bool IDragHandler.TakesDrag => enableDrag && (canMove || SceneObject.Parent.Alive?.FindAbove<IDragHandler>() == null);

    /// <summary>Lets the drags on another object move the list.</summary>
    public void FollowDragsOn(SceneObject go)
    {
        var listener = EventTriggerListener.Get(go);
        listener.IsResponseDrag = true;
        listener.onBeginDrag = listener.onBeginDrag - onDragStart + onDragStart;
        listener.onDrag = listener.onDrag - onDrag + onDrag;
        listener.onEndDrag = listener.onEndDrag - onDragEnd + onDragEnd;
    }

    /// <summary>Glides so that the entry stands first; a ring takes the shortest way.</summary>
    public void tweenToIndex(int entry, bool moveslow = false)
    {
        if (!IsReady()) return;

        float target = connectBeginEnd ? AngleOf(entry) : Limited(AngleOf(entry));
        curIndex = EntryAt(target);
        if (connectBeginEnd)
        {
            resetCurAngle();
            float ring = maxNum * angleSpace;
            target = new[] { target + ring, target, target - ring }.MinBy(way => Math.Abs(way - angle));
        }

        if (moveslow && !connectBeginEnd)
            MoveTo(target, .75f, Method.EASE_OUT, reportStop: true);
        else
            MoveTo(target, tweenToIndexTime * Math.Abs(angle - target) / 360, Method.EASE_IN_OUT, reportStop: true);
    }

    /// <summary>Glides so that the entry stands first, or last.</summary>
    public void tweenToNear(int entry, bool isBottom)
    {
        if (!IsReady()) return;

        float before = isBottom ? (Fitting - 1) * angleSpace : 0;
        MoveTo(Limited(AngleOf(entry) + before), .3f, Method.EASE_IN_OUT, reportStop: true);
    }

    /// <summary>Moves just so far that an entry which the rim cuts is seen whole.</summary>
    public void fullDisplayItem(int entry)
    {
        if (views.Find(view => view.Index == entry) is not { } shown) return;

        var fromMiddle = shown.Rect.LocalPosition.XY + shown.Rect.Rect.Center - parent.RectTransform.Rect.Center;
        float along = Vector2.Dot(fromMiddle, Forward);
        float farthest = (LengthOf(parent) - LengthOf(shown.Rect.SceneObject)) / 2;
        bool isCut = Math.Abs(along) > farthest + .5f;
        if (isCut) tweenToNear(entry, isBottom: along > 0);
    }

    public void onDragStart(SceneObject go, PointerData data)
    {
        if (!enableDrag || !IsReady()) return;

        if (canMove) onStartMove?.Invoke();
        sAngle = angle;
        sx = Along(data);
    }

    public void onDrag(SceneObject go, PointerData data)
    {
        if (!enableDrag || !canMove || !IsReady()) return;

        OnMove?.Invoke();
        float wanted = sAngle + DraggedAngle(data);
        if (!connectBeginEnd) wanted = float.Lerp(WithinEnds(wanted), wanted, _dragStopValue);
        MoveTo(wanted, .1f, Method.EASE_OUT);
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
            curIndex = OnRing(EntryAt(snapped));
            Fling(snapped, resetCurAngle);
            return;
        }

        // A fling aimed beyond an end keeps its speed, and is caught there.
        if (target == WithinEnds(target)) target = WithinEnds(snapped);
        curIndex = EntryAt(WithinEnds(target));
        if (angle == WithinEnds(angle))
            Fling(target, SpringBack);
        else
            MoveTo(WithinEnds(angle), dragBackTime, Method.EASE_OUT, reportStop: true);
    }

    void IDragHandler.OnBeginDrag(PointerData data) => onDragStart(SceneObject, data);

    void IDragHandler.OnDrag(PointerData data) => onDrag(SceneObject, data);

    void IDragHandler.OnEndDrag(PointerData data) => onDragEnd(SceneObject, data);

    bool IScrollHandler.TakesScroll(PointerData data) => enableDrag && canMove && IsReady();

    /// <summary>A notch is one entry. A carousel stops at none between two, or the one in front might not be the chosen one.</summary>
    void IScrollHandler.OnScroll(PointerData data)
    {
        turning += data.Scroll.Y - data.Scroll.X;
        float entries = IsStraight ? turning : MathF.Round(turning);
        turning -= entries;
        if (entries != 0) GoBack(entries);
    }

    /// <summary>An arrow is one entry, too.</summary>
    bool IScrollHandler.Go(Vector2 way, Stride stride)
    {
        float along = Vector2.Dot(way, Forward);
        if (!enableDrag || !canMove || !IsReady() || Math.Abs(along) < .5f) return false;

        float entries = stride switch
        {
            Stride.Line => 1,
            Stride.Page => Math.Max(1, Fitting - 1),
            _ => maxNum,
        };
        GoBack(-MathF.Sign(along) * entries);
        return true;
    }

    void GoBack(float entries)
    {
        float start = move is { Kind: not MoveKind.Brake } current ? current.To : angle;
        float target = start + entries * angleSpace;
        if (!connectBeginEnd) target = WithinEnds(target);
        curIndex = connectBeginEnd ? OnRing(EntryAt(target)) : EntryAt(target);
        MoveTo(target, .2f, Method.EASE_OUT, reportStop: true);
    }

    /// <summary>Where the pointer is along the list, in pixels of the design: so the list follows alike in a window of any size.</summary>
    float Along(PointerData data)
    {
        parent.RectTransform.ScreenToLocal(data.Position, data.Camera, out var local);
        return Vector2.Dot(local, Forward);
    }

    float DraggedAngle(PointerData data) => (dragMult + 1) * float.RadiansToDegrees((Along(data) - sx) / radius) * DragGain;

    float WithinEnds(float wanted) => Math.Clamp(wanted, LowestAngle, angleMax);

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
        if (angle != WithinEnds(angle)) MoveTo(WithinEnds(angle), dragBackTime, Method.EASE_OUT);
    }

    /// <summary>Takes whole rounds off a ring's angle.</summary>
    void resetCurAngle() => angle = -Wrapped(-angle, Math.Max(1, maxNum) * angleSpace);

    void MoveTo(float target, float seconds, Method method, bool reportStop = false) =>
        move = new Move(MoveKind.Glide, seconds, method) { From = angle, To = target, ReportsStop = reportStop };

    void tweenUpdate(Move current, float deltaTime)
    {
        current.Passed += deltaTime;
        float next = current.Next(angle, deltaTime);
        angleTimeSpeed = (next - angle) / deltaTime;
        angle = next;

        bool isNearEnd = current.IsOver || (current.Progress > _nearStopProgress && !current.HasReported);
        bool reports = current.ReportsStop && isNearEnd;
        current.HasReported |= reports;
        move = current.IsOver ? null : CaughtBeyondEnd(current);

        PlaceViews();
        if (reports) onStopMove?.Invoke(FirstInSight());

        // Whoever has heard of it may have begun another move.
        if (current.IsOver && move == null) current.Then?.Invoke();
    }

    /// <summary>The move as it goes on: a fling that is beyond an end brakes.</summary>
    Move CaughtBeyondEnd(Move current)
    {
        bool isBeyondEnd = !connectBeginEnd && angle != WithinEnds(angle);
        if (current.Kind != MoveKind.Fling || !isBeyondEnd) return current;

        return current with { Kind = MoveKind.Brake, Seconds = brakeTime, Method = Method.LINEAR, Passed = 0, Speed = angleTimeSpeed };
    }

    int FirstInSight() => IsStraight ? (int)MathF.Round(-angle / angleSpace) + 1 : curIndex;
}
