namespace GameEngine;

/// <summary>What a rule does to one property, and how much it has changed it.</summary>
public sealed class PropertyInfo : AllocatedObject
{
    public int id;
    public readonly List<float> total = [];

    /// <summary>Copies of a rule share these values, so they are never given back from here.</summary>
    public readonly List<PropertyValue> valList = [];

    public override void free()
    {
        total.Clear();
        valList.Clear();
        base.free();
    }
}

/// <summary>One worked-out change of a property: the new numbers and those before.</summary>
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
