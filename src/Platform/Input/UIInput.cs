namespace Platform;

/// <summary>Passes input from pointer, wheel and keys to the interface.</summary>
public static class UIInput
{
    /// <summary>In design units. A finger moves further during a tap than a mouse.</summary>
    const float DragThreshold = 14, FingerThreshold = 30;

    /// <summary>How far a finger may miss its target, in design units.</summary>
    const float FingerReach = 24;

    /// <summary>The offsets at which to look for a missed target, as fractions of <see cref="FingerReach"/>, the nearest first.</summary>
    static readonly Vector2[] aimOffsets =
        [.. from share in new[] { .5f, 1 } from step in Enumerable.Range(0, 8) select share * DirectionAt(step / 8f)];

    static readonly Dictionary<int, Press> presses = [];
    static readonly List<SceneObject> hits = [];
    static SceneObject? selected;

    /// <summary>
    /// Asks the world below the interface what the mouse can do there. The arguments are the point on the screen and the top-most object of
    /// the interface at that point, or null. If there are several answers, the last in the order of <see cref="Hand"/> counts.
    /// </summary>
    public static event Func<Vector2, SceneObject?, Reach>? Beneath;

    /// <summary>
    /// Whether a click is about to happen or has happened in this frame. It is meant for what the player sees, so nothing should be
    /// replaced until the end of the frame.
    /// </summary>
    public static bool IsTapping { get; private set; }

    /// <summary>Setting it notifies the old and the new object.</summary>
    public static SceneObject? Selected { get => selected.Alive; set => Select(value, null); }

    /// <summary>Fills the list with everything that a touch would hit there, top-most first.</summary>
    public static void FindHits(Vector2 screenPoint, List<SceneObject> into, Canvas? only = null)
    {
        into.Clear();
        HitTest.Run(screenPoint, into, only);
    }

    /// <summary>Passes the wheel to the nearest object that accepts it, searching upward. Returns false if there is none.</summary>
    public static bool Scroll(SceneObject? from, PointerData data)
    {
        var taker = Receivers.Offer<IScrollHandler>(from, handler => handler.AcceptsScroll(data));
        Receivers.Notify(taker, data, static (IScrollHandler handler, PointerData data) => handler.OnScroll(data));
        return taker is not null;
    }

    /// <summary>Whether the pointer has moved far enough for a drag. Anything less still counts as a click.</summary>
    public static bool IsDrag(Vector2 from, Vector2 to)
    {
        float threshold = Input.IsFinger ? FingerThreshold : DragThreshold;
        return Vector2.Distance(from, to) >= threshold * Screen.Height / Screen.DesignHeight;
    }

    /// <summary>
    /// Corrects the position of a finger. If it hits a part of the interface that handles neither clicks nor presses, returns a point on a
    /// button that was narrowly missed. The button must be in the same window and, if the finger hits a list, in that list.
    /// </summary>
    internal static Vector2 CorrectAim(Vector2 point)
    {
        var hit = TopHit(point);
        bool hasMissed = hit is not null && (Receivers.Nearest<IClickHandler>(hit) ?? Receivers.Nearest<IPressHandler>(hit)) is null;
        if (!hasMissed) return point;

        var window = hit!.FindAbove<Canvas>()?.Root;
        var list = Receivers.Nearest<IDragHandler>(hit);
        float reach = FingerReach * Screen.Height / Screen.DesignHeight;
        foreach (var aim in aimOffsets)
        {
            var near = point + reach * aim;
            if (Pointing.FindClickable(TopHit(near)) is not { } button || button.FindAbove<Canvas>()?.Root != window) continue;
            if (list is null || Receivers.Nearest<IDragHandler>(button) == list) return near;
        }

        return point;
    }

    internal static SceneObject? TopHit(Vector2 screenPoint)
    {
        hits.Clear();
        HitTest.Run(screenPoint, hits, maxHits: 1);
        return hits is [var top, ..] ? top : null;
    }

    /// <summary>Whether another press is already about to click that button.</summary>
    internal static bool IsPressed(SceneObject? button) => presses.Values.Any(press => press.Clicked == button);

    internal static void Select(SceneObject? next, PointerData? data)
    {
        if (next == Selected) return;

        var old = Selected;
        selected = next;
        Receivers.Notify(old, data, static (ISelectHandler handler, PointerData? data) => handler.OnDeselect(data));
        Receivers.Notify(Selected, data, static (ISelectHandler handler, PointerData? data) => handler.OnSelect(data));
    }

    internal static void Step()
    {
        IsTapping = false;
        foreach (var touch in Input.Touches)
        {
            if (touch.Phase == TouchPhase.Began) presses[touch.Finger] = new Press(touch);
            var press = presses[touch.Finger];
            Frame.Guard(press, touch, static (press, touch) => press.Follow(touch));
            IsTapping |= press.IsTap || (touch.IsOver && press.Clicked is not null);
            if (touch.IsOver) presses.Remove(touch.Finger);
        }

        Pointing.Step(presses.GetValueOrDefault(0), isPressed: presses.Count > 0);
        if (Input.Scroll != default) Frame.Guard(HandleWheel);
    }

    /// <summary>Returns false if the interface doesn't use the key.</summary>
    internal static bool Type(Keystroke key)
    {
        if (Selected?.Find<InputField>() is not { IsFocused: true } field) return Go(key.Key);

        Frame.Guard(field, key, static (field, key) => field.Take(key));
        return true;
    }

    internal static void Reset()
    {
        presses.Clear();
        hits.Clear();
        selected = null;
        Beneath = null;
        IsTapping = false;
        Pointing.Reset();
    }

    internal static Reach ReachBeneath(Vector2 point, SceneObject? hit)
    {
        Reach found = Hand.None;
        foreach (var handler in Delegate.EnumerateInvocationList(Beneath))
        {
            Frame.Guard(() =>
            {
                var reach = handler(point, hit);
                if (reach.Hand > found.Hand) found = reach;
            });
        }

        return found;
    }

    static Vector2 DirectionAt(float share) => new(MathF.Cos(share * MathF.Tau), MathF.Sin(share * MathF.Tau));

    static void HandleWheel()
    {
        var hit = TopHit(Input.Pointer);
        var camera = hit?.FindAbove<Canvas>()?.EventCamera;
        var data = new PointerData { Position = Input.Pointer, Scroll = Input.Scroll, Hit = hit, Camera = camera };
        Scroll(hit, data);
    }

    /// <summary>Passes the key to the nearest object under the mouse that can use it, such as a list or slider, searching upward.</summary>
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

        // If nothing scrolls that way, Page Down and End go to the right, Page Up and Home to the left.
        var hit = TopHit(Input.Pointer);
        return TryGo(way) || (stride != Stride.Line && TryGo(new(-way.Y, 0)));

        bool TryGo(Vector2 direction) =>
            Receivers.Offer<IScrollHandler>(hit, handler => handler.Go(direction, stride)) is not null;
    }
}
