namespace Skeln;

/// <summary>
/// How windows hear the pointer: presses, clicks at the end of their frame, long presses and drags.
/// Long presses and the click cool-down count game time.
/// </summary>
[Tag("touch")]
public sealed class EventTriggerListener : PointerListener, IDragHandler, IExitHandler, ITemplateAware
{
    enum LongPressEventState { Invalid, Ready, InProgress, Interupt, End }

    /// <summary>While one of these is set, holding the pointer is a long press and no click.</summary>
    public UIEvent? onLongPressBegin, onLongPressInProgress, onLongPressInterupt, onLongPressEnd;

    public float LongPressBeginTime = .3f, LongPressEndTime = 1;

    /// <summary>When off, the long press lasts until the release.</summary>
    public bool IsAutoEndLongPress = true;

    /// <summary>Drops clicks that follow the last one within <see cref="clickCDTime"/>.</summary>
    public bool clickCD;
    public float clickCDTime = 1.2f;

    /// <summary>When off, drags go to whatever scrolls above, and drag handlers can't be added.</summary>
    public bool IsResponseDrag = true;

    /// <summary>Filters take presses and drags in place of the handlers, and decide who gets a drag.</summary>
    public ScrollRectFilter? SRFilter;
    public ScrollRectFilter[] SRFilters = [];

    bool isPointDown;

    /// <summary>When the cool-down of the last click is over.</summary>
    float curClickCDTime;

    LongPressEventState curLongPressState;
    float timePressStarted;
    PointerData longPressEventData = null!;

    public UIEvent? onBeginDrag { get => IsResponseDrag ? field : null; set => field = IsResponseDrag ? value : field; }

    public UIEvent? onDrag { get => IsResponseDrag ? field : null; set => field = IsResponseDrag ? value : field; }

    public UIEvent? onEndDrag { get => IsResponseDrag ? field : null; set => field = IsResponseDrag ? value : field; }

    /// <summary>From 0 at the begin of a long press to 1 at its end.</summary>
    public float LongPressProgress { get; private set; }

    /// <summary>A listener with no use for a drag leaves it to the one above, so a button never keeps its list from scrolling.</summary>
    public bool TakesDrag => IsResponseDrag && (WantsDrags || SceneObject.Parent.Alive?.FindAbove<IDragHandler>() == null);

    /// <summary>The last press was long, and no click.</summary>
    public bool IsLongPress { get; private set; }

    public override bool AnswersClick => base.AnswersClick || WantsLongPress;

    protected override bool IsNeeded => base.IsNeeded || WantsLongPress || WantsDrags;

    bool WantsDrags => (onBeginDrag ?? onDrag ?? onEndDrag) != null || SRFilter != null || SRFilters.Length > 0;

    bool WantsLongPress => (onLongPressBegin ?? onLongPressInProgress ?? onLongPressInterupt ?? onLongPressEnd) != null;

    /// <summary>The listener of the object, which is added when missing.</summary>
    public static EventTriggerListener Get(SceneObject go) => go.GetOrAdd<EventTriggerListener>();

    public bool IsPressd() => isPointDown;

    public void AddListener(EventTriggerType type, UIEvent handler) => Change(type, handlers => handlers + handler);

    /// <summary>Removes a handler, or all of that kind if none is given.</summary>
    public void RemoveListener(EventTriggerType type, UIEvent? handler = null) => Change(type, handlers => Without(handlers, handler));

    /// <summary>The handlers of a kind, for code that raises them itself.</summary>
    public UIEvent? GetUIEventByType(EventTriggerType type)
    {
        UIEvent? found = null;
        Change(type, handlers => found = handlers);
        return found;
    }

    /// <summary>Long presses and selection can't be asked for by name.</summary>
    public UIEvent? GetUIEventByType(string name)
    {
        UIEvent? found = null;
        Change(name, handlers => found = handlers);
        return found;
    }

    public override void OnPointerDown(PointerData data)
    {
        if (!ProcessEvent(EventTriggerType.Down, data)) base.OnPointerDown(data);

        isPointDown = true;
        IsLongPress = false;
        if (!WantsLongPress) return;

        timePressStarted = Clock.Time;
        longPressEventData = data;
        curLongPressState = LongPressEventState.Ready;
        LongPressProgress = 0;
    }

