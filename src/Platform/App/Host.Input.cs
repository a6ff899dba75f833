namespace Platform;

// Simulated input for tests.
public static partial class Host
{
    /// <summary>Simulates a touch. It arrives in the next frame, like input from the window.</summary>
    public static void Touch(int finger, Vector2 point, TouchPhase phase) => Input.AddTouch(finger, point, phase);

    /// <summary>Simulates the mouse wheel with the pointer at that point. Up is positive.</summary>
    public static void Wheel(Vector2 point, float notches)
    {
        Input.AddTouch(0, point, TouchPhase.Moved);
        Input.AddWheel(new(0, notches));
    }

    /// <summary>Types a text. '\b' stands for the backspace key, '\n' for enter and '\t' for tab.</summary>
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
