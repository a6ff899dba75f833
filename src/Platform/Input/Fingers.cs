namespace Platform;

/// <summary>
/// Maps the fingers on a touch screen to the numbers used by <see cref="Input"/>, where the first one is 0, like the mouse.
/// </summary>
static class Fingers
{
    /// <summary>Indexed by the numbers used by <see cref="Input"/>. Null for fingers that were lifted.</summary>
    static readonly List<Finger?> down = [];

    /// <param name="number">The system's number. After the finger is lifted, it may be reused for another one.</param>
    public static void Take(ulong number, Vector2 point, TouchPhase phase)
    {
        if (phase == TouchPhase.Began) Add(new(number, UIInput.CorrectAim(point) - point));

        int place = down.FindIndex(finger => finger?.Number == number);
        if (place < 0) return;

        Input.AddTouch(place, point + down[place]!.Value.Missed, phase, isFinger: true);
        if (phase is TouchPhase.Ended or TouchPhase.Canceled) down[place] = null;
    }

    public static void Reset() => down.Clear();

    static void Add(Finger finger)
    {
        int free = down.IndexOf(null);
        if (free < 0)
            down.Add(finger);
        else
            down[free] = finger;
    }

    /// <param name="Missed">The offset from where the finger touched the screen to its presumed target.</param>
    readonly record struct Finger(ulong Number, Vector2 Missed);
}
