namespace Platform;

/// <summary>
/// The second half of a double click is meant for what the first half has met. If a window has come or gone between the two, it would meet
/// something else, and nobody hears of it.
/// </summary>
static class DoubleClick
{
    const float Seconds = .3f;

    static (float Time, Vector2 Place, Canvas? Window) first = (float.MinValue, default, null);

    /// <summary>Call it with each press that counts.</summary>
    public static void Begin(Vector2 place) => first = (Clock.RealTime, place, WindowAt(place));

    public static bool HasMissed(Vector2 place) =>
        Clock.RealTime - first.Time < Seconds && !UIInput.IsDrag(first.Place, place) && WindowAt(place) != first.Window;

    public static void Reset() => first = (float.MinValue, default, null);

    static Canvas? WindowAt(Vector2 place) => UIInput.TopHit(place)?.FindAbove<Canvas>()?.Root;
}
