namespace GameEngine;

/// <summary>Notified when a character enters an area, stays in it or leaves it.</summary>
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
/// Notifies a character and the linked NPCs when the character enters the area, stays in it or leaves it. The area doesn't check any
/// positions: the caller has to detect this. The game doesn't create any areas.
/// </summary>
public class TriggerArea(ulong id, string type = "") : Trigger(id, type)
{
    protected Vector3 mPosition;
    Character? character;
    string resourceName = "", resourceType = "";

    public void enter(Character? character) => tell(character, listener => listener.enterTrigger(this));
    public void exit(Character? character) => tell(character, listener => listener.exitTrigger(this));
    public void stay(Character? character) => tell(character, listener => listener.stayTrigger(this));

    /// <summary>The character of the last notification.</summary>
    public Character? getCharacter() => character;
    public Vector3 getPosition() => mPosition;
    public string getResourceName() => resourceName;
    public string getResourceType() => resourceType;

    public void setResource(string type, string name)
    {
        resourceType = type;
        resourceName = name;
    }

    /// <summary>Creates the scene object that marks the area, and destroys the previous one. Without a resource, there is none.</summary>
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
