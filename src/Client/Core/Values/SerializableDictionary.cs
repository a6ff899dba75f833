/// <summary>
/// A dictionary that is stored in an asset as two lists. If their lengths differ, the surplus is ignored. Duplicate keys are an error.
/// </summary>
public class SerializableDictionary<K, V> : Dictionary<K, V> where K : notnull
{
    public List<K> keys = [];
    public List<V> values = [];

    public void OnBeforeSerialize()
    {
        keys = [.. Keys];
        values = [.. Values];
    }

    public void OnAfterDeserialize() => Refill(this, keys, values);

    internal static void Refill(IDictionary<K, V> dictionary, List<K> keys, List<V> values)
    {
        dictionary.Clear();
        foreach (var (key, value) in keys.Zip(values)) dictionary.Add(key, value);
    }
}

/// <summary>A <see cref="SerializableDictionary{K,V}"/> sorted by key.</summary>
public class SerializableSortedDictionary<K, V> : SortedDictionary<K, V> where K : notnull
{
    public List<K> keys = [];
    public List<V> values = [];

    public void OnBeforeSerialize()
    {
        keys = [.. Keys];
        values = [.. Values];
    }

    public void OnAfterDeserialize() => SerializableDictionary<K, V>.Refill(this, keys, values);
}
