namespace Platform;

// Input for tests, in place of a player's.
public static partial class Host
{
    /// <summary>Input as from the window; it arrives in the next frame.</summary>
    public static void Touch(int finger, Vector2 point, TouchPhase phase) => Input.AddTouch(finger, point, phase);

    /// <summary>Turns the wheel with the pointer at that point; up is positive.</summary>
    public static void Wheel(Vector2 point, float notches)
    {
        Input.AddTouch(0, point, TouchPhase.Moved);
        Input.AddWheel(new(0, notches));
    }

    /// <summary>'\b' is the backspace key, '\n' the enter key, '\t' the tab key.</summary>
    public static void Type(string text)
    {
        foreach (var rune in text.EnumerateRunes())
        {
            Input.AddKey(rune.Value switch
            {
                '\b' => new(Key.Backspace),
                '\n' => new(Key.Enter),
                '\t' => new(Key.Tab),
                _ => new(Key.Text, rune.ToString()),
            });
        }
    }

    public static void Back() => Input.AddBack();
}
