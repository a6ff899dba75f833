namespace Skeln;

/// <summary>Mixed values that are stored with an asset, in one list for each type. Values of other types are not stored.</summary>
public sealed class StringMixedDictionary : Dictionary<string, MixedValue>
{
    public IntValues intValues = [];
    public FloatValues floatValues = [];
    public DoubleValues doubleValues = [];
    public StringValues stringValues = [];
    public BoolValues boolValues = [];
    public Vec2Values vec2Values = [];
    public Vec3Values vec3Values = [];
    public ColorValues colorValues = [];
    public ObjectValues objectValues = [];

    IMixedList[] Lists =>
        [intValues, floatValues, doubleValues, stringValues, boolValues, vec2Values, vec3Values, colorValues, objectValues];

    public void OnBeforeSerialize()
    {
        ClearValues();
        foreach (var entry in this) DispatchValue(entry);
    }

    /// <exception cref="ArgumentException">A name is stored twice.</exception>
    public void OnAfterDeserialize()
    {
        Clear();
        foreach (var list in Lists) list.AddTo(this);
    }

    /// <summary>Empties the lists; the dictionary keeps its entries.</summary>
    public void ClearValues()
    {
        foreach (var list in Lists) list.Clear();
    }

    /// <summary>Puts an entry into the list of its type.</summary>
    public void DispatchValue(KeyValuePair<string, MixedValue> pair)
    {
        foreach (var list in Lists) list.Take(pair.Key, pair.Value);
    }
}

interface IMixedList
{
    void Clear();

    /// <summary>Does nothing with a value of another type than this list's.</summary>
    void Take(string name, MixedValue mixed);

    void AddTo(StringMixedDictionary values);
}

/// <summary>The entries of one type.</summary>
public abstract class MixedList<T> : TLists<string, T>, IMixedList
{
    void IMixedList.Take(string name, MixedValue mixed)
    {
        if (mixed.TryGetValue(out T? value)) Add(name, value!);
    }

    void IMixedList.AddTo(StringMixedDictionary values)
    {
        foreach (var (name, value) in this) values.Add(name, MixedValue.New(value));
    }
}

public sealed class IntValues : MixedList<int>;
public sealed class FloatValues : MixedList<float>;
public sealed class DoubleValues : MixedList<double>;
public sealed class StringValues : MixedList<string>;
public sealed class BoolValues : MixedList<bool>;
public sealed class Vec2Values : MixedList<Vector2>;
public sealed class Vec3Values : MixedList<Vector3>;
public sealed class ColorValues : MixedList<Color>;
public sealed class ObjectValues : MixedList<EngineObject>;
