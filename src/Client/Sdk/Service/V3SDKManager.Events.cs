namespace Plorn;

// Events are identified by a type or a name. A listener has one callback per event. Changes during a dispatch take effect afterwards.
public sealed partial class V3SDKManager
{
    public enum V3EventType
    {
        RefreshMail, NewMailToGroup, GroupMemberLeave, GroupMemberAdd, SystemBufferText, MailEnterMusRoom, MailLeaveMusRoom,
        OnApplicationPause, OnApplicationQuit, OnApplicationEnterForeground, OnApplicationEnterBackground,
    }

    public enum V3NotificationType { Level1, Level2, Level3, Level4 }

    public delegate void NotificationDelegate(V3NotificationType type, object? obj);

    readonly Dictionary<object, OrderedDictionary<object, Action<object?[]>>> eventTable = [];
    NotificationDelegate? notificationHandler;

    public void RegisterEvent(V3EventType type, Action<object?[]> callback, object listener) => ListenersOf(type)[listener] = callback;
    public void RegisterEvent(string eventName, Action<object?[]> callback, object listener) => ListenersOf(eventName)[listener] = callback;

    public void UnregisterEvent(V3EventType type, object listener) => eventTable.GetValueOrDefault(type)?.Remove(listener);
    public void UnregisterEvent(string eventName, object listener) => eventTable.GetValueOrDefault(eventName)?.Remove(listener);
    public void UnregisterEvent(V3EventType type) => eventTable.Remove(type);
    public void UnregisterEvent(string eventName) => eventTable.Remove(eventName);

    /// <summary>Removes the listener from all typed events, but not from named ones.</summary>
    public void UnregisterEvent(object listener)
    {
        foreach (var type in eventTable.Keys.OfType<V3EventType>()) UnregisterEvent(type, listener);
    }

    public void FireEvent(V3EventType type, params object?[] args) => Fire(type, args);
    public void FireEvent(string eventName, params object?[] args) => Fire(eventName, args);

    public List<string> GetEventNames() => [.. eventTable.Keys.OfType<string>()];

    public void RegistNotificationListener(NotificationDelegate listener)
    {
        if (notificationHandler?.GetInvocationList().Contains(listener) != true)
            notificationHandler += listener;
    }

    public void RemoveNotification(NotificationDelegate listener) => notificationHandler -= listener;
    public void RemoveAllNotification() => notificationHandler = null;
    public void PushNotification(V3NotificationType type, object? obj) => notificationHandler?.Invoke(type, obj);

    OrderedDictionary<object, Action<object?[]>> ListenersOf(object key) => eventTable.GetOrAdd(key);

    void Fire(object key, object?[] args)
    {
        if (!eventTable.TryGetValue(key, out var listeners))
        {
            LogUtil.Log($"FireEvent({key})not exist!");
            return;
        }

        foreach (var callback in listeners.Values.ToArray()) callback(args);
    }
}
