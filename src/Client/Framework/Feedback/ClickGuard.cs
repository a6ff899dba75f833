namespace UI;

/// <summary>
/// A point in time, and where the mouse was. Used to ignore clicks that follow too soon in the same place, such as the second half of a
/// double click.
/// </summary>
readonly record struct ClickGuard(float Time, Vector2 Mouse)
{
    const float DoubleClickSeconds = .35f;
    const float ReadingSeconds = .6f;

    public static ClickGuard Now => new(Clock.RealTime, Input.Pointer);

    public bool AcceptsClicks => IsOlderThan(DoubleClickSeconds);

    /// <summary>
    /// Whether a click can be the answer to a question. A click before the player could have read the question was meant for another
    /// control.
    /// </summary>
    public bool AcceptsAnswers => IsOlderThan(ReadingSeconds);

    bool IsOlderThan(float seconds) => Clock.RealTime - Time > seconds || UIInput.IsDrag(Mouse, Input.Pointer);
}
