namespace Platform;

/// <summary>
/// Scrolls its content with the pointer, the wheel and keys. Other drag handlers may be on the same object; all of them get the events.
/// </summary>
public class ScrollArea : Component, IDragHandler, IScrollHandler, IGrabHandler
{
    /// <summary>How far a notch of the wheel moves the content.</summary>
    const float WheelStep = 180;

    /// <summary>How far Page Up and Page Down move the content, as a fraction of the view.</summary>
    const float PageShare = .9f;

    /// <summary>The fraction of a pull beyond its end by which the content initially follows.</summary>
    const float PullShare = .55f;

    readonly ScrollMotion motion = new();

    /// <summary>Null unless the content is being dragged.</summary>
    Drag? drag;

    /// <summary>The position from which the content's speed is measured.</summary>
    Vector2 lastPosition;

    /// <summary>The state at the last call of <see cref="Changed"/>.</summary>
    (Vector2 Position, Vector2 Content, Vector2 View)? reported;

    bool cloning;

    /// <summary>Accumulates the fractions of a notch sent by touchpads, until they are enough to turn a page.</summary>
    float turning;

    public virtual bool AcceptsDrag => Touchable;
    public RectTransform Content { get; set; } = null!;

    /// <summary>Null for its own rectangle.</summary>
    public RectTransform? Viewport { get; set; }

    public ScrollBar? HorizontalBar { get; set => field = Connect(field, value, Axis.X); }
    public ScrollBar? VerticalBar { get; set => field = Connect(field, value, Axis.Y); }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>Whether the content can be pulled beyond its ends and springs back. Otherwise, it stops there.</summary>
    public bool Elastic { get; set; } = true;

    /// <summary>Whether the content has no ends. The code that sets this must move the content back itself.</summary>
    public bool Unbounded { get; set; }

    public bool Inertia { get; set; } = true;

    /// <summary>If false, touches pass through.</summary>
    public bool Touchable { get; set; } = true;

    /// <summary>Speed of the content in units per second.</summary>
    public Vector2 Velocity { get => motion.Velocity; set => motion.Velocity = value; }

    /// <summary>(0, 1) is the top left. While the object is active, setting this updates the layout first, to include new rows.</summary>
    public Vector2 Normalized
    {
        get => Content == null ? Vector2.UnitY : new(NormalizedOn(Axis.X), NormalizedOn(Axis.Y));
        set
        {
            if (Content == null || cloning) return;

            if (SceneObject.IsActiveInScene)
                SceneObject.FindAbove<Canvas>()?.Root.RectTransform.UpdateLayout();
            if (Horizontal) ScrollTo(Axis.X, value.X);
            if (Vertical) ScrollTo(Axis.Y, value.Y);
        }
    }

    /// <summary>
    /// Called with <see cref="Normalized"/> in the first frame, and whenever the content has moved or a size has changed since the last
    /// call. Runs before OnLateUpdate.
    /// </summary>
    public Action<Vector2>? Changed { get; set; }

