namespace GameEngine;

public sealed class ItemCostInfo
{
    public uint dataId;
    public int count;
}

public sealed class ItemSlotInfo
{
    public uint dataId;
    public int level;
}

/// <summary>One kind of item.</summary>
public class DataItem(uint id) : Data(id)
{
    public override object? create(uint dataId) => new ItemAttribute(this);
}
