namespace GameEngine;

/// <summary>A trigger as it is stored or built from.</summary>
public class TriggerInfo
{
    /// <summary>The local id.</summary>
    public uint id;
    public string type = "";
    public int round, mask;
    public float rate;
    public List<Event> trueActions = [], falseActions = [];
    public List<ulong> linkIds = [];
    public List<Condition> conditions = [];
}

/// <summary>
/// Runs its true actions when its conditions begin to pass and its false actions when they stop. It never looks by itself:
/// its owner touches it. It owns its actions, but not its conditions.
/// </summary>
public class Trigger(ulong id, string type = "") : AllocatedObject
{
    public delegate bool onCheck(Trigger trigger);
    public delegate void onActive(Trigger trigger, bool active);

    protected readonly List<Condition> mConditions = [];
    protected SceneObject? mObject;
    readonly List<Event> mTrueActions = [], mFalseActions = [];
    readonly List<Damage> mDamages = [];
    readonly OrderedDictionary<ulong, Actor?> mOthers = [];
    onCheck? mCheckFunc;
    onActive? mFunc;
    object? mData, mCreator;
    uint mLocalId;
    float mRate;
    byte mActiveCount, mActiveCountMax;
    int mMask, mRound, mBeHitIndex = -1;
    bool mIsInit, mIsActive, mIsEnable = true, mIsRecover = true;

    /// <summary>Tests the conditions and changes state; returns whether it is active, and false once its limit is reached.</summary>
    public bool touch()
    {
        if (!mIsEnable) return false;
        return checkConditions() ? activate() : mIsActive && deactivate();
    }

    public virtual bool checkConditions() =>
        mCheckFunc?.Invoke(this) != false && ConditionManager.getSingletonPtr().isPass(mConditions, null, mObject, this);

    /// <summary>Starts each action after its delay, those without one at once.</summary>
    public virtual void doActionList(List<Event> list)
    {
        mDamages.Clear();
        mBeHitIndex = -1;
        for (int i = 0; i < list.Count; i++)
        {
            var action = list[i];
            if (!action.IsMyself()) continue;

            action.setOnEndFunc(onEndFunc);
            action.setObject(mObject);
            Engine.timer.addTimerEvent(TimerEventType.TEVE_ONCE, action.getDelayTime(), 0, onEvent, action);
        }

        mIsActive = list == mTrueActions;
    }

    public bool IsActive() => mIsActive;

    /// <summary>Marks it active without running anything.</summary>
    public void internelActive() => mIsActive = true;

    /// <summary>Marks it inactive without running anything.</summary>
    public virtual void reset() => mIsActive = false;

    public bool IsEnable() => mIsEnable;

    /// <summary>A disabled trigger ignores touches, and its damages stand still.</summary>
    public void setEnable(bool value)
    {
        mIsEnable = value;
        foreach (var hit in mTrueActions.OfType<EventHit>()) hit.getDamage()?.pause(!value);
        foreach (var damage in mDamages) damage.pause(!value);
    }

    /// <summary>Without recovery, failing conditions disable an active trigger instead of turning it off.</summary>
    public void setRecover(bool recover) => mIsRecover = recover;

    /// <summary>How often it may become active; 0 is without limit.</summary>
    public void setActiveCount(byte limit) => mActiveCountMax = limit;

    /// <summary>The chance to become active, in percent; 0 means always.</summary>
    public float getRate() => mRate;
    public void setRate(float rate) => mRate = rate;

    /// <summary>A gate before the conditions.</summary>
    public void setCheckFunc(onCheck? func) => mCheckFunc = func;
    public void setFunc(onActive? func) => mFunc = func;

    public List<Condition> getConditionList() => mConditions;
    public void addCondition(Condition condition) => mConditions.Add(condition);
    public void removeCondition(Condition condition) => mConditions.Remove(condition);

