namespace GameEngine;

public enum EventType
{
    EVE_EFFECT, EVE_AUDIO, EVE_MISSILE, EVE_ACTION, EVE_SHAKE, EVE_ANIM, EVE_PORTAL, EVE_PUNCH, EVE_TWEEN, EVE_HIT,
    EVE_BACK, EVE_OBJECT, EVE_CAMERA, EVE_CHARACTER, EVE_TIP, EVE_TRIGGER, EVE_IO, EVE_UI, EVE_Level, EVE_NONE,
}

public enum CloseType { CT_Null, CT_Click, CT_Time, CT_Target, CT_DragEnd, CT_Select }

/// <summary>
/// A timed step of a trigger's actions. It starts its start events when it begins and its end events when it ends,
/// each after its own delay and with the same object and targets, and then destroys itself.
/// </summary>
public abstract class Event(int id, float time, EventType type = EventType.EVE_NONE) : AllocatedObject
{
    readonly List<Event> mStartEvents = [], mEndEvents = [];
    readonly List<TimerEvent> mTimerEvents = [];
    readonly List<Character> mTargets = [];
    System.Action<Event, object?>? mOnStartFunc;
    System.Action<Event>? mOnEndFunc;
    Event? mParent;
    SceneObject? mObject;
    object? mData;
    CloseType mCloseType;
    Vector3 mPosition;
    string mValue = "";
    float mTime, mDelayTime = time;
    uint mFlag;
    bool mIsEndWithParent, mIsAbort, mIsHitAction, mIsInTurn, mIsMyself = true;

    /// <summary>The one target that it handles; -1 for all.</summary>
    protected int mTurnIndex = -1;

    public void execute(object? data)
    {
        mTimerEvents.Clear();
        mIsAbort = false;
        mData = data;
        if (mIsInTurn) mTurnIndex = mParent == null ? 0 : mParent.mTurnIndex + 1;

        startImpl();
        for (int i = 0; i < mStartEvents.Count; i++) launch(mStartEvents[i]);
        mOnStartFunc?.Invoke(this, mData);
        executeImpl();
    }

    /// <summary>Ends it now. One whose object is destroyed ends without a word and stays registered.</summary>
    public virtual void close()
    {
        if (mObject?.isDestroy() == true)
        {
            mObject = null;
            return;
        }

        mOnEndFunc?.Invoke(this);
        endImpl();
        foreach (var child in mStartEvents.ToArray())
            if (child.mIsEndWithParent && !child.isDestroy()) child.close();
        foreach (var child in mEndEvents.ToArray())
        {
            if (child.mIsEndWithParent)
                child.close();
            else
                launch(child);
        }

        // Children that still wait for their delay go on by themselves.
        mTimerEvents.Clear();
        EventManager.getSingletonPtr().destroyEvent(id);
    }

    /// <summary>Calls off all delayed starts in its tree.</summary>
    public void abort()
    {
        mIsAbort = true;
        foreach (var pending in mTimerEvents) pending.destroy();
        foreach (var child in mStartEvents) child.abort();
        abortImpl();
        foreach (var child in mEndEvents) child.abort();
    }

    public virtual void pause(bool val)
    {
        foreach (var pending in mTimerEvents) pending.setPause(val);
        foreach (var child in mStartEvents.Concat(mEndEvents)) child.pause(val);
    }

    public virtual void show(bool val) { }

    /// <summary>With its tree, object, targets and callbacks; null for a kind that the manager can't make.</summary>
    public virtual Event? clone()
    {
        if (EventManager.getSingletonPtr().createEvent(type, mDelayTime) is not { } copy) return null;

        copy.mStartEvents.AddRange(mStartEvents.Select(child => child.clone()).OfType<Event>());
        copy.mEndEvents.AddRange(mEndEvents.Select(child => child.clone()).OfType<Event>());
        (copy.mParent, copy.mObject, copy.mIsMyself, copy.mIsHitAction) = (mParent, mObject, mIsMyself, mIsHitAction);
        (copy.mOnStartFunc, copy.mOnEndFunc) = (mOnStartFunc, mOnEndFunc);
        copy.setTargets(mTargets);
        return copy;
    }

