namespace Skeln.Map;

/// <summary>Something of the current map that others find by its id. 0 stands for none.</summary>
public abstract class BaseObject
{
    protected BaseObject(int id, ObjectFlag flag)
    {
        this.id = id;
        this.flag = flag;
        if (id != 0) Map.currentMap?.AddObject(this);
    }

    /// <summary>Another one only for objects out of a pool.</summary>
    public int id { get; protected set; }
    public ObjectFlag flag { get; private set; }

    public abstract void OnDestroy();

    public void AddObjectFlag(ObjectFlag bits) => flag |= bits;
    public void RemoveObjectFlag(ObjectFlag bits) => flag &= ~bits;
    public void SetObjectFlag(ObjectFlag bits) => flag = bits;

    /// <summary>Any of them.</summary>
    public bool HasObjectFlag(ObjectFlag bits) => (flag & bits) != 0;
}

[Flags]
public enum ObjectFlag
{
    /// <summary>It waits for its destruction, and nobody finds it any more.</summary>
    kObjectDestroyed = 1,

    kAddToObjectList = 2,

    /// <summary>A flat picture of it is shown in its place.</summary>
    kUseRenderTextureModel = 4,
}

/// <summary>What a tile's object is. It decides when it is shown, and what may hide it.</summary>
public enum TileObjectType : byte
{
    /// <summary>Makes room for whoever stands there.</summary>
    NoneScaleDecorationObject,

    /// <summary>As the one above; its size follows the camera's height.</summary>
    ScaleDecorationObject,

    StaticObject,

    /// <summary>Changes its level at once, in the frame of the change.</summary>
    BigObject,

    BigObjectAsync,
    IgnoredObject,
    AlwaysVisible,
}
