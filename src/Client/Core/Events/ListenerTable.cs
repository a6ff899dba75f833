using System.Runtime.CompilerServices;

namespace Common;

/// <summary>One callback for each listener, in the order of registration. A replaced callback keeps its place.</summary>
sealed class ListenerTable<TCallback>
{
    readonly OrderedDictionary<object, TCallback> entries = new(ListenerComparer.Instance);
    KeyValuePair<object, TCallback>[]? snapshot;

    /// <summary>Safe to walk while callbacks change the table. It is copied only after a change.</summary>
    public KeyValuePair<object, TCallback>[] Snapshot => snapshot ??= [.. entries];

    public void Set(object listener, TCallback callback)
    {
        entries[listener] = callback;
        snapshot = null;
    }

    /// <summary>Gives the callback that the listener had, if any.</summary>
    public TCallback? Remove(object listener)
    {
        if (!entries.Remove(listener, out var callback)) return default;

        snapshot = null;
        return callback;
    }
}

/// <summary>A listener is an object, compared by identity, or a text, compared by its characters.</summary>
sealed class ListenerComparer : IEqualityComparer<object>
{
    public static readonly ListenerComparer Instance = new();

    public new bool Equals(object? a, object? b) => ReferenceEquals(a, b) || (a is string first && b is string second && first == second);

    public int GetHashCode(object listener) => listener is string text ? text.GetHashCode() : RuntimeHelpers.GetHashCode(listener);
}
