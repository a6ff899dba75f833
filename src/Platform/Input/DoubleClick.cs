namespace Platform;

/// <summary>
/// The second half of a double click is meant for what the first half has met. It is lost if a window or another button has come into that
/// place in between, and so is a third click that follows as soon. It is also lost if the first half has done what mustn't be done twice.
/// </summary>
static class DoubleClick
{
    const float Seconds = .3f;

    static (float Time, Vector2 Place, Canvas? Window, SceneObject? Button) first;

    /// <summary>The real time until which a press in the same place belongs to the first one.</summary>
    static float end = float.MinValue;

    /// <summary>The first half has done what mustn't be done twice.</summary>
    static bool isSpent;

    /// <summary>Call it with each press that counts.</summary>
    public static void Begin(Vector2 place)
    {
        var hit = UIInput.TopHit(place);
        first = (Clock.RealTime, place, WindowOf(hit), UIInput.Nearest<IClickHandler>(hit));
        end = first.Time + Seconds;
        isSpent = false;
    }

    /// <summary>See <see cref="Input.SpendClick"/>.</summary>
    public static void Spend() => isSpent = true;

    /// <summary>Whether a press there is a second half that must do nothing.</summary>
    public static bool IsLost(Vector2 place) => IsEcho(place) && (isSpent || IsTargetGone(place));

    /// <summary>Call it with each press that is lost. Who goes on clicking is heard again soon.</summary>
    public static void Lose(Vector2 place)
    {
        if (IsTargetGone(place)) end = Math.Min(Clock.RealTime, first.Time + Seconds) + Seconds;
    }

    public static void Reset()
    {
        first = default;
        end = float.MinValue;
        isSpent = false;
    }

    static bool IsEcho(Vector2 place) => Clock.RealTime < end && !UIInput.IsDrag(first.Place, place);

    static bool IsTargetGone(Vector2 place) =>
        WindowOf(UIInput.TopHit(place)) != first.Window || first.Button.Alive is { IsActiveInScene: false };

    static Canvas? WindowOf(SceneObject? hit) => hit?.FindAbove<Canvas>()?.Root;
}
