using System.Runtime.InteropServices;

namespace Platform;

/// <summary>What the player does in this frame. Places are pixels of the screen.</summary>
public static class Input
{
    static readonly List<Touch> touches = [];
    static readonly Queue<Touch> waitingTouches = [];
    static readonly Queue<Keystroke> waitingKeys = [];
    static readonly HashSet<Key> heldKeys = [];

    /// <summary>What has come since this frame began, for the next one.</summary>
    static Signals waitingSignals;

    static Signals signals;

    /// <summary>Mouse or first finger.</summary>
    public static Vector2 Pointer { get; internal set; }

    public static bool PointerDown => touches is [{ Phase: TouchPhase.Began }, ..];
    public static bool PointerHeld => touches is [{ IsOver: false }, ..];
    public static bool PointerUp => touches is [{ IsOver: true }, ..];

    /// <summary>In the order in which they began. The left mouse button is finger 0.</summary>
    public static ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(touches);

    /// <summary>Whether the mouse has moved in this frame, with no button down.</summary>
    internal static bool HasPointerMoved { get; private set; }

    /// <summary>There is a mouse over the window. A finger on a screen points at nothing once it has lifted.</summary>
    internal static bool HasMouse
    {
        get;
        set
        {
            if (Changes.Apply(ref field, value)) Pointing.IsStale = true;
        }
    }

    /// <summary>The last to touch the screen was a finger, and no mouse has moved since.</summary>
    public static bool IsFinger { get; internal set; }

    /// <summary>Notches; up is positive.</summary>
    public static float Wheel => Scroll.Y;

    /// <summary>Escape went down in this frame, or the button of the mouse that leads back.</summary>
    public static bool BackDown => signals.Back;

    /// <summary>Enter went down in this frame, and not into a text field.</summary>
    public static bool EnterDown { get; private set; }

    /// <summary>Where the arrow keys that are down lead, unless a text field or a list has them; right and up are positive.</summary>
    public static Vector2 Arrows =>
        heldKeys.Count == 0 ? default : new(Held(Key.Right) - Held(Key.Left), Held(Key.Up) - Held(Key.Down));

    /// <summary>Pages to go up in this frame, by the keys that no text field and no list has taken.</summary>
    public static int Pages { get; private set; }

    /// <summary>The middle mouse button, or the wheel itself, went down in this frame.</summary>
    public static bool MiddleDown => signals.Middle;

    /// <summary>What was typed in this frame, or "".</summary>
    public static string Typed { get; private set; } = "";

    /// <summary>
    /// Call it when a click buys, sends or places something, or turns it over. Some hands and touch pads click twice; the second one would
    /// do it again, or undo it, and is lost. Three clicks a second are heard.
    /// </summary>
    public static void SpendClick() => DoubleClick.Spend();

    internal static Vector2 Scroll => signals.Wheel;

    /// <param name="isFinger">One on a touch screen, and no mouse.</param>
    internal static void AddTouch(int finger, Vector2 point, TouchPhase phase, bool isFinger = false)
    {
        waitingSignals.MouseLeft = false;
        waitingTouches.Enqueue(new(finger, point, default, phase) { IsFinger = isFinger });
    }

    /// <summary>The mouse has left the window, after all that it did there.</summary>
    internal static void AddLeave() => waitingSignals.MouseLeft = true;

    internal static void AddWheel(Vector2 notches) => waitingSignals.Wheel += notches;

    internal static void AddKey(Keystroke key) => waitingKeys.Enqueue(key);

    /// <summary>The key has gone up.</summary>
    internal static void ReleaseKey(Key key) => waitingKeys.Enqueue(new(key, IsUp: true));

    internal static void AddBack() => waitingSignals.Back = true;

    internal static void AddMiddle() => waitingSignals.Middle = true;

