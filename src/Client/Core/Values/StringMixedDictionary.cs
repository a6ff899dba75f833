namespace Skeln;

/// <summary>Mixed values that are stored in an asset, with one list for each supported type. Values of other types aren't stored.</summary>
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

    /// <exception cref="ArgumentException">The lists contain the same name twice.</exception>
    public void OnAfterDeserialize()
    {
        Clear();
        foreach (var list in Lists) list.AddTo(this);
    }

    /// <summary>Clears the lists, but not the dictionary.</summary>
    public void ClearValues()
    {
        foreach (var list in Lists) list.Clear();
    }

    /// <summary>Adds an entry to the list for its type.</summary>
    public void DispatchValue(KeyValuePair<string, MixedValue> pair)
    {
        foreach (var list in Lists) list.Take(pair.Key, pair.Value);
    }
}

interface IMixedList
{
    void Clear();

    /// <summary>Adds the value, or ignores it if it has another type than this list.</summary>
    void Take(string name, MixedValue mixed);

    void AddTo(StringMixedDictionary values);
}

/// <summary>Entries of a single type.</summary>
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
