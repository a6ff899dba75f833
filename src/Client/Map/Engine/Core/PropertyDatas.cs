namespace Skeln.Map;

/// <summary>The numbers are those of the files.</summary>
public enum PropertyType
{
    kPropertyFloat, kPropertyInt, kPropertyBool, kPropertyString, kPropertyVector2, kPropertyVector3, kPropertyVector4, kPropertyColor,
    kPropertyIntArray,
}

/// <summary>A named value.</summary>
public abstract class PropertyBase(string name)
{
    public string name { get; set; } = name;

    public abstract PropertyType type { get; }
    public abstract PropertyBase Clone();

    /// <summary>As JSON knows it.</summary>
    internal abstract object? Plain { get; }
}

public sealed class PropertyData<T>(string name, PropertyType type, T value) : PropertyBase(name)
{
    public T value { get; set; } = value;

    public override PropertyType type { get; } = type;

    internal override object? Plain => value switch
    {
        Vector2 v => new Dictionary<string, object?> { ["x"] = v.X, ["y"] = v.Y },
        Vector3 v => new Dictionary<string, object?> { ["x"] = v.X, ["y"] = v.Y, ["z"] = v.Z },
        Vector4 v => new Dictionary<string, object?> { ["x"] = v.X, ["y"] = v.Y, ["z"] = v.Z, ["w"] = v.W },
        Color c => new Dictionary<string, object?> { ["r"] = c.R, ["g"] = c.G, ["b"] = c.B, ["a"] = c.A },
        _ => value,
    };

    /// <summary>An array stays shared.</summary>
    public override PropertyBase Clone() => new PropertyData<T>(name, type, value);
}

/// <summary>What the map's editor has noted on a thing. Of two values of one name the first counts.</summary>
public sealed class PropertyDatas
{
    readonly List<PropertyBase> mProperties = [];

    public PropertyDatas(PropertyBase[]? properties = null)
    {
        foreach (var property in properties ?? []) AddProperty(property);
    }

    public IReadOnlyList<PropertyBase> properties => mProperties;

    public void AddProperty(PropertyBase prop)
    {
        if (!mProperties.Contains(prop)) mProperties.Add(prop);
    }

    public void RemoveProperty(PropertyBase property) => mProperties.Remove(property);

    public void RemoveProperty(string name)
    {
        if (FindProperty(name) is { } found) mProperties.Remove(found);
    }

    public PropertyBase? FindProperty(string name) => mProperties.Find(property => property.name == name);
    public int GetPropertyCount() => mProperties.Count;
    public PropertyBase? GetProperty(int index) => index >= 0 && index < mProperties.Count ? mProperties[index] : null;

    /// <summary>Arrays are copied, too.</summary>
    public PropertyDatas Clone() => new([.. mProperties.Select(property => property is PropertyData<int[]> array
        ? new PropertyData<int[]>(array.name, array.type, [.. array.value])
        : property.Clone())]);

    /// <summary>The same kinds and names in the same order, whatever their values.</summary>
    public bool EqualTypeWith(PropertyDatas p) =>
        mProperties.Select(property => (property.type, property.name)).SequenceEqual(p.mProperties.Select(property => (property.type, property.name)));

    // A missing name, or a value of another kind, gives the default.
    public int GetInt(string name) => Get(name, 0);
    public float GetFloat(string name) => Get(name, 0f);
    public string GetString(string name) => Get(name, "");
    public bool GetBool(string name) => Get(name, false);
    public Vector2 GetVector2(string name) => Get<Vector2>(name, default);
    public Vector3 GetVector3(string name) => Get<Vector3>(name, default);
    public Vector4 GetVector4(string name) => Get<Vector4>(name, default);
    public Color GetColor(string name) => Get(name, Color.White);

    // A value of another kind throws, and stays.
    public void SetInt(string name, int value) => Set(name, PropertyType.kPropertyInt, value);
    public void SetFloat(string name, float value) => Set(name, PropertyType.kPropertyFloat, value);
    public void SetString(string name, string value) => Set(name, PropertyType.kPropertyString, value);
    public void SetVector2(string name, Vector2 value) => Set(name, PropertyType.kPropertyVector2, value);
    public void SetVector3(string name, Vector3 value) => Set(name, PropertyType.kPropertyVector3, value);
    public void SetVector4(string name, Vector4 value) => Set(name, PropertyType.kPropertyVector4, value);
    public void SetColor(string name, Color value) => Set(name, PropertyType.kPropertyColor, value);

    /// <summary>Only changes a value that is there.</summary>
    public void SetBool(string name, bool val)
    {
        if (FindProperty(name) is PropertyData<bool> property) property.value = val;
    }

    public string ConvertToJsonString()
    {
        Dictionary<string, object?> members = [];
        foreach (var property in mProperties) members[property.name] = property.Plain;
        return MiniJSON.Serialize(members);
    }

    T Get<T>(string name, T other) => FindProperty(name) is PropertyData<T> property ? property.value : other;

    void Set<T>(string name, PropertyType type, T value)
    {
        var property = FindProperty(name);
        if (property == null) AddProperty(new PropertyData<T>(name, type, value));
        else if (property is PropertyData<T> same) same.value = value;
        else throw new InvalidOperationException($"The property \"{name}\" is a {property.type}.");
    }
}
