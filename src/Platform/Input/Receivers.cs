namespace Platform;

/// <summary>Finds the object that handles an event, by searching upward from a given one, and calls its handlers.</summary>
public static class Receivers
{
    /// <summary>Calls all handlers of that type on the nearest object that has any, searching upward. Returns that object.</summary>
    public static SceneObject? Send<T>(SceneObject? from, Action<T> call) where T : class
    {
        var receiver = Nearest<T>(from);
        Notify(receiver, call, static (T handler, Action<T> call) => call(handler));
        return receiver;
    }

    /// <summary>The nearest object, searching upward, with handlers of that type that accept the event.</summary>
    public static SceneObject? Nearest<T>(SceneObject? from) where T : class
    {
        for (var node = from.Alive; node is not null; node = node.Parent)
        {
            foreach (var component in node.Components)
                if (Handles<T>(component)) return node;
        }

        return null;
    }

    /// <summary>Asks the handlers one after another, searching upward, until one accepts. Returns its object.</summary>
    internal static SceneObject? Offer<T>(SceneObject? from, Predicate<T> takes) where T : class
    {
        var node = Nearest<T>(from);
        while (node is not null && !Any(node, takes)) node = Nearest<T>(node.Parent);
        return node;
    }

    /// <summary>Calls all handlers of that type on one object.</summary>
    internal static void Notify<T, TData>(SceneObject? node, TData data, Action<T, TData> call) where T : class
    {
        for (int i = 0; node != null && i < node.Components.Length; i++)
            if (node.Components[i] is { IsRunning: true } and T handler) Frame.Guard(handler, data, call);
    }

    internal static bool Any<T>(SceneObject node, Predicate<T> holds) where T : class
    {
        foreach (var component in node.Components)
            if (component is { IsRunning: true } and T handler && holds(handler)) return true;

        return false;
    }

    static bool Handles<T>(Component component) => component is { IsRunning: true } and T
        && component is not Control { Touchable: false }
        && Takes<T>(component);

    static bool Takes<T>(Component component)
    {
        if (typeof(T) == typeof(IPressHandler)) return ((IPressHandler)component).AcceptsPress;
        if (typeof(T) == typeof(IClickHandler)) return ((IClickHandler)component).AcceptsClick;
        if (typeof(T) == typeof(IDragHandler)) return ((IDragHandler)component).AcceptsDrag;
        return true;
    }
}
