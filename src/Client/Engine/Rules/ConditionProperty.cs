using static GameEngine.CharacterRelation;

namespace GameEngine;

/// <summary>
/// Compares the first number of an object's property with a value. Without an object, the number is 0. If the object doesn't have the
/// property, the condition fails.
/// </summary>
public class ConditionProperty(ConditionType type) : Condition(type)
{
    readonly PropertyValue propertyValue = new();
    protected BaseObject? mObject;
    CharacterRelation relation = CR_Myself;
    int propertyId = -1;
    uint dataId;

    // The value to compare with, if it doesn't depend on other properties. Cached, since all red dots are tested at once.
    float? fixedValue;

    public CharacterRelation getCharacterRelation() => relation;
    public void setCharacterRelation(CharacterRelation relation) => this.relation = relation;
    public uint getDataId() => dataId;
    public void setDataId(uint id) => dataId = id;
    public int getPropertyID() => propertyId;

    public void setPropertyID(int id, IEnumerable<float> vals, ValueType type, PropertyId? linkId, PropertyId? factorId, bool isRecover)
    {
        propertyId = id;
        var value = propertyValue;
        value.type = type;
        value.linkId = linkId;
        value.factorId = factorId;
        value.isRecover = isRecover;
        value.vals.Clear();
        value.vals.AddRange(vals);

        bool isFixed = type == ValueType.VT_Num && !isGiven(linkId) && !isGiven(factorId);
        fixedValue = isFixed ? value.getValue(0) : null;
    }

    public override void setCharacter(Actor? c) => mObject = c;

    /// <summary>Called before each test. If it returns false, the condition fails.</summary>
    public virtual bool syncObject() => true;

    public override bool isPass(object? parent, BaseObject? creator)
    {
        float own = 0;
        if (!syncObject()) return false;
        if (mObject != null && !readFirst(mObject, propertyId, ref own)) return false;
        if (fixedValue != null) return compare(own, fixedValue.Value);

        float link = own;
        float factor = 1;
        return readFirst(propertyValue.linkId, creator, ref link)
            && readFirst(propertyValue.factorId, creator, ref factor)
            && compare(own, propertyValue.getValue(link, factor, own));
    }

    /// <summary>Reads the property with that id. If no id is given, returns true and leaves the list unchanged.</summary>
    public static bool getPropertyValue(BaseObject? obj, PropertyId? id, List<float> vals, BaseObject? creator) =>
        !isGiven(id) || _getObject(obj, id!, creator)?.getProperty(id!.id, vals, out _) == true;

    public static BaseObject? _getObject(BaseObject? obj, PropertyId id, BaseObject? creator)
    {
        var source = id.isFromCreator ? creator : obj;
        return id.type switch
        {
            DamageRuleType.DR_Character => source,
            DamageRuleType.DR_Item => (source as Character)?.getInventory().getItem((uint)ItemBoxType.IB_Bag, id.dataId),
            _ => null,
        };
    }

    public override void reset() => mObject = null;

    public override void free()
    {
        relation = CR_Null;
        propertyId = 0;
        dataId = 0;
        fixedValue = null;
        mObject = null;
        propertyValue.free();
        base.free();
    }

    static bool isGiven(PropertyId? id) => id is { id: not 0 };

    /// <summary>
    /// Reads the first number of the property with that id. If no id is given, returns true and leaves the number unchanged.
    /// </summary>
    bool readFirst(PropertyId? id, BaseObject? creator, ref float number)
    {
        if (!isGiven(id)) return true;
        return _getObject(mObject, id!, creator) is { } source && readFirst(source, id!.id, ref number);
    }

    static bool readFirst(BaseObject source, int propertyId, ref float number) =>
        source.getAttributeBase()?.getPropertyGroup().getProperty(propertyId) is { } property && property.readFirstNumber(ref number);
}

public sealed class ConditionPropertyCharacter() : ConditionProperty(ConditionType.CT_Character)
{
    /// <summary>
    /// Sets the character or, for the relation "enemy", its first target. Keeps the previous one if there is none, and for the relations
    /// "attack", "kill", "lock" and "parent".
    /// </summary>
    public override void setCharacter(Actor? c)
    {
        if (c == null) return;

        mObject = getCharacterRelation() switch
        {
            CR_Attack or CR_Kill or CR_Lock or CR_Parent => mObject,
            CR_Enemy => c.getTarget()?.getFirstCharacter() ?? mObject,
            _ => c,
        };
        if (mObject == null) LogManager.write("Character is null in condition!!!");
    }
}

public sealed class ConditionPropertyLevel() : ConditionProperty(ConditionType.CT_Level)
{
    LevelInstance? level;

    public LevelInstance? getLevel() => level;
    public void setLevel(LevelInstance? level) => this.level = level;
}
