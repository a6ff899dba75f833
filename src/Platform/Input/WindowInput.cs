using Raylib_cs;

namespace Platform;

/// <summary>Turns mouse and keyboard of the window into the input that tests inject, too.</summary>
static class WindowInput
{
    static readonly (KeyboardKey Real, Key Key)[] editKeys =
    [
        (KeyboardKey.Backspace, Key.Backspace), (KeyboardKey.Delete, Key.Delete), (KeyboardKey.Enter, Key.Enter),
        (KeyboardKey.KpEnter, Key.Enter), (KeyboardKey.Left, Key.Left), (KeyboardKey.Right, Key.Right), (KeyboardKey.Up, Key.Up),
        (KeyboardKey.Down, Key.Down), (KeyboardKey.Home, Key.Home), (KeyboardKey.End, Key.End),
    ];

    static readonly (KeyboardKey Real, Key Key)[] shortcuts =
        [(KeyboardKey.A, Key.SelectAll), (KeyboardKey.C, Key.Copy), (KeyboardKey.X, Key.Cut), (KeyboardKey.V, Key.Paste)];

    static Vector2? lastPoint;
    static bool held;

    /// <summary>Lets the window take in its events, and passes them on.</summary>
    public static void Poll()
    {
        foreach (var (point, down) in XButtons.Waiting()) Button(Window.ToScreen(point), down);
        Raylib.PollInputEvents();
        ReadMouse();
        ReadKeys();
    }

    // A mouse that rests says nothing, so it never disturbs an injected touch.
    static void ReadMouse()
    {
        var raw = Raylib.GetMousePosition();
        var point = Window.ToScreen(raw);
        bool moved = raw != (lastPoint ?? raw), down = Raylib.IsMouseButtonDown(MouseButton.Left);
        lastPoint = raw;

        Button(point, down);
        if (moved) Input.AddTouch(0, point, TouchPhase.Moved);
        if (Raylib.IsMouseButtonPressed(MouseButton.Middle)) Input.AddMiddle();
        Input.AddWheel(Raylib.GetMouseWheelMoveV());
    }

    static void Button(Vector2 point, bool down)
    {
        if (Changes.Apply(ref held, down)) Input.AddTouch(0, point, down ? TouchPhase.Began : TouchPhase.Ended);
    }

    static void ReadKeys()
    {
        for (int typed; (typed = Raylib.GetCharPressed()) != 0;) Input.AddKey(new(Key.Text, char.ConvertFromUtf32(typed)));

        // The queue also holds the keys that were let go within the frame.
        for (int pressed; (pressed = Raylib.GetKeyPressed()) != 0;) Press((KeyboardKey)pressed);
        foreach (var (real, _) in editKeys)
            if (Raylib.IsKeyPressedRepeat(real)) Press(real);
    }

    static void Press(KeyboardKey pressed)
    {
        if (pressed == KeyboardKey.Escape) Input.AddBack();
        if (pressed == KeyboardKey.F11) Window.ToggleFullScreen();

        bool command = IsDown(KeyboardKey.LeftControl, KeyboardKey.RightControl) || IsDown(KeyboardKey.LeftSuper, KeyboardKey.RightSuper);
        foreach (var (real, key) in command ? shortcuts : editKeys)
            if (real == pressed) Input.AddKey(new(key, Shift: IsDown(KeyboardKey.LeftShift, KeyboardKey.RightShift)));
    }

    static bool IsDown(KeyboardKey left, KeyboardKey right) => Raylib.IsKeyDown(left) || Raylib.IsKeyDown(right);
}
