/// <summary>
/// A dictionary that is stored with an asset as two lists. They are read up to the shorter one; a repeated key is an error.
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

/// <summary>A <see cref="SerializableDictionary{K,V}"/> in the order of its keys.</summary>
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
