namespace Platform;

/// <summary>Finds the objects that get an event, from one upward, and calls their handlers.</summary>
public static class Receivers
{
    /// <summary>Calls all such handlers of the nearest object that has one, from here upward, and gives that object.</summary>
    public static SceneObject? Send<T>(SceneObject? from, Action<T> call) where T : class
    {
        var receiver = Nearest<T>(from);
        Tell(receiver, call, static (T handler, Action<T> call) => call(handler));
        return receiver;
    }

    /// <summary>The object whose handlers of that kind would get an event from here.</summary>
    public static SceneObject? Nearest<T>(SceneObject? from) where T : class
    {
        for (var node = from.Alive; node is not null; node = node.Parent)
        {
            foreach (var component in node.Components)
                if (Handles<T>(component)) return node;
        }

        return null;
    }

    /// <summary>Asks one handler after the other, from here upward, until one takes it. Gives its object.</summary>
    internal static SceneObject? Offer<T>(SceneObject? from, Predicate<T> takes) where T : class
    {
        var node = Nearest<T>(from);
        while (node is not null && !Any(node, takes)) node = Nearest<T>(node.Parent);
        return node;
    }

    /// <summary>Calls the handlers of one object.</summary>
    internal static void Tell<T, TData>(SceneObject? node, TData data, Action<T, TData> call) where T : class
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
        if (typeof(T) == typeof(IPressHandler)) return ((IPressHandler)component).TakesPress;
        if (typeof(T) == typeof(IClickHandler)) return ((IClickHandler)component).TakesClick;
        if (typeof(T) == typeof(IDragHandler)) return ((IDragHandler)component).TakesDrag;
        return true;
    }
}
