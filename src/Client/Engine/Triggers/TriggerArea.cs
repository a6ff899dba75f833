namespace GameEngine;

/// <summary>Hears of the areas that a character is in.</summary>
public abstract class TriggerListener : AllocatedObject
{
    public abstract void enterTrigger(TriggerArea area);
    public abstract void exitTrigger(TriggerArea area);
    public abstract void stayTrigger(TriggerArea area);
}

public class TriggerAreaInfo : TriggerInfo
{
    public Vector3 position;
    public string resource = "", resType = "";
}

/// <summary>
/// Tells a character and the linked NPCs that it enters, stays or leaves. Whoever detects that calls it: the area tests no position.
/// </summary>
public class TriggerArea(ulong id, string type = "") : Trigger(id, type)
{
    protected Vector3 mPosition;
    Character? character;
    string resourceName = "", resourceType = "";

    public void enter(Character? character) => tell(character, listener => listener.enterTrigger(this));
    public void exit(Character? character) => tell(character, listener => listener.exitTrigger(this));
    public void stay(Character? character) => tell(character, listener => listener.stayTrigger(this));

    /// <summary>The character that was last reported.</summary>
    public Character? getCharacter() => character;
    public Vector3 getPosition() => mPosition;
    public string getResourceName() => resourceName;
    public string getResourceType() => resourceType;

    public void setResource(string type, string name)
    {
        resourceType = type;
        resourceName = name;
    }

    /// <summary>Makes the scene object that marks the area, in place of an earlier one; none without a resource.</summary>
    public void buildObject()
    {
        destroyObject();
        if (resourceName == "") return;

        mObject = Engine.world.createSceneObject(resourceType, resourceName, null);
        placeObject();
    }

    public override void fromInfo(TriggerInfo info)
    {
        base.fromInfo(info);
        var own = (TriggerAreaInfo)info;
        setResource(own.resType, own.resource);
    }

    public override void toInfo(TriggerInfo info)
    {
        base.toInfo(info);
        var own = (TriggerAreaInfo)info;
        own.position = mPosition;
        own.resource = resourceName;
        own.resType = resourceType;
    }

    public override void destroy()
    {
        destroyObject();
        Engine.platform.finalTrigger(this);
        character = null;
        base.destroy();
    }

    protected virtual void placeObject() => mObject?.setPosition(mPosition);

    void tell(Character? character, System.Action<TriggerListener> call)
    {
        this.character = character;
        if (character?.getTriggerListener() is { } own) call(own);
        foreach (ulong dogId in getOthers().Keys.ToArray())
            if (Engine.world.getNpcByDogId((uint)dogId)?.getTriggerListener() is { } linked) call(linked);
    }

    void destroyObject()
    {
        if (mObject != null) Engine.world.destroySceneObject(mObject.getId());
        mObject = null;
    }
}
