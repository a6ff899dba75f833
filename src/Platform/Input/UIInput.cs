namespace Platform;

/// <summary>Brings the pointer to the handlers of the interface.</summary>
public static class UIInput
{
    const float DragThreshold = 14;

    static readonly Dictionary<int, Press> presses = [];
    static readonly List<SceneObject> hits = [];
    static SceneObject? selected, pointedAt;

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
            foreach (var component in node.Components)
                if (Handles<T>(component)) return node;

        return null;
    }

    internal static SceneObject? TopHit(Vector2 screenPoint)
    {
        hits.Clear();
        HitTest.Run(screenPoint, hits, most: 1);
        return hits is [var top, ..] ? top : null;
    }

    /// <summary>A shorter way is a click that has slipped.</summary>
    public static bool IsDrag(Vector2 from, Vector2 to) =>
        Vector2.Distance(from, to) >= DragThreshold * Screen.Height / Screen.DesignHeight;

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

        if (Input.HasPointerMoved || presses.Count > 0) Point();
        if (Input.Scroll != default) Frame.Guard(TurnWheel);
    }

    internal static void Type(Keystroke key) => Tell(Selected, key, static (InputField field, Keystroke key) => field.Take(key));

    internal static void Reset()
    {
        presses.Clear();
        hits.Clear();
        selected = pointedAt = null;
    }

    /// <summary>Shows the player what would answer a click. While a button is down the press itself shows it.</summary>
    static void Point()
    {
        var hit = presses.Count == 0 ? TopHit(Input.Pointer) : null;
        var next = Nearest<IPressHandler>(hit) ?? Nearest<IClickHandler>(hit);
        if (next == pointedAt.Alive) return;

        Tell(pointedAt.Alive, false, static (IHoverHandler handler, bool isPointedAt) => handler.OnHover(isPointedAt));
        pointedAt = next;
        Tell(next, true, static (IHoverHandler handler, bool isPointedAt) => handler.OnHover(isPointedAt));
        if (presses.Count == 0) MousePointer.ShowFor(next);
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
        Send<IScrollHandler>(hit, handler => handler.OnScroll(data));
    }
}
