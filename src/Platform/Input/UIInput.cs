namespace Platform;

/// <summary>Brings the pointer to the handlers of the interface.</summary>
public static class UIInput
{
    /// <summary>In pixels of the design.</summary>
    const float DragThreshold = 14;

    static readonly Dictionary<int, Press> presses = [];
    static readonly List<SceneObject> hits = [];
    static SceneObject? selected;

    /// <summary>
    /// Whoever shows a world beneath the interface says what the mouse can do there: at that point of the screen, where the interface has
    /// that object on top, or none. Of several answers the last in the order of <see cref="Hand"/> counts.
    /// </summary>
    public static event Func<Vector2, SceneObject?, Reach>? Beneath;

    /// <summary>Setting it tells the old and the new one.</summary>
    public static SceneObject? Selected { get => selected.Alive; set => Select(value, null); }

    /// <summary>Replaces the list's content with all that a touch would hit there, top-most first.</summary>
    public static void Hits(Vector2 screenPoint, List<SceneObject> into, Canvas? only = null)
    {
        into.Clear();
        HitTest.Run(screenPoint, into, only);
    }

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

    /// <summary>Hands the wheel to the nearest object that takes it, from here upward; false when there is none.</summary>
    public static bool Scroll(SceneObject? from, PointerData data)
    {
        for (var node = Nearest<IScrollHandler>(from); node is not null; node = Nearest<IScrollHandler>(node.Parent))
        {
            if (!Any<IScrollHandler>(node, handler => handler.TakesScroll(data))) continue;

            Tell(node, data, static (IScrollHandler handler, PointerData data) => handler.OnScroll(data));
            return true;
        }

        return false;
    }

    /// <summary>Whether the pointer has gone far enough for a drag. Less still counts as a click.</summary>
    public static bool IsDrag(Vector2 from, Vector2 to) =>
        Vector2.Distance(from, to) >= DragThreshold * Screen.Height / Screen.DesignHeight;

    internal static SceneObject? TopHit(Vector2 screenPoint)
    {
        hits.Clear();
        HitTest.Run(screenPoint, hits, most: 1);
        return hits is [var top, ..] ? top : null;
    }

    internal static void Select(SceneObject? next, PointerData? data)
    {
        if (next == Selected) return;

        var old = Selected;
        selected = next;
        Tell(old, data, static (ISelectHandler handler, PointerData? data) => handler.OnDeselect(data));
        Tell(Selected, data, static (ISelectHandler handler, PointerData? data) => handler.OnSelect(data));
    }

    /// <summary>Calls the handlers of one object.</summary>
    internal static void Tell<T, TData>(SceneObject? node, TData data, Action<T, TData> call) where T : class
    {
        for (int i = 0; node != null && i < node.Components.Length; i++)
            if (node.Components[i] is { IsRunning: true } and T handler) Guard(handler, data, call);
    }

    /// <summary>A handler that throws is logged and ends alone.</summary>
    internal static void Guard<T, TData>(T handler, TData data, Action<T, TData> call)
    {
        try
        {
            call(handler, data);
        }
        catch (Exception exception)
        {
            Log.Error(exception);
        }
    }

    internal static void Step()
    {
        foreach (var touch in Input.Touches)
        {
            if (touch.Phase == TouchPhase.Began) presses[touch.Finger] = new Press(touch);
            Guard(presses[touch.Finger], touch, static (press, touch) => press.Follow(touch));
            if (touch.IsOver) presses.Remove(touch.Finger);
        }

        Pointing.Step(presses.GetValueOrDefault(0), isPressed: presses.Count > 0);
        if (Input.Scroll != default) Frame.Guard(TurnWheel);
    }

    /// <summary>False when neither a text field nor a list has any use for the key.</summary>
    internal static bool Type(Keystroke key)
    {
        if (Selected?.Find<InputField>() is not { IsFocused: true } field) return Go(key.Key);

        Guard(field, key, static (field, key) => field.Take(key));
        return true;
    }

    internal static void Reset()
    {
        presses.Clear();
        hits.Clear();
        selected = null;
        Beneath = null;
        Pointing.Reset();
    }

    internal static Reach ReachBeneath(Vector2 point, SceneObject? hit)
    {
        Reach found = Hand.None;
        foreach (var ask in Delegate.EnumerateInvocationList(Beneath))
        {
            Frame.Guard(() =>
            {
                var reach = ask(point, hit);
                if (reach.Hand > found.Hand) found = reach;
            });
        }

        return found;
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

    static void TurnWheel()
    {
        var hit = TopHit(Input.Pointer);
        var camera = hit?.FindAbove<Canvas>()?.EventCamera;
        var data = new PointerData { Position = Input.Pointer, Scroll = Input.Scroll, Hit = hit, Camera = camera };
        Scroll(hit, data);
    }

    /// <summary>Moves the list under the mouse. One that doesn't go that way leaves the key to the one around it.</summary>
    static bool Go(Key key)
    {
        var (way, stride) = key switch
        {
            Key.Left => (-Vector2.UnitX, Stride.Line),
            Key.Right => (Vector2.UnitX, Stride.Line),
            Key.Up => (Vector2.UnitY, Stride.Line),
            Key.Down => (-Vector2.UnitY, Stride.Line),
            Key.PageUp => (Vector2.UnitY, Stride.Page),
            Key.PageDown => (-Vector2.UnitY, Stride.Page),
            Key.Home => (Vector2.UnitY, Stride.End),
            Key.End => (-Vector2.UnitY, Stride.End),
            _ => default,
        };
        if (way == default) return false;

        // Where nothing goes down, the next page lies at the right.
        var hit = TopHit(Input.Pointer);
        return Goes(way) || (stride != Stride.Line && Goes(new(-way.Y, 0)));

        bool Goes(Vector2 direction)
        {
            for (var node = Nearest<IScrollHandler>(hit); node is not null; node = Nearest<IScrollHandler>(node.Parent))
                if (Any<IScrollHandler>(node, handler => handler.Go(direction, stride))) return true;

            return false;
        }
    }
}
