/*
 * Forwards to the pools in Common.Pool, so a list or dictionary taken here comes from the same
 * pool as one taken there.
 */
namespace GameEngine;

// Makes the game's pools available under the names that the engine uses.

public sealed class ObjectPool<T>(System.Action<T>? actionOnGet, System.Action<T>? actionOnRelease)
    : global::Common.Pool.ObjectPool<T>(actionOnGet, actionOnRelease) where T : class, new();

public static class ListPool<T>
{
    public static List<T> Get() => global::Common.Pool.ListPool<T>.Get();
    /// <summary>
    /// The caller gives up the list: a later Get may hand it out again, so keep no reference to it.
    /// </summary>
    public static void Release(List<T> list) => global::Common.Pool.ListPool<T>.Release(list);
}

public static class DictPool<T, TV> where T : notnull
{
    public static Dictionary<T, TV> Get() => global::Common.Pool.DictionaryPool<T, TV>.Get();
    public static void Release(Dictionary<T, TV> dict) => global::Common.Pool.DictionaryPool<T, TV>.Release(dict);
}