    public override void OnPointerUp(PointerData data)
    {
        base.OnPointerUp(data);
        InterruptLongPress();
        isPointDown = false;
    }

    public override void OnPointerClick(PointerData data)
    {
        if (!IsLongPress && !data.Dragging) ClickAtEndOfFrame(data);
    }

    public void OnPointerExit(PointerData data) => InterruptLongPress();

    public void OnBeginDrag(PointerData data) => PassDrag(EventTriggerType.BeginDrag, onBeginDrag, data);

    public void OnDrag(PointerData data) => PassDrag(EventTriggerType.Drag, onDrag, data);

    public void OnEndDrag(PointerData data) => PassDrag(EventTriggerType.EndDrag, onEndDrag, data);

    /// <summary>A listener that a template puts into a long list leaves its drags to that list, or to the filter there.</summary>
    void ITemplateAware.OnTemplateBuilt()
    {
        SRFilter = SRFilter.Alive ?? SceneObject.FindAbove<ScrollRectFilter>();
        if (SRFilter == null && SceneObject.FindAbove<SkelnLoopListView>() != null) IsResponseDrag = false;
    }

    // A hidden object never hears the release, and would go on with the press when it is shown again.
    protected override void OnDisable()
    {
        isPointDown = false;
        curLongPressState = LongPressEventState.Invalid;
    }

    protected override void OnUpdate()
    {
        if (curLongPressState != LongPressEventState.Invalid) StepLongPress(Clock.Time - timePressStarted);
    }

    protected override void DeliverClick(PointerData data)
    {
        if (clickCD && curClickCDTime > Clock.Time) return;

        curClickCDTime = Clock.Time + clickCDTime;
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

    void PassDrag(EventTriggerType type, UIEvent? handlers, PointerData data)
    {
        if (IsResponseDrag && !ProcessEvent(type, data)) TriggerEvent(handlers, data);
    }

    /// <summary>Hands the event to the filters; false when there are none.</summary>
    bool ProcessEvent(EventTriggerType type, PointerData data)
    {
        ReadOnlySpan<ScrollRectFilter> filters = SRFilter != null ? [SRFilter] : SRFilters;
        foreach (var filter in filters) filter.Alive?.FilterEvent(type, this, data);
        return filters.Length > 0;
    }

    void InterruptLongPress() => curLongPressState = curLongPressState switch
    {
        LongPressEventState.InProgress => IsAutoEndLongPress ? LongPressEventState.Interupt : LongPressEventState.End,
        LongPressEventState.Ready => LongPressEventState.Invalid,
        var state => state,
    };

    void StepLongPress(float held)
    {
        switch (curLongPressState)
        {
            case LongPressEventState.Ready when held >= LongPressBeginTime && Refusal.Stops(SceneObject):
                curLongPressState = LongPressEventState.Invalid; // The release is a click, and says why.
                break;
            case LongPressEventState.Ready when held >= LongPressBeginTime:
                IsLongPress = true;
                Enter(LongPressEventState.InProgress, onLongPressBegin);
                break;
            case LongPressEventState.InProgress when IsAutoEndLongPress && held >= LongPressEndTime:
                curLongPressState = LongPressEventState.End;
                break;
            case LongPressEventState.InProgress when IsAutoEndLongPress:
                LongPressProgress = (held - LongPressBeginTime) / (LongPressEndTime - LongPressBeginTime);
                TriggerEvent(onLongPressInProgress, longPressEventData);
                break;
            case LongPressEventState.Interupt:
                Enter(LongPressEventState.Invalid, onLongPressInterupt);
                break;
            case LongPressEventState.End:
                LongPressProgress = 1;
                Enter(LongPressEventState.Invalid, onLongPressEnd);
                break;
        }
    }

    void Enter(LongPressEventState state, UIEvent? handlers)
    {
        curLongPressState = state;
        TriggerEvent(handlers, longPressEventData);
    }
}
