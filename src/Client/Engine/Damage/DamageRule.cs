namespace GameEngine;

/// <summary>
/// One effect of a damage. At each tick of its timer it changes properties of the characters that it reaches and that pass its
/// conditions; it remembers by how much, so that stopping can undo it.
/// </summary>
public abstract partial class DamageRule(DamageRuleType type) : AllocatedObject
{
    protected readonly OrderedDictionary<int, PropertyInfo> mPropertyList = [];

    /// <summary>The targets' current values are not read.</summary>
    protected bool mIsFromParent;

    Damage? mParent;
    List<Condition>? mConditions;
    DamageRule? mLinkRule;
    TimerEvent? mTimerEvent;
    TimerEventType mTimeType;
    Vector2 mTime;
    CharacterRelation mRelation;
    ulong mLinkGroupId;
    int mCount, mFactor = 1;
    byte mGroup, mPart;
    bool mIsSource;

    public DamageRuleType getType() => type;
    public Damage? getParent() => mParent;
    public void setParent(Damage? parent) => mParent = parent;
    public TimerEventType getTimeType() => mTimeType;
    public void setTimeType(TimerEventType timeType) => mTimeType = timeType;

    /// <summary>Delay and span, in seconds.</summary>
    public Vector2 getTime() => mTime;
    public void setTime(float time, float span) => mTime = new(time, span);
    public int getCount() => mCount;
    public void setCount(int count) => mCount = count;
    public int getFactor() => mFactor;
    public void setFactor(int factor) => mFactor = factor;
    public CharacterRelation getRelation() => mRelation;
    public void setRelation(CharacterRelation relation) => mRelation = relation;
    public byte getGroup() => mGroup;
    public void setGroup(byte group) => mGroup = group;
    public byte getPart() => mPart;
    public void setPart(byte part) => mPart = part;

    /// <summary>The group in which the creator shares its losses while the rule runs; 0 for none.</summary>
    public ulong getLinkGroup() => mLinkGroupId;
    public void setLinkGroup(ulong id) => mLinkGroupId = id;

    /// <summary>A rule whose changes this one repeats.</summary>
    public void setLinkRule(DamageRule? rule) => mLinkRule = rule;

    /// <summary>A source owns a list of conditions; its copies only share it.</summary>
    public void setSource(bool source)
    {
        mIsSource = source;
        if (source) mConditions = [];
    }

    public List<Condition> getConditionList() => mConditions ??= [];

    /// <summary>Makes a condition; the caller fills it and adds it to the list.</summary>
    public Condition? addCondition(ConditionType conditionType)
    {
        var condition = ConditionManager.getSingletonPtr().createCondition(conditionType);
        if (condition == null) Exception.GE_EXCEPT(ExceptionCodes.ERR_INVALIDPARAMS, "This condition type is invalid.", "DamageRule::addCondition");
        return condition;
    }

    public OrderedDictionary<int, PropertyInfo> getPropertyList() => mPropertyList;
    public PropertyInfo? getProperty(int id) => mPropertyList.GetValueOrDefault(id);

    public void addProperty(
        int id, string? str, IEnumerable<float> vals, ValueType valueType, PropertyId? linkId = null, PropertyId? factorId = null,
        bool isInverse = false, string? extend = null, bool isRecover = false)
    {
        var value = new PropertyValue
        {
            type = valueType, str = str, linkId = linkId, factorId = factorId, isInverse = isInverse, extend = extend, isRecover = isRecover,
        };
        value.vals.Clear();
        value.vals.AddRange(vals);
        entryOf(id).valList.Add(value);
    }

    /// <summary>Starts the rule.</summary>
    public void calc()
    {
        if (mLinkGroupId != 0 && creator is Character linked && linked.getLevelInstance() is { } level)
        {
            var group = level.getCharacterGroup(mLinkGroupId) ?? level.createGroup(mLinkGroupId);
            group.add(linked.getId());
            linked.setLinkGroup(group);
        }

        mTimerEvent = Engine.timer.addTimerEvent(mTimeType, mTime.X, mTime.Y, tick);
    }

    public void pause(bool paused) => mTimerEvent?.setPause(paused);

    public virtual void stop()
    {
        Engine.timer.removeTimerEvent(mTimerEvent);
        mTimerEvent = null;
        if (mLinkGroupId == 0) return;

        creator?.getLevelInstance()?.destroyGroup(mLinkGroupId);
        (creator as Character)?.setLinkGroup(null);
    }

    /// <summary>A rule of that damage that shares this one's conditions and values.</summary>
    public virtual DamageRule? clone(Damage damage)
    {
        if (damage.createRule(type) is not { } copy) return null;

        (copy.mConditions, copy.mTimeType, copy.mTime, copy.mCount) = (mConditions, mTimeType, mTime, mCount);
        (copy.mRelation, copy.mGroup, copy.mLinkGroupId) = (mRelation, mGroup, mLinkGroupId);
        foreach (var (id, entry) in mPropertyList) copy.entryOf(id).valList.AddRange(entry.valList);
        return copy;
    }

    public override void free()
    {
        stop();
        PoolUtil.giveBackAll(mPropertyCalcDatas);
        if (mIsSource) PoolUtil.giveBackAll(getConditionList());
        mConditions?.ForEach(condition => condition.reset());
        foreach (var entry in mPropertyList.Values) PoolUtil.giveBack(entry);
        mPropertyList.Clear();

        (mParent, mConditions, mLinkRule, mTimeType, mTime, mRelation) = (null, null, null, TimerEventType.TEVE_NONE, Vector2.Zero, CharacterRelation.CR_Null);
        (mLinkGroupId, mCount, mFactor, mGroup, mPart, mIsSource, mIsFromParent) = (0, 0, 1, 0, 0, false, false);
        base.free();
    }

    protected Actor? creator => mParent?.getCreator();

    protected abstract void calcImpl(Actor? c);

    PropertyInfo entryOf(int id)
    {
        if (getProperty(id) is { } known) return known;

        var entry = mPropertyList[id] = PoolUtil.take<PropertyInfo>();
        entry.id = id;
        return entry;
    }

    void tick(float timeElapsed, object? data, bool isPass)
    {
        if (creator == null || creator.isDestroy() || creator.getLevelInstance()?.getState() == LevelState.LS_End) return;

        if (mRelation == CharacterRelation.CR_Null)
            _checkConditions(null);
        else
            foreach (var target in mParent!.processArea(mRelation, mGroup).ToArray()) _checkConditions(target);
    }

    void _checkConditions(Actor? c)
    {
        if (ConditionManager.getSingletonPtr().isPass(getConditionList(), c, creator, this)) calcImpl(c);
    }
}
