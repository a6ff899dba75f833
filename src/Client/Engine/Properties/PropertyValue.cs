namespace GameEngine;

public enum ValueType
{
    /// <summary>A fixed number.</summary>
    VT_Num,

    /// <summary>A multiple of the linked value.</summary>
    VT_Ratio,

    /// <summary>An amount for each full step of the linked value.</summary>
    VT_Range,

    /// <summary>Equals the tested value only if that is a multiple of the number and not 0.</summary>
    VT_Times,
}

public enum DamageRuleType { DR_None, DR_Character, DR_Skill, DR_Buff, DR_Item, DR_Npc }

/// <summary>Identifies a property that provides an input, and the object that has it. An id of 0 means none.</summary>
public sealed class PropertyId
{
    public int id;

    /// <summary>Position of an item in the bag.</summary>
    public int dataId;
    public DamageRuleType type;
    public bool isFromCreator;

    public void clear()
    {
        id = 0;
        dataId = 0;
        type = DamageRuleType.DR_Character;
        isFromCreator = false;
    }
}

/// <summary>Calculates a value from fixed numbers and other properties.</summary>
public sealed class PropertyValue : AllocatedObject
{
    public ValueType type;

    /// <summary>The number (for a range, the step and the amount), optionally followed by a lower and an upper bound.</summary>
    public readonly List<float> vals = [0];
    public string? str;
    public string? extend;
    public PropertyId? linkId = new(), factorId = new();

    /// <summary>Whether the value is divided by the factor instead of multiplied.</summary>
    public bool isInverse;
    public bool isRecover;

    public float getValue(float linkVal, float factor = 1, float other = 0)
    {
        // The type uses the first one or two numbers. Two more are the bounds.
        (float value, int consumed) = type switch
        {
            ValueType.VT_Num => (vals[0], 1),
            ValueType.VT_Ratio => (vals[0] * linkVal, 1),
            ValueType.VT_Range => (vals[1] * (int)(linkVal / vals[0]), 2),
            ValueType.VT_Times => (other != 0 && other % vals[0] == 0 ? other : other - 1, 1),
            _ => (0, 0),
        };

        if (!isInverse)
            value *= factor;
        else if (factor != 0)
            value *= 1 / factor;

        if (vals.Count < consumed + 2) return value;

        float lower = vals[consumed];
        float upper = vals[consumed + 1];
        return Math.Min(Math.Max(value, lower), upper);
    }

    public override void free()
    {
        type = ValueType.VT_Num;
        vals.Clear();
        str = null;
        extend = null;
        linkId?.clear();
        factorId?.clear();
        isInverse = false;
        isRecover = false;
        base.free();
    }
}
