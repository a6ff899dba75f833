/*
 * Keeps one property per numeric id in a dictionary, and destroys a property when it is removed or
 * the group is freed.
 */
namespace GameEngine;

/// <summary>Owns the properties of an attribute set, by id.</summary>
public sealed class PropertyGroup(Attribute? attr) : AllocatedObject
{
    readonly Dictionary<int, PropertyBase> list = [];

    public Attribute? getAttribute() => attr;
    /// <summary>
    /// The live dictionary, not a copy: removing an entry directly would skip the property's
    /// destroy.
    /// </summary>
    public Dictionary<int, PropertyBase> getPropertyList() => list;
    public PropertyBase? getProperty(int id) => list.TryGetValue(id, out var property) ? property : null;

    /// <summary>If the id is already used, logs an error and returns null.</summary>
    public Property<T>? addProperty<T>(
        int id, string name, T deault, PropertyBase.OnChangeFunc? changeF = null, Property<T>.OnSetFunc? setF = null,
        Property<T>.OnGetFunc? getF = null, bool isRecover = true, bool isNet = true, bool isDB = false) where T : notnull
    {
        var property = new Property<T>(this, id, name, deault, changeF, setF, getF, isRecover, isNet, isDB);
        // On a duplicate id the existing property stays. The message shows the rejected one, such
        // as "hp[5]" for name "hp" and id 5.
        if (list.TryAdd(id, property)) return property;

        Exception.GE_EXCEPT(
            ExceptionCodes.ERR_DUPLICATE_ITEM, $"Property with the name {property} already exists.", "PropertyGroup::addProperty");
        return null;
    }

    public void removeProperty(int id)
    {
        // An unknown id is ignored.
        if (list.Remove(id, out var property)) property.destroy();
    }

    public void removeAllProperty()
    {
        foreach (var property in list.Values) property.destroy();
        list.Clear();
    }

    public override void free()
    {
        // Runs before the base call, so the group gives up its properties while still in use.
        removeAllProperty();
        base.free();
    }
}
