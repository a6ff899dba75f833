namespace Skeln;

public static partial class Common
{
    public static V TryGetDictionaryValue<K, V>(IReadOnlyDictionary<K, V> dict, K key, V defaultValue) =>
        dict.GetValueOrDefault(key, defaultValue);

    /// <summary>Returns true if the key is new.</summary>
    public static bool DictionarySet<K, V>(IDictionary<K, V> dict, K key, V value)
    {
        bool isNew = !dict.ContainsKey(key);
        dict[key] = value;
        return isNew;
    }

    /// <summary>Appends a value to the key's list. Returns true if the key is new.</summary>
    public static bool DictionaryListAdd<K, V>(IDictionary<K, List<V>> dict, K key, V value)
    {
        bool isNew = !dict.ContainsKey(key);
        if (isNew) dict[key] = [];
        dict[key].Add(value);
        return isNew;
    }

    /// <summary>Only accepts the exact name of a value, not a number.</summary>
    public static bool EnumTryParse<T>(string? valueToParse, out T returnValue) where T : struct, Enum
    {
        returnValue = default;
        return valueToParse != null && Enum.IsDefined(typeof(T), valueToParse) && Enum.TryParse(valueToParse, out returnValue);
    }

    public static void ArrayForEach<T>(T[] list, Action<T> func) => Array.ForEach(list, func);

    /// <summary>Calls the function for each element until it returns true. Returns whether it did.</summary>
    public static bool ListTrueForEach<T>(IEnumerable<T> list, Func<T, bool> func) => list.Any(func);

    /// <summary>Preserves the order of keys and elements.</summary>
    public static Dictionary<K, List<V>> GroupList<K, V>(IEnumerable<V> list, Func<V, K> valueFunc) where K : notnull =>
        list.GroupBy(valueFunc).ToDictionary(group => group.Key, group => group.ToList());
}
