namespace UI;

/// <summary>
/// When a window came, and where the mouse was. The second half of the double click whose first has brought the window isn't meant for its
/// buttons.
/// </summary>
readonly record struct Arrival(float Time, Vector2 Mouse)
{
    const float DoubleClickSeconds = .5f;

    public static Arrival Now => new(Clock.RealTime, Input.Pointer);

    public bool HearsClicks => Clock.RealTime - Time > DoubleClickSeconds || UIInput.IsDrag(Mouse, Input.Pointer);
}
