namespace Common;

/// <summary>
/// The event bus. A listener (an object, or a text that modules may share) holds one callback for each kind of event.
/// A firing calls those that were registered when it began, at once and in order; one that throws is logged and the rest still run.
/// Events may be fired from any thread and then arrive with the next frame; all else is for the main thread.
/// </summary>
public static class EventMgr
{
    static readonly Dictionary<TEventType, ListenerTable<Action<object[]>?>> m_EventTable = [];
    static readonly Stack<object?[]>[] m_ArgsArrayPool = [[], [], [], [], []];

    /// <summary>Forgets every registration.</summary>
    public static void Initialize() => m_EventTable.Clear();

    /// <summary>
    /// The callback gets the arguments of the firing, or null when there are none. The array is reused afterwards: don't keep it.
    /// Registering again replaces the listener's callback.
    /// </summary>
    public static void RegisterEvent(TEventType type, Action<object[]>? callback, object? listener)
    {
        if (listener == null) return;

        if (!m_EventTable.TryGetValue(type, out var table)) m_EventTable[type] = table = new();
        table.Set(listener, callback);
    }

    /// <summary>For a callback that doesn't care about the arguments.</summary>
    public static void RegisterEvent(TEventType type, Action callback, object? listener) => RegisterEvent(type, _ => callback(), listener);

    /// <summary>For a callback that takes the leading arguments by their types.</summary>
    public static void RegisterEvent<T1>(TEventType type, Action<T1> callback, object? listener) =>
        RegisterEvent(type, args => callback((T1)args[0]), listener);

    public static void RegisterEvent<T1, T2>(TEventType type, Action<T1, T2> callback, object? listener) =>
        RegisterEvent(type, args => callback((T1)args[0], (T2)args[1]), listener);

    public static void RegisterEvent<T1, T2, T3>(TEventType type, Action<T1, T2, T3> callback, object? listener) =>
        RegisterEvent(type, args => callback((T1)args[0], (T2)args[1], (T3)args[2]), listener);

    public static void UnregisterEvent(TEventType type, object? listener)
    {
        if (listener != null && m_EventTable.TryGetValue(type, out var table)) table.Remove(listener);
    }

    /// <summary>Removes the listener from every kind.</summary>
    public static void UnregisterEvent(object? listener)
    {
        if (listener == null) return;

        foreach (var table in m_EventTable.Values) table.Remove(listener);
    }

    /// <summary>Removes every listener of the kind, whoever registered it.</summary>
    public static void UnregisterEvent(TEventType type) => m_EventTable.Remove(type);

    public static void FireEvent(TEventType type) => Fire(type, []);
    public static void FireEvent<T1>(TEventType type, T1 a) => Fire(type, [a]);
    public static void FireEvent<T1, T2>(TEventType type, T1 a, T2 b) => Fire(type, [a, b]);
    public static void FireEvent<T1, T2, T3>(TEventType type, T1 a, T2 b, T3 c) => Fire(type, [a, b, c]);
    public static void FireEvent<T1, T2, T3, T4>(TEventType type, T1 a, T2 b, T3 c, T4 d) => Fire(type, [a, b, c, d]);

    static void Fire(TEventType type, ReadOnlySpan<object?> values)
    {
        if (ThreadMgr.IsMainThread())
            InternalFireEvent(type, values);
        else
            Post(type, values.ToArray());
    }

    static void Post(TEventType type, object?[] values) => ThreadMgr.RunInMainThread(() => InternalFireEvent(type, values));

    static void InternalFireEvent(TEventType type, ReadOnlySpan<object?> values)
    {
        if (!m_EventTable.TryGetValue(type, out var table)) return;

        var args = values.IsEmpty ? null : InternalGetArgsArray(values.Length);
        values.CopyTo(args);
        foreach (var (listener, callback) in table.Snapshot)
        {
            if (listener is SceneObject owner && owner == null) continue;

            try
            {
                callback?.Invoke(args!);
            }
            catch (Exception e)
            {
                D.Error("事件通知处理有误{0} : {1}", e.Message, e);
            }
        }
        if (args != null) InternalReleaseArgsArray(args);
    }

    static object?[] InternalGetArgsArray(int size) => m_ArgsArrayPool[size].TryPop(out var free) ? free : new object?[size];

    static void InternalReleaseArgsArray(object?[] args)
    {
        Array.Clear(args);
        m_ArgsArrayPool[args.Length].Push(args);
    }
}
