namespace GameEngine;

public enum EventType
{
    EVE_EFFECT, EVE_AUDIO, EVE_MISSILE, EVE_ACTION, EVE_SHAKE, EVE_ANIM, EVE_PORTAL, EVE_PUNCH, EVE_TWEEN, EVE_HIT,
    EVE_BACK, EVE_OBJECT, EVE_CAMERA, EVE_CHARACTER, EVE_TIP, EVE_TRIGGER, EVE_IO, EVE_UI, EVE_Level, EVE_NONE,
}

public enum CloseType { CT_Null, CT_Click, CT_Time, CT_Target, CT_DragEnd, CT_Select }

/// <summary>
/// A timed action of a trigger. It can launch further events when it begins and when it ends, each after its own delay and with the same
/// object and targets.
/// </summary>
public abstract class Event(int id, float delay, EventType type = EventType.EVE_NONE) : AllocatedObject
{
    readonly List<Event> startEvents = [], endEvents = [];
    readonly List<TimerEvent> timerEvents = [];
    readonly List<Character> targets = [];
    System.Action<Event, object?>? onStartFunc;
    System.Action<Event>? onEndFunc;
    Event? parent;
    SceneObject? subject;
    object? data;
    CloseType closeType;
    Vector3 position;
    string value = "";
    float time;
    float delayTime = delay;
    uint flag;
    bool endWithParent;
    bool aborted;
    bool isHitAction;
    bool isInTurn;
    bool isMyself = true;

    /// <summary>Index of the only target to handle; -1 for all.</summary>
    protected int mTurnIndex = -1;

    public void execute(object? data)
    {
        timerEvents.Clear();
        aborted = false;
        this.data = data;
        if (isInTurn) mTurnIndex = parent == null ? 0 : parent.mTurnIndex + 1;

        startImpl();
        for (int i = 0; i < startEvents.Count; i++) launch(startEvents[i]);
        onStartFunc?.Invoke(this, this.data);
        executeImpl();
    }

    /// <summary>
    /// Ends the event now. If its object has been destroyed, only drops the object: no callbacks run, and the event stays registered.
    /// </summary>
    public virtual void close()
    {
        if (subject?.isDestroy() == true)
        {
            subject = null;
            return;
        }

        onEndFunc?.Invoke(this);
        endImpl();
        foreach (var child in startEvents.ToArray())
            if (child.endWithParent && !child.isDestroy()) child.close();
        foreach (var child in endEvents.ToArray())
        {
            if (child.endWithParent)
                child.close();
            else
                launch(child);
        }

        // Clear the list, so that destroying this event doesn't cancel end events that are still waiting for their delay.
        timerEvents.Clear();
        EventManager.getSingletonPtr().destroyEvent(id);
    }

    /// <summary>Cancels the delayed starts of all events below this one.</summary>
    public void abort()
    {
        aborted = true;
        foreach (var pending in timerEvents) pending.destroy();
        foreach (var child in startEvents) child.abort();
        abortImpl();
        foreach (var child in endEvents) child.abort();
    }

    public virtual void pause(bool val)
    {
        foreach (var pending in timerEvents) pending.setPause(val);
        foreach (var child in startEvents.Concat(endEvents)) child.pause(val);
    }

    public virtual void show(bool val) { }

    /// <summary>
    /// Returns a copy with the same object, targets and callbacks, and with copies of the child events. Null if the manager can't create
    /// events of this type.
    /// </summary>
    public virtual Event? clone()
    {
        if (EventManager.getSingletonPtr().createEvent(type, delayTime) is not { } copy) return null;

        copy.startEvents.AddRange(startEvents.Select(child => child.clone()).OfType<Event>());
        copy.endEvents.AddRange(endEvents.Select(child => child.clone()).OfType<Event>());
        copy.parent = parent;
        copy.subject = subject;
        copy.isMyself = isMyself;
        copy.isHitAction = isHitAction;
        copy.onStartFunc = onStartFunc;
        copy.onEndFunc = onEndFunc;
        copy.setTargets(targets);
        return copy;
    }

    public List<Event> getStartEventList() => startEvents;
    public List<Event> getEndEventList() => endEvents;
    public void addStartEvent(Event? eve) => addChildEvent(eve, startEvents);
    public void addEndEvent(Event? eve) => addChildEvent(eve, endEvents);
    public void removeStartEvent(Event eve) => removeChildEvent(eve, startEvents);
    public void removeEndEvent(Event eve) => removeChildEvent(eve, endEvents);

    public List<Character> getTargets() => targets;

    public void setTargets(IEnumerable<Character> targets)
    {
        this.targets.Clear();
        this.targets.AddRange(targets);
    }

    /// <summary>Whether the event acts on its own object instead of its targets.</summary>
    public bool IsMyself() => isMyself;
    public void setMyself(bool myself) => isMyself = myself;

    /// <summary>Whether the event only handles the target that follows its parent's.</summary>
    public bool IsInTurn() => isInTurn;
    public void setInTurn(bool inTurn) => isInTurn = inTurn;

    public int getId() => id;
    public EventType getType() => type;
    public object? getData() => data;
    public bool isAbort() => aborted;
    public void setOnStartFunc(System.Action<Event, object?>? func) => onStartFunc = func;
    public void setOnEndFunc(System.Action<Event>? func) => onEndFunc = func;
    public Event? getParent() => parent;
    public void setParent(Event? parent) => this.parent = parent;
    public SceneObject? getObject() => subject;
    public virtual void setObject(SceneObject? obj) => subject = obj;
    public float getTime() => time;
    public void setTime(float seconds) => time = seconds;
    public float getDelayTime() => delayTime;
    public void setDelayTime(float seconds) => delayTime = seconds;
    public string getValue() => value;
    public void setValue(string value) => this.value = value;
    public CloseType getCloseType() => closeType;
    public void setCloseType(CloseType closeType) => this.closeType = closeType;
    public bool isEndWithParent() => endWithParent;
    public void setEndWithParent(bool value) => endWithParent = value;
    public bool IsHitAction() => isHitAction;
    public void setHitAction(bool value) => isHitAction = value;
    public uint getFlag() => flag;
    public void setFlag(uint flag) => this.flag = flag;
    public Vector3 getPosition() => position;
    public void setPosition(Vector3 position) => this.position = position;

    /// <summary>Removes the child events without destroying them.</summary>
    public override void destroy()
    {
        targets.Clear();
        startEvents.Clear();
        endEvents.Clear();
        abort();
        timerEvents.Clear();
        base.destroy();
    }

    protected abstract void executeImpl();
    protected virtual void abortImpl() { }
    protected virtual void startImpl() { }
    protected virtual void endImpl() { }

    void launch(Event child)
    {
        child.mTurnIndex = mTurnIndex;
        child.setObject(subject);
        child.setTargets(targets);
        if (Engine.timer.addTimerEvent(TimerEventType.TEVE_ONCE, child.delayTime, 0, onEvent, child) is { } pending)
            timerEvents.Add(pending);
    }

    void onEvent(float timeElapsed, object? data, bool isPass)
    {
        if (data is Event child && !child.isDestroy()) child.execute(this.data);
    }

    void addChildEvent(Event? child, List<Event> into)
    {
        if (child == null) return;

        child.parent = this;
        child.onStartFunc = onStartFunc;
        child.onEndFunc = onEndFunc;
        into.Add(child);
    }

    static void removeChildEvent(Event child, List<Event> from)
    {
        from.Remove(child);
        EventManager.getSingletonPtr().destroyEvent(child);
    }
}
