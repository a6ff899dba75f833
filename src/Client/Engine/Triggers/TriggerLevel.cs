/*
 * Links a trigger to a level instance and to the id of a property. Of the fields declared here,
 * the info carries only the property id, so the level id and the instance have to be set
 * separately after loading. The instance also has to reach the level conditions, which is why it
 * is set through a method that passes it on.
 */
namespace GameEngine;

public sealed class TriggerLevelInfo : TriggerInfo
{
    public int propertyId;
}

/// <summary>Touched by its level whenever the level's state changes, or the property with the trigger's id.</summary>
public sealed class TriggerLevel(ulong id) : Trigger(id, TriggerLevelFactory.FACTORY_TYPE_NAME)
{
    LevelInstance? levelInstance;
    uint levelId;
    int propertyId;

    public LevelInstance? getLevelInstance() => levelInstance;

    public void setLevelInstance(LevelInstance? level)
    {
        levelInstance = level;
        // Conditions of other kinds are skipped. Null is passed on too, so it takes the level away
        // from these conditions as well.
        foreach (var condition in mConditions.OfType<ConditionPropertyLevel>()) condition.setLevel(level);
    }

    public int getPropertyId() => propertyId;
    public void setPropertyId(int propertyId) => this.propertyId = propertyId;
    public uint getLevelId() => levelId;
    public void setLevelId(uint levelId) => this.levelId = levelId;

    public override void fromInfo(TriggerInfo info)
    {
        base.fromInfo(info);
        // The cast throws for another type of info, so callers have to pass a TriggerLevelInfo.
        propertyId = ((TriggerLevelInfo)info).propertyId;
    }

    public override void toInfo(TriggerInfo info)
    {
        base.toInfo(info);
        ((TriggerLevelInfo)info).propertyId = propertyId;
    }

    public override void clear()
    {
        base.clear();
        levelInstance = null;
    }
}

public sealed class TriggerLevelFactory() : Factory(FACTORY_TYPE_NAME, id => new TriggerLevel(id))
{
    public const string FACTORY_TYPE_NAME = "Level";
}
