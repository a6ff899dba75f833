namespace GameEngine;

public sealed class TriggerLevelInfo : TriggerInfo
{
    public int propertyId;
}

/// <summary>Touched by its level at every change of the state, and of the one property that it names.</summary>
public sealed class TriggerLevel(ulong id) : Trigger(id, TriggerLevelFactory.FACTORY_TYPE_NAME)
{
    LevelInstance? mLevelInstance;
    uint mLevelId;
    int mPropertyId;

    public LevelInstance? getLevelInstance() => mLevelInstance;

    public void setLevelInstance(LevelInstance? level)
    {
        mLevelInstance = level;
        foreach (var condition in mConditions.OfType<ConditionPropertyLevel>()) condition.setLevel(level);
    }

    public int getPropertyId() => mPropertyId;
    public void setPropertyId(int propertyId) => mPropertyId = propertyId;
    public uint getLevelId() => mLevelId;
    public void setLevelId(uint levelId) => mLevelId = levelId;

    public override void fromInfo(TriggerInfo info)
    {
        base.fromInfo(info);
        mPropertyId = ((TriggerLevelInfo)info).propertyId;
    }

    public override void toInfo(TriggerInfo info)
    {
        base.toInfo(info);
        ((TriggerLevelInfo)info).propertyId = mPropertyId;
    }

    public override void clear()
    {
        base.clear();
        mLevelInstance = null;
    }
}

public sealed class TriggerLevelFactory() : Factory(FACTORY_TYPE_NAME, id => new TriggerLevel(id))
{
    public const string FACTORY_TYPE_NAME = "Level";
}
