namespace Platform;

/// <summary>
/// The second half of a double click is meant for what the first half has met. If a window or another button has come into its place between
/// the two, it would meet that, and nobody hears of it. A third click belongs to them, if it comes as soon.
/// </summary>
static class DoubleClick
{
    const float Seconds = .3f;

    static (float Time, Vector2 Place, Canvas? Window, SceneObject? Button) first;
    static float end = float.MinValue;

    /// <summary>Call it with each press that counts.</summary>
    public static void Begin(Vector2 place)
    {
        var hit = UIInput.TopHit(place);
        first = (Clock.RealTime, place, WindowOf(hit), UIInput.Nearest<IClickHandler>(hit));
        end = first.Time + Seconds;
    }

    /// <summary>Call it with each press that is lost. Who goes on clicking is heard again soon.</summary>
    public static void Lose() => end = Math.Min(Clock.RealTime, first.Time + Seconds) + Seconds;

    public static bool HasMissed(Vector2 place)
    {
        if (Clock.RealTime >= end || UIInput.IsDrag(first.Place, place)) return false;

        return WindowOf(UIInput.TopHit(place)) != first.Window || first.Button.Alive is { IsActiveInScene: false };
    }

    public static void Reset() => (first, end) = (default, float.MinValue);

    static Canvas? WindowOf(SceneObject? hit) => hit?.FindAbove<Canvas>()?.Root;
}