    RectTransform View => Viewport.Alive ?? RectTransform;
    Vector2 FreeAxes => new(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    /// <summary>
    /// The content in the space of the view. If it is smaller than the view, it counts as filling it, starting at the side of its pivot.
    /// </summary>
    Rect Bounds
    {
        get
        {
            var bounds = Content.RectIn(View);
            var lacking = Vector2.Max(View.Size - bounds.Size, Vector2.Zero);
            return Rect.Between(bounds.Min - lacking * Content.Pivot, bounds.Max + lacking * (Vector2.One - Content.Pivot));
        }
    }

    /// <summary>How far the content can move in each direction. Unless it is unbounded, 0 on an axis that doesn't scroll.</summary>
    ScrollEnds Ends
    {
        get
        {
            if (Unbounded) return ScrollEnds.None;

            Rect bounds = Bounds, view = View.Rect;
            return new((view.Max - bounds.Max) * FreeAxes, (view.Min - bounds.Min) * FreeAxes);
        }
    }

    public void Stop() => motion.Stop();

    /// <summary>Makes a drag continue from where code has moved the content, without counting the jump as speed.</summary>
    public void Refresh()
    {
        if (Content == null) return;

        lastPosition = Content.AnchoredPosition;
        if (drag is { } held)
            drag = held with { Content = held.Content + (lastPosition - held.MovedTo), MovedTo = lastPosition };
    }

    public virtual void OnBeginDrag(PointerData data)
    {
        if (Content == null || !View.ScreenToLocal(data.Position, data.Camera, out var pointer)) return;

        motion.StopWheel();
        lastPosition = Content.AnchoredPosition;
        drag = new(pointer, Content: lastPosition, MovedTo: lastPosition);
    }

    public virtual void OnDrag(PointerData data)
    {
        if (drag is not { } held || Content == null || !View.ScreenToLocal(data.Position, data.Camera, out var pointer))
            return;

        var target = held.Content + (pointer - held.Pointer) * FreeAxes;
        var back = Ends.ReturnStep(target - Content.AnchoredPosition);
        MoveTo(target + back - (Elastic ? Stretch(back) : default));
        drag = held with { MovedTo = Content.AnchoredPosition };
    }

    public virtual void OnEndDrag(PointerData data) => drag = null;

    /// <summary>If the whole content is visible, the wheel goes to the area around it.</summary>
    public bool AcceptsScroll(PointerData data) => Content != null && CanScroll(Notches(data));

    public virtual void OnScroll(PointerData data)
    {
        var notches = Notches(data);
        if (SceneObject.Find<ITurnHandler>() is not { } turner)
        {
            motion.Wheel(WheelStep * notches);
            return;
        }

        turning += notches.Y - notches.X;
        int steps = (int)turning;
        turning -= steps;
        if (steps != 0) turner.Turn(steps);
    }

    public bool Go(Vector2 way, Stride stride)
    {
        way *= FreeAxes;
        if (Content == null || !CanScroll(way)) return false;

        if (SceneObject.Find<ITurnHandler>() is { } turner)
        {
            int direction = (int)(way.X - way.Y);
            int steps = stride == Stride.End ? short.MaxValue : 1;
            turner.Turn(direction * steps);
        }
        else
        {
            var length = stride switch
            {
                Stride.Line => new(WheelStep / 2),
                Stride.Page => View.Size * PageShare,
                _ => 2 * Bounds.Size, // Rows may become larger once they are visible.
            };
            motion.Wheel(-way * length);
        }

        return true;
    }

    void IGrabHandler.OnGrab() => Stop();

    internal override void OnRunningChanged()
    {
        drag = null;
        Stop();
    }

    /// <summary>Uses real time, so that lists can be scrolled while the game is paused.</summary>
    internal override void OnAnimate()
    {
        float seconds = Clock.RealDelta;
        if (Content == null || seconds <= 0) return;

        if (drag == null)
            Glide(seconds);
        else if (Inertia)
            motion.FollowDrag(Content.AnchoredPosition - lastPosition, seconds);

        lastPosition = Content.AnchoredPosition;

        if (!Changes.Apply(ref reported, (lastPosition, Content.Size, View.Size))) return;

        UpdateBar(HorizontalBar, Axis.X);
        UpdateBar(VerticalBar, Axis.Y);
        Changed?.Invoke(Normalized);
    }

    internal override void CopyFrom(Component original, CloneMap map)
    {
        // Setting Normalized would move the content, which hasn't been copied yet.
        cloning = true;
        base.CopyFrom(original, map);
        cloning = false;
    }

    /// <summary>
    /// In which direction and by how many notches the wheel moves the content. A list that only scrolls horizontally follows both axes of
    /// the wheel.
    /// </summary>
    Vector2 Notches(PointerData data)
    {
        var wheel = data.Scroll;
        var delta = Vertical ? new Vector2(-wheel.X, -wheel.Y) : new Vector2(wheel.Y - wheel.X, 0);
        return FreeAxes * delta;
    }

    bool CanScroll(Vector2 direction)
    {
        var hidden = Bounds.Size - View.Size;
        return Unbounded || (direction.X != 0 && hidden.X >= 1) || (direction.Y != 0 && hidden.Y >= 1);
    }

    void Glide(float seconds)
    {
        Velocity *= FreeAxes;
        var step = motion.Step(seconds, Ends, Elastic, Inertia);
        if (step != default) MoveTo(Content.AnchoredPosition + step);
    }

    /// <summary>
    /// The further the content is pulled beyond its end, the less it follows. Its end never moves further than the size of the view.
    /// </summary>
    Vector2 Stretch(Vector2 pull)
    {
        var view = Vector2.Max(View.Size, Vector2.One);
        return pull * PullShare * view / (view + Vector2.Abs(pull) * PullShare);
    }

    void MoveTo(Vector2 position) =>
        Content.AnchoredPosition = Vector2.ConditionalSelect(Vector2.Equals(FreeAxes, Vector2.Zero), Content.AnchoredPosition, position);

    float NormalizedOn(int axis)
    {
        Rect bounds = Bounds, view = View.Rect;
        float hidden = (bounds.Size - view.Size)[axis];
        return hidden > .01f ? (view.Min - bounds.Min)[axis] / hidden : axis;
    }

    void ScrollTo(int axis, float share)
    {
        Rect bounds = Bounds, view = View.Rect;
        var step = view.Min - bounds.Min - (bounds.Size - view.Size) * share;
        if (Math.Abs(step[axis]) < .01f) return;

        Stop();
        step[1 - axis] = 0;
        Content.AnchoredPosition += step;
    }

    void UpdateBar(ScrollBar? bar, int axis)
    {
        if (bar == null) return;

        float length = Bounds.Size[axis];
        bar.Share = length > 0 ? View.Size[axis] / length : 1;
        bar.Value = NormalizedOn(axis);
        if (bar.AutoHide) bar.SceneObject.Active = bar.Share < .9999f;
    }

    ScrollBar? Connect(ScrollBar? old, ScrollBar? bar, int axis)
    {
        old?.Dragged = null;
        bar?.Vertical = axis == Axis.Y;
        bar?.Dragged = share => ScrollTo(axis, share);
        reported = null;
        return bar;
    }

    /// <param name="Pointer">The pointer's position when the drag began.</param>
    /// <param name="Content">The content's position when the drag began, adjusted by <see cref="Refresh"/>.</param>
    /// <param name="MovedTo">The position to which the drag last moved the content.</param>
    readonly record struct Drag(Vector2 Pointer, Vector2 Content, Vector2 MovedTo);
}
