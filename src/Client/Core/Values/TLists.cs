/// <summary>A small map that is stored in an asset as two parallel lists.</summary>
public class TLists<K, V> : IEnumerable<KeyValuePair<K, V>>
{
    public List<K> Keys = [];
    public List<V> Values = [];

    public int Count => Keys.Count;

    /// <summary>If the key already exists, logs this and keeps the old value.</summary>
    public void Add(K key, V value)
    {
        if (Keys.Contains(key))
        {
            Log.Error($"Key already exists: {key}");
            return;
        }

        Keys.Add(key);
        Values.Add(value);
    }

    public void Remove(K key)
    {
        int index = Keys.IndexOf(key);
        if (index < 0) return;

        Keys.RemoveAt(index);
        Values.RemoveAt(index);
    }

    public void Clear()
    {
        Keys.Clear();
        Values.Clear();
    }

    /// <summary>If the stored lists have different lengths, the surplus is ignored.</summary>
    public IEnumerator<KeyValuePair<K, V>> GetEnumerator()
    {
        for (int i = 0; i < Keys.Count && i < Values.Count; i++) yield return new(Keys[i], Values[i]);
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
