namespace Skeln;

/// <summary>
/// Pointer events for windows: presses, clicks (raised at the end of the frame), long presses and drags. Long presses and the click
/// cool-down use game time.
/// </summary>
[Tag("touch")]
public sealed class EventTriggerListener : PointerListener, IDragHandler, IExitHandler, ITemplateAware
{
    /// <summary>If any of these is set, holding the pointer counts as a long press instead of a click.</summary>
    public UIEvent? onLongPressBegin, onLongPressInProgress, onLongPressInterupt, onLongPressEnd;

    public float LongPressBeginTime = .3f, LongPressEndTime = 1;

    /// <summary>If false, the long press lasts until the pointer is released or leaves the object.</summary>
    public bool IsAutoEndLongPress = true;

    /// <summary>Whether to ignore clicks that follow the last one within <see cref="clickCDTime"/>.</summary>
    public bool clickCD;
    public float clickCDTime = 1.2f;

    /// <summary>If false, drags go to the next object above that handles them, and drag handlers can't be added here.</summary>
    public bool IsResponseDrag = true;

    /// <summary>
    /// If set, filters receive the Down and drag events instead of the handlers, and decide who gets a drag. No current window has any.
    /// </summary>
    public ScrollRectFilter? SRFilter;
    public ScrollRectFilter[] SRFilters = [];

    bool isPointDown;

    /// <summary>Time at which the cool-down of the last click ends.</summary>
    float clickCDEnd;

    /// <summary>The last press; null if no handler needed to know how long it was.</summary>
    LongPress? longPress;

    public UIEvent? onBeginDrag { get => IsResponseDrag ? field : null; set => field = IsResponseDrag ? value : field; }

    public UIEvent? onDrag { get => IsResponseDrag ? field : null; set => field = IsResponseDrag ? value : field; }

    public UIEvent? onEndDrag { get => IsResponseDrag ? field : null; set => field = IsResponseDrag ? value : field; }

    /// <summary>From 0 at the start of a long press to 1 at its end.</summary>
    public float LongPressProgress => longPress?.Progress ?? 0;

    /// <summary>Without drag handlers, drags are left to the object above, so that a button doesn't keep its list from scrolling.</summary>
    public bool AcceptsDrag => IsResponseDrag && (HandlesDrags || SceneObject.Parent.Alive?.FindAbove<IDragHandler>() == null);

    /// <summary>Whether the last press was a long one, and therefore no click.</summary>
    public bool IsLongPress => longPress is { HasBegun: true };

    public override bool RespondsToClick => base.RespondsToClick || HandlesLongPress;

    protected override bool IsNeeded => base.IsNeeded || HandlesLongPress || HandlesDrags;

    bool HandlesDrags => (onBeginDrag ?? onDrag ?? onEndDrag) != null || SRFilter != null || SRFilters.Length > 0;

    bool HandlesLongPress => (onLongPressBegin ?? onLongPressInProgress ?? onLongPressInterupt ?? onLongPressEnd) != null;

    /// <summary>Returns the object's listener, adding one if necessary.</summary>
    public static EventTriggerListener Get(SceneObject go) => go.GetOrAdd<EventTriggerListener>();

    public bool IsPressd() => isPointDown;

    public void AddListener(EventTriggerType type, UIEvent handler) => Change(type, handlers => handlers + handler);

    /// <summary>Removes a handler or, if none is given, all handlers of that type.</summary>
    public void RemoveListener(EventTriggerType type, UIEvent? handler = null) => Change(type, handlers => Without(handlers, handler));

    /// <summary>Returns the handlers of a type. Not available for selection.</summary>
    public UIEvent? GetUIEventByType(EventTriggerType type) => type switch
    {
        EventTriggerType.Up => onUp,
        EventTriggerType.Down => onDown,
        EventTriggerType.Click => onClick,
        EventTriggerType.BeginDrag => onBeginDrag,
        EventTriggerType.Drag => onDrag,
        EventTriggerType.EndDrag => onEndDrag,
        EventTriggerType.LongPressBegin => onLongPressBegin,
        EventTriggerType.LongPressInProgress => onLongPressInProgress,
        EventTriggerType.LongPressInterupt => onLongPressInterupt,
        EventTriggerType.LongPressEnd => onLongPressEnd,
        _ => null,
    };

