namespace UI;

/// <summary>
/// When something came, and where the mouse was. The second half of the double click whose first has brought it isn't meant for it.
/// </summary>
readonly record struct Arrival(float Time, Vector2 Mouse)
{
    const float DoubleClickSeconds = .35f;

    public static Arrival Now => new(Clock.RealTime, Input.Pointer);

    public bool HearsClicks => Clock.RealTime - Time > DoubleClickSeconds || UIInput.IsDrag(Mouse, Input.Pointer);
}
