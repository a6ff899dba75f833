namespace Skeln;

public static partial class Common
{
    public static V TryGetDictionaryValue<K, V>(IReadOnlyDictionary<K, V> dict, K key, V defaultValue) =>
        dict.GetValueOrDefault(key, defaultValue);

    /// <summary>True when the key is new.</summary>
    public static bool DictionarySet<K, V>(IDictionary<K, V> dict, K key, V value)
    {
        bool isNew = !dict.ContainsKey(key);
        dict[key] = value;
        return isNew;
    }

    /// <summary>Appends to the key's list. True when the key is new.</summary>
    public static bool DictionaryListAdd<K, V>(IDictionary<K, List<V>> dict, K key, V value)
    {
        bool isNew = !dict.ContainsKey(key);
        if (isNew) dict[key] = [];
        dict[key].Add(value);
        return isNew;
    }

    /// <summary>Takes only the exact name of a value, no numbers.</summary>
    public static bool EnumTryParse<T>(string? valueToParse, out T returnValue) where T : struct, Enum
    {
        returnValue = default;
        return valueToParse != null && Enum.IsDefined(typeof(T), valueToParse) && Enum.TryParse(valueToParse, out returnValue);
    }

    public static void ArrayForEach<T>(T[] list, Action<T> func) => Array.ForEach(list, func);

    /// <summary>Stops at the first element for which the function is true, and tells whether there was one.</summary>
    public static bool ListTrueForEach<T>(IEnumerable<T> list, Func<T, bool> func) => list.Any(func);

    /// <summary>Keys and elements keep the order in which they are met.</summary>
    public static Dictionary<K, List<V>> GroupList<K, V>(IEnumerable<V> list, Func<V, K> valueFunc) where K : notnull =>
        list.GroupBy(valueFunc).ToDictionary(group => group.Key, group => group.ToList());
}
