namespace GameEngine;

/// <summary>
/// One effect of a damage. Each time it runs, it changes properties of the targets that meet its conditions. It stores the last amounts, so
/// that these can be undone.
/// </summary>
public abstract partial class DamageRule(DamageRuleType type) : AllocatedObject
{
    protected readonly OrderedDictionary<int, PropertyInfo> mPropertyList = [];

    /// <summary>If true, changes are calculated from 0 instead of the targets' current values.</summary>
    protected bool mIsFromParent;

    Damage? parent;
    List<Condition>? conditions;
    DamageRule? linkRule;
    TimerEvent? timerEvent;
    TimerEventType timeType;
    Vector2 time;
    CharacterRelation relation;
    ulong linkGroupId;
    int count;
    int factor = 1;
    byte group;
    byte part;
    bool isSource;

    public DamageRuleType getType() => type;
    public Damage? getParent() => parent;
    public void setParent(Damage? parent) => this.parent = parent;
    public TimerEventType getTimeType() => timeType;
    public void setTimeType(TimerEventType timeType) => this.timeType = timeType;

    /// <summary>Delay and repeat interval, in seconds.</summary>
    public Vector2 getTime() => time;
    public void setTime(float time, float span) => this.time = new(time, span);
    public int getCount() => count;
    public void setCount(int count) => this.count = count;
    public int getFactor() => factor;
    public void setFactor(int factor) => this.factor = factor;
    public CharacterRelation getRelation() => relation;
    public void setRelation(CharacterRelation relation) => this.relation = relation;
    public byte getGroup() => group;
    public void setGroup(byte group) => this.group = group;
    public byte getPart() => part;
    public void setPart(byte part) => this.part = part;

    /// <summary>Id of the group in which the creator shares its losses while the rule runs; 0 for none.</summary>
    public ulong getLinkGroup() => linkGroupId;
    public void setLinkGroup(ulong id) => linkGroupId = id;

    /// <summary>Sets a rule whose changes this one repeats. The game's own formula takes precedence.</summary>
    public void setLinkRule(DamageRule? rule) => linkRule = rule;

    /// <summary>A source owns a list of conditions; its copies only share it.</summary>
    public void setSource(bool source)
    {
        isSource = source;
        if (source) conditions = [];
    }

    public List<Condition> getConditionList() => conditions ??= [];

    /// <summary>Creates a condition. The caller has to fill it and add it to the list.</summary>
    public Condition? addCondition(ConditionType conditionType)
    {
        var condition = ConditionManager.getSingletonPtr().createCondition(conditionType);
        if (condition == null)
            Exception.GE_EXCEPT(ExceptionCodes.ERR_INVALIDPARAMS, "This condition type is invalid.", "DamageRule::addCondition");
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
            type = valueType,
            str = str,
            linkId = linkId,
            factorId = factorId,
            isInverse = isInverse,
            extend = extend,
            isRecover = isRecover,
        };
        value.vals.Clear();
        value.vals.AddRange(vals);
        entryOf(id).valList.Add(value);
    }

    /// <summary>Starts the rule.</summary>
    public void calc()
    {
        joinLinkGroup();
        timerEvent = Engine.timer.addTimerEvent(timeType, time.X, time.Y, tick);
    }

    public void pause(bool paused) => timerEvent?.setPause(paused);

    public virtual void stop()
    {
        Engine.timer.removeTimerEvent(timerEvent);
        timerEvent = null;
        if (linkGroupId == 0) return;

        creator?.getLevelInstance()?.destroyGroup(linkGroupId);
        (creator as Character)?.setLinkGroup(null);
    }

    /// <summary>Adds a copy of this rule to that damage. The copy shares the conditions and values.</summary>
    public virtual DamageRule? clone(Damage damage)
    {
        if (damage.createRule(type) is not { } copy) return null;

        copy.conditions = conditions;
        copy.timeType = timeType;
        copy.time = time;
        copy.count = count;
        copy.relation = relation;
        copy.group = group;
        copy.linkGroupId = linkGroupId;
        foreach (var (id, entry) in mPropertyList) copy.entryOf(id).valList.AddRange(entry.valList);
        return copy;
    }

    public override void free()
    {
        stop();
        PoolUtil.returnAllToPool(propertyCalcDatas);
        if (isSource) PoolUtil.returnAllToPool(getConditionList());
        conditions?.ForEach(condition => condition.reset());
        foreach (var entry in mPropertyList.Values) PoolUtil.returnToPool(entry);
        mPropertyList.Clear();

        parent = null;
        conditions = null;
        linkRule = null;
        timeType = TimerEventType.TEVE_NONE;
        time = Vector2.Zero;
        relation = CharacterRelation.CR_Null;
        linkGroupId = 0;
        count = 0;
        factor = 1;
        group = 0;
        part = 0;
        isSource = false;
        mIsFromParent = false;
        base.free();
    }

    protected Actor? creator => parent?.getCreator();

    protected abstract void calcImpl(Actor? c);

    void joinLinkGroup()
    {
        if (linkGroupId == 0 || creator is not Character linked || linked.getLevelInstance() is not { } level) return;

        var group = level.getCharacterGroup(linkGroupId) ?? level.createGroup(linkGroupId);
        group.add(linked.getId());
        linked.setLinkGroup(group);
    }

    PropertyInfo entryOf(int id)
    {
        if (getProperty(id) is { } existing) return existing;

        var entry = PoolUtil.take<PropertyInfo>();
        entry.id = id;
        mPropertyList[id] = entry;
        return entry;
    }

    void tick(float timeElapsed, object? data, bool isPass)
    {
        if (creator == null || creator.isDestroy() || creator.getLevelInstance()?.getState() == LevelState.LS_End)
            return;

        if (relation == CharacterRelation.CR_Null)
        {
            _checkConditions(null);
            return;
        }

        foreach (var target in parent!.processArea(relation, group).ToArray()) _checkConditions(target);
    }

    void _checkConditions(Actor? c)
    {
        if (ConditionManager.getSingletonPtr().isPass(getConditionList(), c, creator, this)) calcImpl(c);
    }
}
