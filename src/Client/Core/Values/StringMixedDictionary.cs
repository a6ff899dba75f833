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
        foreach (var list in Lists) list.TakeFrom(this);
    }

    /// <exception cref="ArgumentException">A name is stored twice.</exception>
    public void OnAfterDeserialize()
    {
        Clear();
        foreach (var list in Lists) list.AddTo(this);
    }
}

interface IMixedList
{
    void TakeFrom(StringMixedDictionary values);
    void AddTo(StringMixedDictionary values);
}

/// <summary>The entries of one type.</summary>
public abstract class MixedList<T> : TLists<string, T>, IMixedList
{
    void IMixedList.TakeFrom(StringMixedDictionary values)
    {
        Clear();
        foreach (var (name, mixed) in values)
            if (mixed.TryGetValue(out T? value))
                Add(name, value!);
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
