namespace Platform;

/// <summary>
/// The second half of a double click is meant for what the first half has met. If a window or another button has come into its place between
/// the two, it would meet that, and nobody hears of it.
/// </summary>
static class DoubleClick
{
    const float Seconds = .3f;

    static (float Time, Vector2 Place, Canvas? Window, SceneObject? Button) first = (float.MinValue, default, null, null);

    /// <summary>Call it with each press that counts.</summary>
    public static void Begin(Vector2 place)
    {
        var hit = UIInput.TopHit(place);
        first = (Clock.RealTime, place, WindowOf(hit), UIInput.Nearest<IClickHandler>(hit));
    }

    public static bool HasMissed(Vector2 place)
    {
        if (Clock.RealTime - first.Time >= Seconds || UIInput.IsDrag(first.Place, place)) return false;

        return WindowOf(UIInput.TopHit(place)) != first.Window || first.Button.Alive is { IsActiveInScene: false };
    }

    public static void Reset() => first = (float.MinValue, default, null, null);

    static Canvas? WindowOf(SceneObject? hit) => hit?.FindAbove<Canvas>()?.Root;
}
