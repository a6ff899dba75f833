namespace GameEngine;

/// <summary>Data from which a trigger is created, and in which it is stored.</summary>
public class TriggerInfo
{
    /// <summary>The local id.</summary>
    public uint id;
    public string type = "";
    public int round;
    public int mask;
    public float rate;
    public List<Event> trueActions = [], falseActions = [];
    public List<ulong> linkIds = [];
    public List<Condition> conditions = [];
}

/// <summary>
/// Runs its true actions when its conditions start to pass, and its false actions when they stop. The conditions are only tested by
/// <see cref="touch"/>. Owns its actions, but not its conditions.
/// </summary>
public class Trigger(ulong id, string type = "") : AllocatedObject
{
    public delegate bool onCheck(Trigger trigger);
    public delegate void onActive(Trigger trigger, bool active);

    protected readonly List<Condition> mConditions = [];
    protected SceneObject? mObject;
    readonly List<Event> trueActions = [], falseActions = [];
    readonly List<Damage> damages = [];
    readonly OrderedDictionary<ulong, Actor?> others = [];
    onCheck? checkFunc;
    onActive? func;
    object? data;
    object? creator;
    uint localId;
    float rate;
    byte activeCount;
    byte activeCountMax;
    int mask;
    int round;
    int beHitIndex = -1;
    bool init;
    bool isActive;
    bool isEnable = true;
    bool isRecover = true;

    /// <summary>
    /// Tests the conditions and updates the state. Returns whether the trigger is active; false if it is disabled or had already reached
    /// its limit.
    /// </summary>
    public bool touch()
    {
        if (!isEnable) return false;
        return checkConditions() ? activate() : isActive && deactivate();
    }

    public virtual bool checkConditions() =>
        checkFunc?.Invoke(this) != false && ConditionManager.getSingletonPtr().isPass(mConditions, null, mObject, this);

    /// <summary>Starts each action that acts on its own object, after its delay if it has one. Skips the others.</summary>
    public virtual void doActionList(List<Event> list)
    {
        damages.Clear();
        beHitIndex = -1;
        for (int i = 0; i < list.Count; i++)
        {
            var action = list[i];
            if (!action.IsMyself()) continue;

            action.setOnEndFunc(onEndFunc);
            action.setObject(mObject);
            Engine.timer.addTimerEvent(TimerEventType.TEVE_ONCE, action.getDelayTime(), 0, onEvent, action);
        }

        isActive = list == trueActions;
    }

    public bool IsActive() => isActive;

    /// <summary>Marks the trigger as active without running any actions.</summary>
    public void internelActive() => isActive = true;

    /// <summary>Marks the trigger as inactive without running any actions.</summary>
    public virtual void reset() => isActive = false;

    public bool IsEnable() => isEnable;

    /// <summary>A disabled trigger ignores touches. Also pauses or resumes the trigger's damages.</summary>
    public void setEnable(bool value)
    {
        isEnable = value;
        foreach (var hit in trueActions.OfType<EventHit>()) hit.getDamage()?.pause(!value);
        foreach (var damage in damages) damage.pause(!value);
    }

    /// <summary>If false, an active trigger whose conditions fail is disabled instead of becoming inactive.</summary>
    public void setRecover(bool recover) => isRecover = recover;

    /// <summary>Maximum number of times that the trigger can become active; 0 for no limit.</summary>
    public void setActiveCount(byte limit) => activeCountMax = limit;

    /// <summary>Probability that the trigger becomes active, in percent; 0 means always.</summary>
    public float getRate() => rate;
    public void setRate(float rate) => this.rate = rate;

    /// <summary>Sets a function that is called before the conditions are tested. If it returns false, they count as failed.</summary>
    public void setCheckFunc(onCheck? func) => checkFunc = func;
    public void setFunc(onActive? func) => this.func = func;

    public List<Condition> getConditionList() => mConditions;
    public void addCondition(Condition condition) => mConditions.Add(condition);
    public void removeCondition(Condition condition) => mConditions.Remove(condition);

