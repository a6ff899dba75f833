namespace GameEngine;

/// <summary>A rule's effect on one property, and how much it last changed it.</summary>
public sealed class PropertyInfo : AllocatedObject
{
    public int id;
    public readonly List<float> total = [];

    /// <summary>Shared with copies of the rule, so these values are never returned to the pool here.</summary>
    public readonly List<PropertyValue> valList = [];

    public override void free()
    {
        total.Clear();
        valList.Clear();
        base.free();
    }
}

/// <summary>A calculated change to a property, with its new and previous values.</summary>
public sealed class PropertyCalcData : AllocatedObject
{
    public PropertyInfo info = null!;
    public readonly List<float> val = [], last = [];
    public byte type;

    public override void free()
    {
        info = null!;
        val.Clear();
        last.Clear();
        type = 0;
        base.free();
    }
}
