namespace HFSM;

/// <summary>Values that a machine's states and conditions share. The first value for a key determines its type.</summary>
public sealed class Parameters<TKey> where TKey : notnull
{
    readonly Dictionary<TKey, IParameter> parameters = [];

    interface IParameter;

    /// <summary>Has no effect if the key doesn't exist, or has a value of another type.</summary>
    public void Set<TValue>(TKey key, TValue value) => Find<TValue>(key)?.Value = value;

    public void SetOrCreate<TValue>(TKey key, TValue value)
    {
        if (!parameters.ContainsKey(key)) parameters[key] = new Parameter<TValue>();
        Set(key, value);
    }

    public TValue? Get<TValue>(TKey key) => Find<TValue>(key) is { } parameter ? parameter.Value : default;

    public bool TryGet<TValue>(TKey key, out TValue? value)
    {
        value = Get<TValue>(key);
        return Find<TValue>(key) != null;
    }

    public bool Erase(TKey key) => parameters.Remove(key);
    public void Clear() => parameters.Clear();

    Parameter<TValue>? Find<TValue>(TKey key) => parameters.GetValueOrDefault(key) as Parameter<TValue>;

    sealed class Parameter<TValue> : IParameter
    {
        public TValue? Value;
    }
}
