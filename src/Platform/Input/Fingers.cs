namespace Platform;

/// <summary>Gives the fingers on a touch screen the numbers that <see cref="Input"/> knows: the first one is 0, as the mouse is.</summary>
static class Fingers
{
    /// <summary>The system's numbers, each in the place of ours; null where one has lifted.</summary>
    static readonly List<ulong?> down = [];

    public static bool AreDown => down.Exists(static finger => finger != null);

    /// <param name="finger">The system's number, which it may give to another one after this has lifted.</param>
    public static void Take(ulong finger, Vector2 point, TouchPhase phase)
    {
        Input.HasMouse = false;
        Input.IsFinger = true;
        if (phase == TouchPhase.Began) Add(finger);

        int number = down.IndexOf(finger);
        if (number < 0) return;

        Input.AddTouch(number, point, phase);
        if (phase is TouchPhase.Ended or TouchPhase.Canceled) down[number] = null;
    }

    public static void Reset() => down.Clear();

    static void Add(ulong finger)
    {
        int free = down.IndexOf(null);
        if (free < 0)
            down.Add(finger);
        else
            down[free] = finger;
    }
}