    public List<Event> getTrueActions() => mTrueActions;
    public List<Event> getFalseActions() => mFalseActions;
    public void addAction(Event eve, bool result) => (result ? mTrueActions : mFalseActions).Add(eve);
    public void removeAction(Event eve, bool result) => (result ? mTrueActions : mFalseActions).Remove(eve);

    /// <summary>The dog ids of linked NPCs.</summary>
    public OrderedDictionary<ulong, Actor?> getOthers() => mOthers;
    public void addOther(ulong dogId) => mOthers.TryAdd(dogId, null);
    public void removeOther(ulong dogId) => mOthers.Remove(dogId);

    /// <summary>For whom it acts: the creator of its conditions and the object of its actions.</summary>
    public SceneObject? getObject() => mObject;
    public void setObject(SceneObject? obj) => mObject = obj;

    public ulong getId() => id;
    public string getType() => type;
    public uint getLocalId() => mLocalId;
    public void setLocalId(uint localId) => mLocalId = localId;
    public object? getData() => mData;
    public void setData(object? data) => mData = data;
    public object? getCreator() => mCreator;
    public void setCreator(object? creator) => mCreator = creator;
    public int getMask() => mMask;
    public void setMask(int mask) => mMask = mask;
    public int getRound() => mRound;
    public void setRound(int round) => mRound = round;
    public bool isInit() => mIsInit;
    public void setInit(bool init) => mIsInit = init;
    public int getBeHitIndex() => mBeHitIndex;
    public void setBeHitIndex(int index) => mBeHitIndex = index;

    /// <summary>Each kind takes its own kind of info. Id and kind come from the creation, not from here.</summary>
    public virtual void fromInfo(TriggerInfo info)
    {
        (mMask, mRound, mRate) = (info.mask, info.round, info.rate);
        mTrueActions.AddRange(info.trueActions);
        mFalseActions.AddRange(info.falseActions);
        mConditions.AddRange(info.conditions);
        info.linkIds.ForEach(addOther);
    }

    /// <summary>The info gets the trigger's own lists of actions and conditions, not copies.</summary>
    public virtual void toInfo(TriggerInfo info)
    {
        (info.id, info.type, info.round, info.mask, info.rate) = (mLocalId, type, mRound, mMask, mRate);
        (info.trueActions, info.falseActions, info.conditions) = (mTrueActions, mFalseActions, mConditions);
        info.linkIds.AddRange(mOthers.Keys);
    }

    /// <summary>Forgets conditions and actions without destroying them.</summary>
    public virtual void clear()
    {
        mConditions.Clear();
        mTrueActions.Clear();
        mFalseActions.Clear();
    }

    public override void free()
    {
        mObject = null;
        mFunc = null;
        foreach (var action in mTrueActions.Concat(mFalseActions)) EventManager.getSingletonPtr().destroyEvent(action);
        clear();
        destroyDamages();
        base.free();
    }

    bool activate()
    {
        if (mActiveCountMax > 0 && mActiveCount >= mActiveCountMax) return false;
        if (mIsActive) return true;
        if (mRate is > 0 and < 100 && mRate < Utility.rand(1, 101)) return false;

        LogManager.write($"Trigger touch: true {id}");
        doActionList(mTrueActions);
        mFunc?.Invoke(this, true);
        if (mActiveCountMax > 0) mActiveCount++;
        return mIsActive;
    }

    bool deactivate()
    {
        if (!mIsRecover) return mIsEnable = false;

        destroyDamages();
        LogManager.write($"Trigger touch: false {id}");
        doActionList(mFalseActions);
        mFunc?.Invoke(this, false);
        return mIsActive;
    }

    void onEvent(float elapsed, object? action, bool passed)
    {
        // A delayed action may outlive its trigger.
        if (!isDestroy()) ((Event)action!).execute(this);
    }

    void onEndFunc(Event eve)
    {
        if ((eve as EventHit)?.getDamage() is { } damage) mDamages.Add(damage);
    }

    void destroyDamages()
    {
        foreach (var damage in mDamages) DamageManager.getSingletonPtr().destroyDamage(damage);
        mDamages.Clear();
    }
}