    /// <summary>Returns the handlers of an event by name. Not available for long presses and selection.</summary>
    public UIEvent? GetUIEventByType(string name) => name switch
    {
        nameof(onUp) => onUp,
        nameof(onDown) => onDown,
        nameof(onClick) => onClick,
        nameof(onDrop) => onDrop,
        nameof(onBeginDrag) => onBeginDrag,
        nameof(onDrag) => onDrag,
        nameof(onEndDrag) => onEndDrag,
        _ => null,
    };

    public override void OnPointerDown(PointerData data)
    {
        if (!ProcessEvent(EventTriggerType.Down, data)) base.OnPointerDown(data);

        isPointDown = true;
        longPress = HandlesLongPress ? new LongPress(this, data) : null;
    }

    public override void OnPointerUp(PointerData data)
    {
        base.OnPointerUp(data);
        longPress?.Release();
        isPointDown = false;
    }

    public override void OnPointerClick(PointerData data)
    {
        if (!IsLongPress && !data.Dragging) ClickAtEndOfFrame(data);
    }

    public void OnPointerExit(PointerData data) => longPress?.Release();

    public void OnBeginDrag(PointerData data) => DispatchDrag(EventTriggerType.BeginDrag, onBeginDrag, data);

    public void OnDrag(PointerData data) => DispatchDrag(EventTriggerType.Drag, onDrag, data);

    public void OnEndDrag(PointerData data) => DispatchDrag(EventTriggerType.EndDrag, onEndDrag, data);

    /// <summary>Uses the filter above the listener. If there is only a long list, drags are left to that list.</summary>
    void ITemplateAware.OnTemplateBuilt()
    {
        SRFilter = SRFilter.Alive ?? SceneObject.FindAbove<ScrollRectFilter>();
        if (SRFilter == null && SceneObject.FindAbove<SkelnLoopListView>() != null) IsResponseDrag = false;
    }

    // A hidden object doesn't get the release event, and would continue the press when it is shown again.
    protected override void OnDisable()
    {
        isPointDown = false;
        longPress?.Cancel();
    }

    protected override void OnUpdate() => longPress?.Step();

    protected override void DeliverClick(PointerData data)
    {
        if (clickCD && clickCDEnd > Clock.Time) return;

        clickCDEnd = Clock.Time + clickCDTime;
        try
        {
            base.DeliverClick(data);
        }
        catch (Exception error)
        {
            D.Error($" Click CallBack Error  ex {error}");
        }
    }

    protected override void Change(string name, Edit edit)
    {
        switch (name)
        {
            case nameof(onBeginDrag): onBeginDrag = edit(onBeginDrag); break;
            case nameof(onDrag): onDrag = edit(onDrag); break;
            case nameof(onEndDrag): onEndDrag = edit(onEndDrag); break;
            default: base.Change(name, edit); break;
        }
    }

    void Change(EventTriggerType type, Edit edit)
    {
        switch (type)
        {
            case EventTriggerType.Up: onUp = edit(onUp); break;
            case EventTriggerType.Down: onDown = edit(onDown); break;
            case EventTriggerType.Click: onClick = edit(onClick); break;
            case EventTriggerType.BeginDrag: onBeginDrag = edit(onBeginDrag); break;
            case EventTriggerType.Drag: onDrag = edit(onDrag); break;
            case EventTriggerType.EndDrag: onEndDrag = edit(onEndDrag); break;
            case EventTriggerType.LongPressBegin: onLongPressBegin = edit(onLongPressBegin); break;
            case EventTriggerType.LongPressInProgress: onLongPressInProgress = edit(onLongPressInProgress); break;
            case EventTriggerType.LongPressInterupt: onLongPressInterupt = edit(onLongPressInterupt); break;
            case EventTriggerType.LongPressEnd: onLongPressEnd = edit(onLongPressEnd); break;
        }
    }

    void DispatchDrag(EventTriggerType type, UIEvent? handlers, PointerData data)
    {
        if (IsResponseDrag && !ProcessEvent(type, data)) TriggerEvent(handlers, data);
    }

    /// <summary>Passes the event to the filters. Returns false if there are none.</summary>
    bool ProcessEvent(EventTriggerType type, PointerData data)
    {
        ReadOnlySpan<ScrollRectFilter> filters = SRFilter != null ? [SRFilter] : SRFilters;
        foreach (var filter in filters) filter.Alive?.FilterEvent(type, this, data);
        return filters.Length > 0;
    }
}
