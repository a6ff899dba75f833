namespace Skeln;

/// <summary>Mixed values by name. A value of another type than requested counts as missing.</summary>
public sealed class MixedValueMap : IEnumerable<KeyValuePair<string, MixedValue>>
{
    readonly Dictionary<string, MixedValue> data = [];

    /// <summary>Throws if the name already exists.</summary>
    public void SetValue(string name, MixedValue mixed) => data.Add(name, mixed);

    /// <summary>Replaces an existing value.</summary>
    public void SetValue<T>(string name, T value) => data[name] = MixedValue.New(value);

    public bool TryGetValue<T>(string name, out T? value)
    {
        value = default;
        return data.TryGetValue(name, out var mixed) && mixed.TryGetValue(out value);
    }

    public T? GetValue<T>(string name, T? defaultValue = default) => TryGetValue(name, out T? value) ? value : defaultValue;
    public bool HasValue<T>(string name) => TryGetValue<T>(name, out _);

    public IEnumerator<KeyValuePair<string, MixedValue>> GetEnumerator() => data.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
