namespace Skeln.Map;

/// <summary>An object that can be found by its id on the current map. Objects with the id 0 can't be found.</summary>
public abstract class BaseObject
{
    protected BaseObject(int id, ObjectFlag flag)
    {
        this.id = id;
        this.flag = flag;
        if (id != 0) Map.currentMap?.AddObject(this);
    }

    /// <summary>Only changes for objects from a pool.</summary>
    public int id { get; protected set; }

    public ObjectFlag flag { get; private set; }

    public abstract void OnDestroy();

    public void AddObjectFlag(ObjectFlag bits) => flag |= bits;
    public void RemoveObjectFlag(ObjectFlag bits) => flag &= ~bits;
    public void SetObjectFlag(ObjectFlag bits) => flag = bits;

    /// <summary>Whether any of the bits is set.</summary>
    public bool HasObjectFlag(ObjectFlag bits) => (flag & bits) != 0;
}

[Flags]
public enum ObjectFlag
{
    /// <summary>Set as soon as the object's destruction is requested. From then on, it can't be found any more.</summary>
    kObjectDestroyed = 1,

    kAddToObjectList = 2,

    /// <summary>The object is shown as a flat picture of its model.</summary>
    kUseRenderTextureModel = 4,
}