    public List<Event> getStartEventList() => mStartEvents;
    public List<Event> getEndEventList() => mEndEvents;
    public void addStartEvent(Event? eve) => adopt(eve, mStartEvents);
    public void addEndEvent(Event? eve) => adopt(eve, mEndEvents);
    public void removeStartEvent(Event eve) => dismiss(eve, mStartEvents);
    public void removeEndEvent(Event eve) => dismiss(eve, mEndEvents);

    public List<Character> getTargets() => mTargets;

    public void setTargets(IEnumerable<Character> targets)
    {
        mTargets.Clear();
        mTargets.AddRange(targets);
    }

    /// <summary>Whether it acts on its own object instead of its targets.</summary>
    public bool IsMyself() => mIsMyself;
    public void setMyself(bool myself) => mIsMyself = myself;

    /// <summary>Whether it handles the target after its parent's.</summary>
    public bool IsInTurn() => mIsInTurn;
    public void setInTurn(bool inTurn) => mIsInTurn = inTurn;

    public int getId() => id;
    public EventType getType() => type;
    public object? getData() => mData;
    public bool isAbort() => mIsAbort;
    public void setOnStartFunc(System.Action<Event, object?>? func) => mOnStartFunc = func;
    public void setOnEndFunc(System.Action<Event>? func) => mOnEndFunc = func;
    public Event? getParent() => mParent;
    public void setParent(Event? parent) => mParent = parent;
    public SceneObject? getObject() => mObject;
    public virtual void setObject(SceneObject? obj) => mObject = obj;
    public float getTime() => mTime;
    public void setTime(float seconds) => mTime = seconds;
    public float getDelayTime() => mDelayTime;
    public void setDelayTime(float seconds) => mDelayTime = seconds;
    public string getValue() => mValue;
    public void setValue(string value) => mValue = value;
    public CloseType getCloseType() => mCloseType;
    public void setCloseType(CloseType closeType) => mCloseType = closeType;
    public bool isEndWithParent() => mIsEndWithParent;
    public void setEndWithParent(bool value) => mIsEndWithParent = value;
    public bool IsHitAction() => mIsHitAction;
    public void setHitAction(bool value) => mIsHitAction = value;
    public uint getFlag() => mFlag;
    public void setFlag(uint flag) => mFlag = flag;
    public Vector3 getPosition() => mPosition;
    public void setPosition(Vector3 position) => mPosition = position;

    /// <summary>Its children are forgotten, not destroyed.</summary>
    public override void destroy()
    {
        mTargets.Clear();
        mStartEvents.Clear();
        mEndEvents.Clear();
        abort();
        mTimerEvents.Clear();
        base.destroy();
    }

    protected abstract void executeImpl();
    protected virtual void abortImpl() { }
    protected virtual void startImpl() { }
    protected virtual void endImpl() { }

    void launch(Event child)
    {
        child.mTurnIndex = mTurnIndex;
        child.setObject(mObject);
        child.setTargets(mTargets);
        if (Engine.timer.addTimerEvent(TimerEventType.TEVE_ONCE, child.mDelayTime, 0, onEvent, child) is { } pending) mTimerEvents.Add(pending);
    }

    void onEvent(float timeElapsed, object? data, bool isPass)
    {
        if (data is Event child && !child.isDestroy()) child.execute(mData);
    }

    void adopt(Event? child, List<Event> into)
    {
        if (child == null) return;

        (child.mParent, child.mOnStartFunc, child.mOnEndFunc) = (this, mOnStartFunc, mOnEndFunc);
        into.Add(child);
    }

    static void dismiss(Event child, List<Event> from)
    {
        from.Remove(child);
        EventManager.getSingletonPtr().destroyEvent(child);
    }
}
