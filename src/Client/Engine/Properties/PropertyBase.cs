using static GameEngine.ExceptionCodes;

namespace GameEngine;

public enum ObjectType
{
    OT_Null, OT_Byte, OT_Char, OT_Bool, OT_Short, OT_UShort, OT_Int, OT_UInt, OT_Long, OT_ULong, OT_String,
    OT_Float, OT_Double, OT_Vector2, OT_Vector3, OT_Vector4, OT_Color, OT_Quaternion, OT_Matrix3, OT_Matrix4,
}

public enum ContainerType { CT_Null, CT_Array, CT_List }

public readonly record struct TypeInfo(ContainerType container, ObjectType type);

/// <summary>
/// Untyped base class of an engine object's properties, which are identified by number. The operators compare the current values, which
/// must have the same type.
/// </summary>
public abstract class PropertyBase(PropertyGroup? parent, int id, string name, Type type, bool recovers, bool net, bool db)
    : AllocatedObject
{
    public delegate void OnChangeFunc(PropertyBase property);

    // In the order of ObjectType.
    static readonly Type?[] msTypes =
    [
        null, typeof(byte), typeof(char), typeof(bool), typeof(short), typeof(ushort), typeof(int), typeof(uint), typeof(long),
        typeof(ulong), typeof(string), typeof(float), typeof(double), typeof(Vector2), typeof(Vector3),
        typeof(Vector4), typeof(Color), typeof(Quaternion),
    ];

    static readonly Type[] msOrdered =
    [
        typeof(byte), typeof(short), typeof(ushort), typeof(int), typeof(uint), typeof(long), typeof(ulong), typeof(float),
    ];

    bool write = true;
    object? data;

    public PropertyGroup? getParent() => parent;
    public int getId() => id;
    public string getName() => name;
    public Type getType() => type;
    public bool isRecover() => recovers;
    public bool isNet() => net;
    public bool isDB() => db;
    public bool isNumeric() => type.IsValueType || type.IsArray;

    /// <summary>While this is false, <c>set</c> and <c>recover</c> have no effect.</summary>
    public void setWrite(bool val) => write = val;
    public bool isWrite() => write;

    /// <summary>Arbitrary data of the owner.</summary>
    public object? getData() => data;
    public void setData(object? data) => this.data = data;

    public abstract object getValue(bool isInit = false);

    /// <summary>Returns to the initial value, without a callback.</summary>
    public abstract void reset();

    /// <summary>If the property recovers, resets it to its initial value and calls the callback.</summary>
    public abstract void recover();

    /// <summary>Copies the initial, previous and current values of a property of the same type, without a callback.</summary>
    public abstract void copy(PropertyBase other);

    /// <summary>Whether values of the type consist of several numbers.</summary>
    public static bool isFloatArray(Type? t) => t?.IsArray == true || convertToType(t) >= ObjectType.OT_Vector2;

    public static ObjectType convertToType(Type? t) => (ObjectType)Math.Max(0, Array.IndexOf(msTypes, t));
    public static Type? convertToSystemType(ObjectType code) => msTypes.ElementAtOrDefault((int)code);

    public static TypeInfo convertToTypeInfo(PropertyBase pro)
    {
        if (pro.getValue() is not Array array) return new(ContainerType.CT_Null, convertToType(pro.getType()));
        if (array.Length > 0) return new(ContainerType.CT_Array, convertToType(array.GetValue(0)?.GetType()));

        Exception.GE_EXCEPT(ERR_INTERNAL_ERROR, "Array length is 0!", "PropertyBase::convertToTypeInfo");
        return new(ContainerType.CT_Array, ObjectType.OT_Null);
    }

    public static bool operator ==(PropertyBase? a, PropertyBase? b)
    {
        if (a is null || b is null || ReferenceEquals(a, b)) return ReferenceEquals(a, b);

        var element = a.getType().GetElementType() ?? a.getType();
        if (element == typeof(string) || msOrdered.Contains(element))
            return a.getValue() is not float.NaN && a.hasSameValue(b);

        a.reportUnsupported("==");
        return false;
    }

    public static bool operator !=(PropertyBase? a, PropertyBase? b) => !(a == b);
    public static bool operator <(PropertyBase? a, PropertyBase? b) => order(a, b, "<") < 0;
    public static bool operator >(PropertyBase? a, PropertyBase? b) => order(a, b, ">") > 0;

    // Collections must compare properties by reference, not by value.
    public override bool Equals(object? obj) => ReferenceEquals(this, obj);
    public override int GetHashCode() => id;

    public override string ToString() => $"{name}[{id}]";

    /// <summary>Appends the value as numbers. Returns false if the type can't be converted.</summary>
    internal abstract bool readNumbers(List<float> into, bool isInit);
    internal abstract bool readFirstNumber(ref float number);
    internal abstract bool writeNumbers(Attribute through, List<float> vals, bool isInit, object? data);
    private protected abstract bool hasSameValue(PropertyBase other);
    private protected abstract int compareTo(PropertyBase other);

    static int order(PropertyBase? a, PropertyBase? b, string sign)
    {
        if (a is null || b is null) return 0;
        if (msOrdered.Contains(a.getType())) return a.compareTo(b);

        a.reportUnsupported(sign);
        return 0;
    }

    void reportUnsupported(string sign) =>
        Exception.GE_EXCEPT(ERR_INTERNAL_ERROR, $"The type is not support:{type.Name}", $"PropertyBase:{sign}");
}
