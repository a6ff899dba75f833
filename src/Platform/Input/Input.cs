using System.Runtime.InteropServices;

namespace Platform;

/// <summary>The player's input in the current frame. Positions are in screen pixels.</summary>
public static class Input
{
    static readonly List<Touch> touches = [];
    static readonly Queue<Touch> pendingTouches = [];
    static readonly Queue<Keystroke> pendingKeys = [];
    static readonly HashSet<Key> heldKeys = [];

    /// <summary>Signals received since the last <see cref="Step"/>, for the next one.</summary>
    static Signals pendingSignals;

    static Signals signals;

    /// <summary>Position of the mouse or the first finger.</summary>
    public static Vector2 Pointer { get; internal set; }

    public static bool PointerDown => touches is [{ Phase: TouchPhase.Began }, ..];
    public static bool PointerHeld => touches is [{ IsOver: false }, ..];
    public static bool PointerUp => touches is [{ IsOver: true }, ..];

    /// <summary>In the order in which they began. The left mouse button is finger 0.</summary>
    public static ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(touches);

    /// <summary>Whether the mouse has moved in this frame, with no button down.</summary>
    internal static bool HasPointerMoved { get; private set; }

    /// <summary>Whether there is a mouse over the window. A finger that has been lifted doesn't point at anything.</summary>
    internal static bool HasMouse
    {
        get;
        set
        {
            if (Changes.Apply(ref field, value)) Pointing.IsStale = true;
        }
    }

    /// <summary>Whether the last touch was made by a finger and the mouse hasn't moved since.</summary>
    public static bool IsFinger { get; internal set; }

    /// <summary>In notches; up is positive.</summary>
    public static float Wheel => Scroll.Y;

    /// <summary>Whether Escape or the back button of the mouse was pressed in this frame.</summary>
    public static bool BackDown => signals.Back;

    /// <summary>Whether Enter was pressed in this frame, outside a text field.</summary>
    public static bool EnterDown { get; private set; }

    /// <summary>Direction of the pressed arrow keys, unless the interface uses them. Right and up are positive.</summary>
    public static Vector2 Arrows =>
        heldKeys.Count == 0 ? default : new(Held(Key.Right) - Held(Key.Left), Held(Key.Up) - Held(Key.Down));

    /// <summary>Number of pages to scroll up in this frame, from keys that the interface hasn't used.</summary>
    public static int Pages { get; private set; }

    /// <summary>Whether the middle mouse button or the wheel was pressed in this frame.</summary>
    public static bool MiddleDown => signals.Middle;

    /// <summary>What was typed in this frame, or "".</summary>
    public static string Typed { get; private set; } = "";

    /// <summary>
    /// Call this when a click buys, sends, places or toggles something. With some hands and touchpads, a click becomes a double click; the
    /// second half would repeat or undo the action and is therefore ignored. Three clicks per second still all count.
    /// </summary>
    public static void ConsumeClick() => DoubleClick.Consume();

    internal static Vector2 Scroll => signals.Wheel;

    /// <param name="isFinger">True for a finger on a touch screen, false for the mouse.</param>
    internal static void AddTouch(int finger, Vector2 point, TouchPhase phase, bool isFinger = false)
    {
        pendingSignals.MouseLeft = false;
        pendingTouches.Enqueue(new(finger, point, default, phase) { IsFinger = isFinger });
    }

    /// <summary>Reports that the mouse has left the window. Its earlier input is still processed first.</summary>
    internal static void AddLeave() => pendingSignals.MouseLeft = true;

    internal static void AddWheel(Vector2 notches) => pendingSignals.Wheel += notches;

    internal static void AddKey(Keystroke key) => pendingKeys.Enqueue(key);

    /// <summary>Reports that a key was released.</summary>
    internal static void ReleaseKey(Key key) => pendingKeys.Enqueue(new(key, IsUp: true));

    internal static void AddBack() => pendingSignals.Back = true;

    internal static void AddMiddle() => pendingSignals.Middle = true;

    /// <summary>Processes the input since the last frame and calls the handlers.</summary>
    internal static void Step()
    {
        ProcessTouches();
        signals = pendingSignals;
        pendingSignals = default;
        if (signals.MouseLeft) HasMouse = false;

        UIInput.Step();
        ProcessKeys();
        Gestures.Step();
    }

