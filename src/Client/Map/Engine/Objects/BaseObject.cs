namespace Skeln.Map;

/// <summary>An object that the current map finds by its id. With the id 0 it can't be found.</summary>
public abstract class BaseObject
{
    protected BaseObject(int id, ObjectFlag flag)
    {
        this.id = id;
        this.flag = flag;
        if (id != 0) Map.currentMap?.AddObject(this);
    }

    /// <summary>Only objects from a pool change it.</summary>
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
    /// <summary>Waits for its destruction, and can't be found any more.</summary>
    kObjectDestroyed = 1,

    kAddToObjectList = 2,

    /// <summary>Is shown as a flat picture of its model.</summary>
    kUseRenderTextureModel = 4,
}
