namespace Platform;

/// <summary>Gives the fingers on a touch screen the numbers that <see cref="Input"/> knows: the first one is 0, as the mouse is.</summary>
static class Fingers
{
    /// <summary>Each in the place of its number; null where one has lifted.</summary>
    static readonly List<Finger?> down = [];

    /// <param name="number">The system's number, which it may give to another finger after this has lifted.</param>
    public static void Take(ulong number, Vector2 point, TouchPhase phase)
    {
        if (phase == TouchPhase.Began) Add(new(number, UIInput.Aim(point) - point));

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

    /// <param name="Missed">The way from where it came down to what it meant.</param>
    readonly record struct Finger(ulong Number, Vector2 Missed);
}
