namespace UI;

/// <summary>
/// When something came, and where the mouse was. The second half of the double click whose first has brought it isn't meant for it.
/// </summary>
readonly record struct Arrival(float Time, Vector2 Mouse)
{
    const float DoubleClickSeconds = .35f;
    const float ReadingSeconds = .6f;

    public static Arrival Now => new(Clock.RealTime, Input.Pointer);

    public bool HearsClicks => IsOlderThan(DoubleClickSeconds);

    /// <summary>Nobody has read a question any sooner, so an earlier click was meant for what lay there before.</summary>
    public bool HearsAnswers => IsOlderThan(ReadingSeconds);

    bool IsOlderThan(float seconds) => Clock.RealTime - Time > seconds || UIInput.IsDrag(Mouse, Input.Pointer);
}
