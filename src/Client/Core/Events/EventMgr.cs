namespace Common;

/// <summary>
/// The event bus. A listener (an object, or a text that modules may share) holds one callback for each kind of event.
/// A firing calls those that were registered when it began, at once and in order; one that throws is logged and the rest still run.
/// Events may be fired from any thread and then arrive with the next frame; all else is for the main thread.
/// <para>What a kind carries stands beside it in <see cref="TEventType"/>, and the build checks all that fires or hears it.</para>
/// </summary>
public static class EventMgr
{
    static readonly Dictionary<TEventType, ListenerTable<Delegate>> eventTable = [];

    /// <summary>Forgets every registration.</summary>
    public static void Initialize() => eventTable.Clear();

    /// <summary>
    /// The callback takes all that the event carries, or only the first things. Registering again replaces the listener's callback.
    /// </summary>
    public static void RegisterEvent(TEventType type, Delegate callback, object? listener)
    {
        if (listener == null) return;

        eventTable.GetOrAdd(type).Set(listener, callback);
    }

    /// <summary>Registers a callback that doesn't care what the event carries.</summary>
    public static void RegisterEvent(TEventType type, Action callback, object? listener) =>
        RegisterEvent(type, (Delegate)callback, listener);

    public static void UnregisterEvent(TEventType type, object? listener)
    {
        if (listener != null && eventTable.TryGetValue(type, out var table)) table.Remove(listener);
    }

    /// <summary>Removes the listener from every kind.</summary>
    public static void UnregisterEvent(object? listener)
    {
        if (listener == null) return;

        foreach (var table in eventTable.Values) table.Remove(listener);
    }

    /// <summary>Removes every listener of the kind, whoever registered it.</summary>
    public static void UnregisterEvent(TEventType type) => eventTable.Remove(type);

    public static void FireEvent([Fires] TEventType type) => Fire(type, new Contents());
    public static void FireEvent<T1>([Fires] TEventType type, T1 a) => Fire(type, new Contents<T1>(a));
    public static void FireEvent<T1, T2>([Fires] TEventType type, T1 a, T2 b) => Fire(type, new Contents<T1, T2>(a, b));
    public static void FireEvent<T1, T2, T3>([Fires] TEventType type, T1 a, T2 b, T3 c) => Fire(type, new Contents<T1, T2, T3>(a, b, c));

    public static void FireEvent<T1, T2, T3, T4>([Fires] TEventType type, T1 a, T2 b, T3 c, T4 d) =>
        Fire(type, new Contents<T1, T2, T3, T4>(a, b, c, d));

    /// <summary>Fires an event that a table names, which must carry nothing. Any other text does nothing.</summary>
    public static void FireByName(string? name)
    {
        if (!Enum.TryParse(name, out TEventType type)) return;

        if (typeof(TEventType).GetField($"{type}")!.IsDefined(typeof(CarriesAttribute), inherit: false))
            D.Error("{0} carries something, so a table can't fire it", name);
        else
            Fire(type, new Contents());
    }

    static void Fire<T>(TEventType type, T contents) where T : struct, IContents
    {
        if (ThreadMgr.IsMainThread())
            InternalFireEvent(type, contents);
        else
            Post(type, contents);
    }

    // Stands apart from Fire, where each event of the main thread would pay for the lambda, too.
    static void Post<T>(TEventType type, T contents) where T : struct, IContents =>
        ThreadMgr.RunInMainThread(() => InternalFireEvent(type, contents));

    static void InternalFireEvent<T>(TEventType type, T contents) where T : struct, IContents
    {
        if (!eventTable.TryGetValue(type, out var table)) return;

        foreach (var (listener, callback) in table.Snapshot)
        {
            if (HasEnded(listener)) continue;

            try
            {
                contents.HandTo(callback);
            }
            catch (Exception e)
            {
                D.Error("事件通知处理有误{0} : {1}", e.Message, e);
            }
        }
    }

    static bool HasEnded(object listener) => listener switch
    {
        // One that has been destroyed equals null.
        SceneObject node => node == null,
        IEndingListener ending => ending.HasEnded,
        _ => false,
    };
}

/// <summary>A listener that may end while an event is being handed round, and must not hear of that event any more.</summary>
interface IEndingListener
{
    bool HasEnded { get; }
}
