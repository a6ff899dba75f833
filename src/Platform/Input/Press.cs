namespace Platform;

/// <summary>A press on the interface by a finger or the mouse, until its release.</summary>
sealed class Press(Touch start)
{
    /// <summary>Seconds for which a press looks like a click. A longer one is still a click if it ends on the button.</summary>
    const float MaxTapDuration = .3f;

    readonly float began = Clock.RealTime;
    readonly PointerData data = new() { Finger = start.Finger, PressPosition = start.Position };
    SceneObject? origin, clicked, dragged;

    /// <summary>The object behind the button when it was pressed.</summary>
    SceneObject? behind;

    /// <summary>Whether an object or a list is being dragged.</summary>
    public bool IsDragging => data.Dragging && dragged.Alive?.Find<InputField>() is null;

    public Vector2 Start => start.Position;

    /// <summary>The object that will be clicked if the press ends on it.</summary>
    public SceneObject? Clicked => clicked;

    /// <summary>Whether it still looks like a click.</summary>
    public bool IsTap => clicked is not null && Clock.RealTime - began < MaxTapDuration;

    public void Follow(Touch touch)
    {
        data.Position = touch.Position;
        data.Delta = touch.Delta;
        if (touch.Phase == TouchPhase.Stationary) return;

        Hover(UIInput.TopHit(touch.Position));
        if (touch.Phase == TouchPhase.Began)
            Begin();
        else if (touch.Delta != default)
            Move();

        if (touch.IsOver) End(canceled: touch.Phase == TouchPhase.Canceled);
    }

    void Begin()
    {
        origin = data.Hit;
        data.Camera = origin?.FindAbove<Canvas>()?.EventCamera;
        var button = Receivers.Nearest<IClickHandler>(origin);
        clicked = UIInput.IsPressed(button) ? null : button; // Two fingers on one button are one click.
        behind = clicked is null ? null : FindBehind(clicked);
        data.Pressed = Receivers.Nearest<IPressHandler>(origin) ?? clicked;
        if (Receivers.Nearest<ISelectHandler>(origin) != UIInput.Selected) UIInput.Select(null, data);

        Receivers.Send<IGrabHandler>(origin, static handler => handler.OnGrab());
        Receivers.Notify(data.Pressed, data, static (IPressHandler handler, PointerData data) => handler.OnPointerDown(data));
    }

    void Move()
    {
        if (!data.Dragging && UIInput.IsDrag(data.PressPosition, data.Position)) BeginDrag();
        if (data.Dragging)
            Receivers.Notify(dragged, data, static (IDragHandler handler, PointerData data) => handler.OnDrag(data));
    }

    void BeginDrag()
    {
        dragged = Receivers.Nearest<IDragHandler>(origin);
        if (dragged is null) return;

        data.Dragging = true;
        if (dragged != data.Pressed)
        {
            Release();
            data.Pressed = null;
            clicked = null;
        }

        Receivers.Notify(dragged, data, static (IDragHandler handler, PointerData data) => handler.OnBeginDrag(data));
    }

    void End(bool canceled)
    {
        Release();
        if (!canceled && IsClick())
            Receivers.Notify(clicked, data, static (IClickHandler handler, PointerData data) => handler.OnPointerClick(data));
        else if (!canceled && data.Dragging)
            Receivers.Send<IDropHandler>(data.Hit, handler => handler.OnDrop(data));

        Receivers.Notify(dragged, data, static (IDragHandler handler, PointerData data) => handler.OnEndDrag(data));
    }

    bool IsClick() => clicked != null && (clicked == Receivers.Nearest<IClickHandler>(data.Hit) || HasShrunk());

    /// <summary>Whether the press missed the button only because a pressed button shrinks, which happens at its edge.</summary>
    bool HasShrunk() =>
        clicked.Alive is { IsActiveInScene: true } && data.Hit == behind && !UIInput.IsDrag(data.PressPosition, data.Position);

    SceneObject? FindBehind(SceneObject button)
    {
        List<SceneObject> hits = [];
        UIInput.FindHits(start.Position, hits);
        return hits.Find(hit => !button.Contains(hit));
    }

    void Release() => Receivers.Notify(data.Pressed, data, static (IPressHandler handler, PointerData data) => handler.OnPointerUp(data));

    void Hover(SceneObject? hit)
    {
        var left = data.Hit.Alive;
        data.Hit = hit;
        for (; left is not null && !left.Contains(hit); left = left.Parent)
            Receivers.Notify(left, data, static (IExitHandler handler, PointerData data) => handler.OnPointerExit(data));
    }
}
