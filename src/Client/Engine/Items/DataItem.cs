namespace GameEngine;

/// <summary>One kind of item.</summary>
public class DataItem(uint id) : Data(id)
{
    public override object? create(uint dataId) => new ItemAttribute(this);
}