    public List<Event> getTrueActions() => trueActions;
    public List<Event> getFalseActions() => falseActions;
    public void addAction(Event eve, bool result) => (result ? trueActions : falseActions).Add(eve);
    public void removeAction(Event eve, bool result) => (result ? trueActions : falseActions).Remove(eve);

    /// <summary>The dog ids of linked NPCs.</summary>
    public OrderedDictionary<ulong, Actor?> getOthers() => others;
    public void addOther(ulong dogId) => others.TryAdd(dogId, null);
    public void removeOther(ulong dogId) => others.Remove(dogId);

    /// <summary>The object that the trigger acts for. It is passed to the actions, and to the conditions as their creator.</summary>
    public SceneObject? getObject() => mObject;
    public void setObject(SceneObject? obj) => mObject = obj;

    public ulong getId() => id;
    public string getType() => type;
    public uint getLocalId() => localId;
    public void setLocalId(uint localId) => this.localId = localId;
    public object? getData() => data;
    public void setData(object? data) => this.data = data;
    public object? getCreator() => creator;
    public void setCreator(object? creator) => this.creator = creator;
    public int getMask() => mask;
    public void setMask(int mask) => this.mask = mask;
    public int getRound() => round;
    public void setRound(int round) => this.round = round;
    public bool isInit() => init;
    public void setInit(bool init) => this.init = init;
    public int getBeHitIndex() => beHitIndex;
    public void setBeHitIndex(int index) => beHitIndex = index;

    /// <summary>Some types of triggers require their own type of info. The id and the type are set on creation instead.</summary>
    public virtual void fromInfo(TriggerInfo info)
    {
        mask = info.mask;
        round = info.round;
        rate = info.rate;
        trueActions.AddRange(info.trueActions);
        falseActions.AddRange(info.falseActions);
        mConditions.AddRange(info.conditions);
        info.linkIds.ForEach(addOther);
    }

    /// <summary>The info shares the trigger's lists of actions and conditions instead of getting copies.</summary>
    public virtual void toInfo(TriggerInfo info)
    {
        info.id = localId;
        info.type = type;
        info.round = round;
        info.mask = mask;
        info.rate = rate;
        info.trueActions = trueActions;
        info.falseActions = falseActions;
        info.conditions = mConditions;
        info.linkIds.AddRange(others.Keys);
    }

    /// <summary>Removes the conditions and actions without destroying them.</summary>
    public virtual void clear()
    {
        mConditions.Clear();
        trueActions.Clear();
        falseActions.Clear();
    }

    public override void free()
    {
        mObject = null;
        func = null;
        foreach (var action in trueActions.Concat(falseActions))
            EventManager.getSingletonPtr().destroyEvent(action);
        clear();
        destroyDamages();
        base.free();
    }

    bool activate()
    {
        if (activeCountMax > 0 && activeCount >= activeCountMax) return false;
        if (isActive) return true;
        if (rate is > 0 and < 100 && rate < Utility.rand(1, 101)) return false;

        LogManager.write($"Trigger touch: true {id}");
        doActionList(trueActions);
        func?.Invoke(this, true);
        if (activeCountMax > 0) activeCount++;
        return isActive;
    }

    bool deactivate()
    {
        if (!isRecover)
        {
            isEnable = false;
            return false;
        }

        destroyDamages();
        LogManager.write($"Trigger touch: false {id}");
        doActionList(falseActions);
        func?.Invoke(this, false);
        return isActive;
    }

    void onEvent(float elapsed, object? action, bool passed)
    {
        // The trigger may have been destroyed during the action's delay.
        if (!isDestroy()) ((Event)action!).execute(this);
    }

    void onEndFunc(Event eve)
    {
        if ((eve as EventHit)?.getDamage() is { } damage) damages.Add(damage);
    }

    void destroyDamages()
    {
        foreach (var damage in damages) DamageManager.getSingletonPtr().destroyDamage(damage);
        damages.Clear();
    }
}