    internal static void Reset()
    {
        pendingTouches.Clear();
        pendingKeys.Clear();
        pendingSignals = default;

        touches.Clear();
        heldKeys.Clear();
        Pointer = default;
        signals = default;
        EnterDown = false;
        HasMouse = false;
        IsFinger = false;
        Pages = 0;

        Fingers.Reset();
        UIInput.Reset();
        Gestures.Reset();
        DoubleClick.Reset();
    }

    static int Held(Key key) => heldKeys.Contains(key) ? 1 : 0;

    static void ProcessKeys()
    {
        Typed = "";
        EnterDown = false;
        Pages = 0;
        while (pendingKeys.TryDequeue(out var key))
        {
            if (key.Key == Key.Text) Typed += key.Text;
            if (key.IsUp)
                heldKeys.Remove(key.Key);
            else if (!UIInput.Type(key))
                ProcessFreeKey(key);
        }
    }

    /// <summary>Handles a key that the interface hasn't used.</summary>
    static void ProcessFreeKey(Keystroke key)
    {
        switch (key.Key)
        {
            case Key.Enter: EnterDown |= !key.IsRepeat; break;
            case Key.PageUp: Pages++; break;
            case Key.PageDown: Pages--; break;
            case Key.Left or Key.Right or Key.Up or Key.Down: heldKeys.Add(key.Key); break;
        }
    }

    static void ProcessTouches()
    {
        var before = Pointer;
        touches.RemoveAll(static touch => touch.IsOver);
        foreach (ref var touch in CollectionsMarshal.AsSpan(touches))
            touch = touch with { Delta = default, Phase = TouchPhase.Stationary };

        while (pendingTouches.TryPeek(out var next) && Take(next)) pendingTouches.Dequeue();

        if (touches.Count > 0) Pointer = touches[0].Position;
        HasPointerMoved = touches.Count == 0 && Pointer != before;
    }

    static void Begin(Touch touch)
    {
        IsFinger = touch.IsFinger;
        if (IsFinger) HasMouse = false;
        if (touches.Count > 0 || DoubleClick.Counts(touch.Position)) touches.Add(touch);
    }

    /// <summary>Returns false if the touch has to wait: it begins and ends in separate frames, so that both can be noticed.</summary>
    static bool Take(Touch next)
    {
        int index = touches.Count - 1;
        while (index >= 0 && touches[index].Finger != next.Finger) index--;
        if (index < 0)
        {
            ProcessNewTouch(next);
            return true;
        }

        var previous = touches[index];
        if (previous.IsOver || previous.Phase == TouchPhase.Began) return false;

        var delta = previous.Delta + next.Position - previous.Position;
        var phase = next.IsOver ? next.Phase
            : delta == default ? TouchPhase.Stationary
            : TouchPhase.Moved;
        touches[index] = next with { Delta = delta, Phase = phase };
        return true;
    }

    /// <summary>
    /// Handles a new finger, or a mouse with no button down. A finger whose tap was ignored may still move, but doesn't count as a mouse.
    /// </summary>
    static void ProcessNewTouch(Touch touch)
    {
        if (touch.Phase == TouchPhase.Began)
        {
            Begin(touch);
        }
        else if (touch.Phase == TouchPhase.Moved && touches.Count == 0 && !touch.IsFinger)
        {
            Pointer = touch.Position;
            HasMouse = true;
            IsFinger = false;
        }
    }

    /// <summary>Signals that last for one frame. Wheel is in notches for each direction.</summary>
    record struct Signals(Vector2 Wheel, bool Back, bool Middle, bool MouseLeft);
}

/// <param name="Delta">Movement since the last frame.</param>
public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Delta, TouchPhase Phase)
{
    internal bool IsFinger { get; init; }
    internal bool IsOver => Phase is TouchPhase.Ended or TouchPhase.Canceled;
}

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

enum Key
{
    Text,

    /// <summary>Text that is still being composed with an input method, such as for Chinese. "" ends the composition.</summary>
    Compose,
    Backspace, Delete, Enter, Tab, Left, Right, Up, Down, Home, End, PageUp, PageDown, SelectAll, Copy, Cut, Paste,
}

/// <summary>A text that was typed, or another key. Repeated while the key is held down.</summary>
/// <param name="IsUp">True if the key was released, which writes nothing.</param>
readonly record struct Keystroke(Key Key, string Text = "", bool Shift = false, bool IsRepeat = false, bool IsUp = false);
