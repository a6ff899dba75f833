namespace Skeln.Map;

/// <summary>These values are stored in map files.</summary>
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

    /// <summary>Returns a copy that doesn't share any array with the original.</summary>
    internal abstract PropertyBase DeepClone();

    /// <summary>The value in a form that can be written as JSON.</summary>
    internal abstract object? Plain { get; }

    /// <summary>Reads or writes the type, name and value in a map file.</summary>
    internal static void Describe(MapStream s, ref PropertyBase? property)
    {
        var type = property?.type ?? default;
        string name = property?.name ?? "";
        s.Value(ref type);
        s.Text(ref name);

        var existing = property;
        property = type switch
        {
            PropertyType.kPropertyFloat => WithValue<float>(0, s.Value),
            PropertyType.kPropertyInt => WithValue<int>(0, s.Value),
            PropertyType.kPropertyBool => WithValue<bool>(false, s.Flag),
            PropertyType.kPropertyString => WithValue<string>("", s.Text),
            PropertyType.kPropertyVector2 => WithValue<Vector2>(default, s.Value),
            PropertyType.kPropertyVector3 => WithValue<Vector3>(default, s.Value),
            PropertyType.kPropertyVector4 => WithValue<Vector4>(default, s.Value),
            PropertyType.kPropertyColor => WithValue<Color>(default, s.Value),
            PropertyType.kPropertyIntArray => WithValue<int[]>([], s.Values),

            // For an unknown type, the file contains no value, so the properties after it can still be read.
            _ => null,
        };

        PropertyBase WithValue<T>(T empty, MapStream.Field<T> field)
        {
            var valued = (PropertyData<T>?)existing ?? new(name, type, empty);
            var value = valued.value;
            field(ref value);
            valued.value = value;
            return valued;
        }
    }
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

    /// <summary>If the value is an array, the copy shares it with the original.</summary>
    public override PropertyBase Clone() => new PropertyData<T>(name, type, value);

    internal override PropertyBase DeepClone() =>
        value is int[] numbers ? new PropertyData<int[]>(name, type, [.. numbers]) : Clone();
}

/// <summary>A list of named values, as stored in map files. If two have the same name, the first one is found.</summary>
public sealed class PropertyDatas
{
    readonly List<PropertyBase> all = [];

    public PropertyDatas(PropertyBase[]? properties = null)
    {
        foreach (var property in properties ?? []) AddProperty(property);
    }

    public IReadOnlyList<PropertyBase> properties => all;

    IEnumerable<(PropertyType, string)> TypesAndNames => all.Select(property => (property.type, property.name));

    public void AddProperty(PropertyBase prop)
    {
        if (!all.Contains(prop)) all.Add(prop);
    }

    public void RemoveProperty(PropertyBase property) => all.Remove(property);

    public void RemoveProperty(string name)
    {
        if (FindProperty(name) is { } found) all.Remove(found);
    }

    public PropertyBase? FindProperty(string name) => all.Find(property => property.name == name);
    public int GetPropertyCount() => all.Count;
    public PropertyBase? GetProperty(int index) => index >= 0 && index < all.Count ? all[index] : null;

    /// <summary>Copies the properties, including their arrays.</summary>
    public PropertyDatas Clone() => new([.. all.Select(property => property.DeepClone())]);

    /// <summary>Whether both have the same types and names in the same order, regardless of the values.</summary>
    public bool EqualTypeWith(PropertyDatas p) => TypesAndNames.SequenceEqual(p.TypesAndNames);

    // If the name is missing or the value has another type, these return white for colours, otherwise zero, false or "".
    public int GetInt(string name) => Get(name, 0);
    public float GetFloat(string name) => Get(name, 0f);
    public string GetString(string name) => Get(name, "");
    public bool GetBool(string name) => Get(name, false);
    public Vector2 GetVector2(string name) => Get<Vector2>(name, default);
    public Vector3 GetVector3(string name) => Get<Vector3>(name, default);
    public Vector4 GetVector4(string name) => Get<Vector4>(name, default);
    public Color GetColor(string name) => Get(name, Color.White);

    // These throw if the property has another type.
    public void SetInt(string name, int value) => Set(name, PropertyType.kPropertyInt, value);
    public void SetFloat(string name, float value) => Set(name, PropertyType.kPropertyFloat, value);
    public void SetString(string name, string value) => Set(name, PropertyType.kPropertyString, value);
    public void SetVector2(string name, Vector2 value) => Set(name, PropertyType.kPropertyVector2, value);
    public void SetVector3(string name, Vector3 value) => Set(name, PropertyType.kPropertyVector3, value);
    public void SetVector4(string name, Vector4 value) => Set(name, PropertyType.kPropertyVector4, value);
    public void SetColor(string name, Color value) => Set(name, PropertyType.kPropertyColor, value);

    /// <summary>Unlike the other setters, this one does nothing if the property is missing or has another type.</summary>
    public void SetBool(string name, bool val)
    {
        if (FindProperty(name) is PropertyData<bool> property) property.value = val;
    }

    /// <summary>Passes numbers, colours and vectors with four components to a shader, each under its name.</summary>
    public void ApplyTo(ShaderValues values)
    {
        foreach (var property in all)
        {
            if (property is PropertyData<float> number) values.Set(property.name, number.value);
            if (property is PropertyData<int> integer) values.Set(property.name, integer.value);
            if (property is PropertyData<Vector4> vector) values.Set(property.name, vector.value);
            if (property is PropertyData<Color> color) values.Set(property.name, color.value);
        }
    }

    /// <summary>Reads or writes all properties in a map file.</summary>
    internal void Describe(MapStream s)
    {
        PropertyBase?[] properties = [.. all];
        s.Items(ref properties, 2 * sizeof(int), (ref PropertyBase? property) => PropertyBase.Describe(s, ref property));
        if (!s.IsReading) return;

        all.Clear();
        all.AddRange(properties.OfType<PropertyBase>());
    }

    public string ConvertToJsonString()
    {
        Dictionary<string, object?> members = [];
        foreach (var property in all) members[property.name] = property.Plain;
        return MiniJSON.Serialize(members);
    }

    T Get<T>(string name, T other) => FindProperty(name) is PropertyData<T> property ? property.value : other;

    void Set<T>(string name, PropertyType type, T value)
    {
        var property = FindProperty(name);
        if (property == null)
            AddProperty(new PropertyData<T>(name, type, value));
        else if (property is PropertyData<T> same)
            same.value = value;
        else
            throw new InvalidOperationException($"The property \"{name}\" is a {property.type}.");
    }
}
