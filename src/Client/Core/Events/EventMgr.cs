namespace Common;

/// <summary>
/// The event bus. A listener (an object, or a string that modules can share) has one callback for each event type.
/// Firing an event calls the callbacks registered at that moment, synchronously and in order, but not those of listeners that have ended.
/// If one throws, the rest still run. Events from other threads are queued for the main thread. Everything else must be called there.
/// <para>The arguments of each event type are declared in <see cref="TEventType"/>. The build checks senders and listeners.</para>
/// </summary>
public static class EventMgr
{
    static readonly Dictionary<TEventType, ListenerTable<Delegate>> eventTable = [];

    /// <summary>Removes all callbacks.</summary>
    public static void Initialize() => eventTable.Clear();

    /// <summary>
    /// The callback takes all arguments of the event or only the first few. Registering again replaces the listener's callback.
    /// </summary>
    public static void RegisterEvent(TEventType type, Delegate callback, object? listener)
    {
        if (listener == null) return;

        eventTable.GetOrAdd(type).Set(listener, callback);
    }

    /// <summary>Registers a callback that ignores the event's arguments.</summary>
    public static void RegisterEvent(TEventType type, Action callback, object? listener) =>
        RegisterEvent(type, (Delegate)callback, listener);

    public static void UnregisterEvent(TEventType type, object? listener)
    {
        if (listener != null && eventTable.TryGetValue(type, out var table)) table.Remove(listener);
    }

    /// <summary>Removes the listener from all event types.</summary>
    public static void UnregisterEvent(object? listener)
    {
        if (listener == null) return;

        foreach (var table in eventTable.Values) table.Remove(listener);
    }

    /// <summary>Removes all listeners of an event type.</summary>
    public static void UnregisterEvent(TEventType type) => eventTable.Remove(type);

    public static void FireEvent([Fires] TEventType type) => Fire(type, new Contents());
    public static void FireEvent<T1>([Fires] TEventType type, T1 a) => Fire(type, new Contents<T1>(a));
    public static void FireEvent<T1, T2>([Fires] TEventType type, T1 a, T2 b) => Fire(type, new Contents<T1, T2>(a, b));
    public static void FireEvent<T1, T2, T3>([Fires] TEventType type, T1 a, T2 b, T3 c) => Fire(type, new Contents<T1, T2, T3>(a, b, c));

    public static void FireEvent<T1, T2, T3, T4>([Fires] TEventType type, T1 a, T2 b, T3 c, T4 d) =>
        Fire(type, new Contents<T1, T2, T3, T4>(a, b, c, d));

    /// <summary>Fires an event that is named in a table. The event can't have arguments. Unknown names are ignored.</summary>
    public static void FireByName(string? name)
    {
        if (!Enum.TryParse(name, out TEventType type)) return;

        if (typeof(TEventType).GetField($"{type}")!.IsDefined(typeof(CarriesAttribute), inherit: false))
            D.Error("{0} has arguments, so a table can't fire it", name);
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

    // Separate from Fire, so that events on the main thread don't allocate the closure.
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
                contents.PassTo(callback);
            }
            catch (Exception e)
            {
                D.Error("事件通知处理有误{0} : {1}", e.Message, e);
            }
        }
    }

    static bool HasEnded(object listener) => listener switch
    {
        // A destroyed object equals null.
        SceneObject node => node == null,
        IEndingListener ending => ending.HasEnded,
        _ => false,
    };
}

/// <summary>A listener that can end while an event is being sent. It must not receive that event afterwards.</summary>
interface IEndingListener
{
    bool HasEnded { get; }
}