    /// <summary>Takes in what has come since the last frame and tells the handlers.</summary>
    internal static void Step()
    {
        TakeTouches();
        signals = waitingSignals;
        waitingSignals = default;
        if (signals.MouseLeft) HasMouse = false;

        UIInput.Step();
        TakeKeys();
        Gestures.Step();
    }

    internal static void Reset()
    {
        waitingTouches.Clear();
        waitingKeys.Clear();
        waitingSignals = default;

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

    static void TakeKeys()
    {
        Typed = "";
        EnterDown = false;
        Pages = 0;
        while (waitingKeys.TryDequeue(out var key))
        {
            if (key.Key == Key.Text) Typed += key.Text;
            if (key.IsUp)
                heldKeys.Remove(key.Key);
            else if (!UIInput.Type(key))
                TakeFreeKey(key);
        }
    }

    /// <summary>Called for a key that neither a text field nor a list has any use for.</summary>
    static void TakeFreeKey(Keystroke key)
    {
        switch (key.Key)
        {
            case Key.Enter: EnterDown |= !key.Repeated; break;
            case Key.PageUp: Pages++; break;
            case Key.PageDown: Pages--; break;
            case Key.Left or Key.Right or Key.Up or Key.Down: heldKeys.Add(key.Key); break;
        }
    }

    static void TakeTouches()
    {
        var before = Pointer;
        touches.RemoveAll(static touch => touch.IsOver);
        foreach (ref var touch in CollectionsMarshal.AsSpan(touches))
            touch = touch with { Delta = default, Phase = TouchPhase.Stationary };

        while (waitingTouches.TryPeek(out var next) && Take(next)) waitingTouches.Dequeue();

        if (touches.Count > 0) Pointer = touches[0].Position;
        HasPointerMoved = touches.Count == 0 && Pointer != before;
    }

    static void Begin(Touch touch)
    {
        IsFinger = touch.IsFinger;
        if (IsFinger) HasMouse = false;
        if (touches.Count > 0 || DoubleClick.Counts(touch.Position)) touches.Add(touch);
    }

    /// <summary>False when it has to wait: a touch begins and ends in frames of its own, so that nobody misses either.</summary>
    static bool Take(Touch next)
    {
        int index = touches.Count - 1;
        while (index >= 0 && touches[index].Finger != next.Finger) index--;
        if (index < 0)
        {
            TakeNew(next);
            return true;
        }

        var known = touches[index];
        if (known.IsOver || known.Phase == TouchPhase.Began) return false;

        var delta = known.Delta + next.Position - known.Position;
        var phase = next.IsOver ? next.Phase
            : delta == default ? TouchPhase.Stationary
            : TouchPhase.Moved;
        touches[index] = next with { Delta = delta, Phase = phase };
        return true;
    }

    /// <summary>
    /// Takes a finger that comes down, or a mouse that moves without a button. A finger whose tap was lost still rolls, and is no mouse.
    /// </summary>
    static void TakeNew(Touch touch)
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

    /// <summary>What lasts for one frame. Wheel counts notches, for each direction.</summary>
    record struct Signals(Vector2 Wheel, bool Back, bool Middle, bool MouseLeft);
}

/// <param name="Delta">How far it has moved since the last frame.</param>
public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Delta, TouchPhase Phase)
{
    internal bool IsFinger { get; init; }
    internal bool IsOver => Phase is TouchPhase.Ended or TouchPhase.Canceled;
}

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

enum Key
{
    Text,

    /// <summary>A text that is only being put together, by a system that helps to write signs; "" ends it.</summary>
    Compose,
    Backspace, Delete, Enter, Tab, Left, Right, Up, Down, Home, End, PageUp, PageDown, SelectAll, Copy, Cut, Paste,
}

/// <summary>Something typed: a text, or a key that edits one. It is repeated while the key stays down.</summary>
/// <param name="IsUp">The key has gone up, and writes nothing.</param>
readonly record struct Keystroke(Key Key, string Text = "", bool Shift = false, bool Repeated = false, bool IsUp = false);
