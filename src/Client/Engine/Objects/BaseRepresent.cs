/*
 * Ties a scene object to what the platform shows for it: World.attachRepresent sets the parent,
 * and SceneObject then forwards load, update and unload to the representation.
 */
namespace GameEngine;

public enum CreateState { CS_Unload, CS_Loading, CS_Prepared, CS_Loaded }

/// <summary>The visible representation of a scene object. Created by the platform.</summary>
public abstract class BaseRepresent : AllocatedObject
{
    protected BaseObject? mParent;
    protected string mName = "";
    /// <summary>
    /// Starts as CS_Unload, the enum's first value. This class never changes it, so a subclass must
    /// set it while loading and unloading.
    /// </summary>
    protected CreateState mState;
    protected object? mData;

    public abstract void load(bool sync, float fade);
    public abstract void unload(float fade);
    public virtual void needUpdate(bool forceParentUpdate) { }
    public virtual void update(float timeElapsed) { }

    public CreateState getState() => mState;
    public BaseObject? getParent() => mParent;
    public virtual void setParent(BaseObject? parent) => mParent = parent;
    public virtual void setName(string name) => mName = name;

    public override void destroy()
    {
        mData = null;
        base.destroy();
    }
}
