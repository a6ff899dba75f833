namespace GameEngine;

/// <summary>A row of the engine's own tables. It can create the attributes of a new object and apply further data to the object.</summary>
public class Data(uint id = 0) : AllocatedObject
{
    uint id = id;
    object? held;

    public static uint calculateID(uint id, int lv) => id * 1000 + (uint)lv;
    public static uint calculateID(uint id, int lv, byte q, byte star) => id * 100000 + (uint)lv * 10000 + q * 1000u + star;

    public uint getId() => id;
    public void setId(uint id) => this.id = id;

    /// <summary>The source of this row, such as a config row.</summary>
    public object? getData() => held;
    public T? getData<T>() where T : class => (T?)held;
    public void setData(object? obj) => held = obj;

    public virtual object? create(uint dataId) => null;
    public virtual void apply(object obj) { }

    public override void free()
    {
        base.free();
        id = 0;
    }
}

public abstract class DataLoader : AllocatedObject
{
    /// <summary>The extension without its dot.</summary>
    public abstract string getFileExt();
    public abstract void save(IReadOnlyDictionary<uint, Data> list);
}
