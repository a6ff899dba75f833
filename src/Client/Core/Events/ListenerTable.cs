using System.Runtime.CompilerServices;

namespace Common;

/// <summary>One callback per listener, in order of registration. Replacing a callback keeps its position.</summary>
sealed class ListenerTable<TCallback>
{
    readonly OrderedDictionary<object, TCallback> entries = new(ListenerComparer.Instance);
    KeyValuePair<object, TCallback>[]? snapshot;

    /// <summary>Safe to enumerate while callbacks change the table. Only copied after a change.</summary>
    public KeyValuePair<object, TCallback>[] Snapshot => snapshot ??= [.. entries];

    public void Set(object listener, TCallback callback)
    {
        entries[listener] = callback;
        snapshot = null;
    }

    /// <summary>Removes the listener and returns its callback, if any.</summary>
    public TCallback? Remove(object listener)
    {
        if (!entries.Remove(listener, out var callback)) return default;

        snapshot = null;
        return callback;
    }
}

/// <summary>Compares listeners that are strings by value, and all others by reference.</summary>
sealed class ListenerComparer : IEqualityComparer<object>
{
    public static readonly ListenerComparer Instance = new();

    public new bool Equals(object? a, object? b) => ReferenceEquals(a, b) || (a is string first && b is string second && first == second);

    public int GetHashCode(object listener) => listener is string text ? text.GetHashCode() : RuntimeHelpers.GetHashCode(listener);
}
