namespace Platform;

/// <summary>
/// The second click of a double click is meant for the target of the first. It is ignored if another window is there by then or the first
/// button is hidden, as is a quick third click. It is also ignored if the first click did something that must not be done twice.
/// </summary>
static class DoubleClick
{
    const float Seconds = .3f;

    static (float Time, Vector2 Place, Canvas? Window, SceneObject? Button) first;

    /// <summary>The real time until which a press in the same place belongs to the first one.</summary>
    static float end = float.MinValue;

    /// <summary>Whether the first click did something that must not be done twice.</summary>
    static bool isConsumed;

    /// <summary>Registers a press. Returns false if it must be ignored as the second half of a double click.</summary>
    public static bool Counts(Vector2 place)
    {
        if (ShouldIgnore(place))
        {
            if (IsTargetGone(place)) Extend();
            return false;
        }

        Begin(place);
        return true;
    }

    /// <summary>See <see cref="Input.ConsumeClick"/>.</summary>
    public static void Consume() => isConsumed = true;

    /// <summary>Whether a press there would be ignored as the second half of a double click.</summary>
    public static bool ShouldIgnore(Vector2 place) => IsEcho(place) && (isConsumed || IsTargetGone(place));

    public static void Reset()
    {
        first = default;
        end = float.MinValue;
        isConsumed = false;
    }

    static void Begin(Vector2 place)
    {
        var hit = UIInput.TopHit(place);
        first = (Clock.RealTime, place, WindowOf(hit), Receivers.Nearest<IClickHandler>(hit));
        end = first.Time + Seconds;
        isConsumed = false;
    }

    /// <summary>
    /// Also ignores another quick click after this one, but only for a limited time, so that continued clicking has an effect again.
    /// </summary>
    static void Extend()
    {
        float latest = first.Time + 2 * Seconds;
        end = Math.Min(Clock.RealTime + Seconds, latest);
    }

    static bool IsEcho(Vector2 place) => Clock.RealTime < end && !UIInput.IsDrag(first.Place, place);

    static bool IsTargetGone(Vector2 place) =>
        WindowOf(UIInput.TopHit(place)) != first.Window || first.Button.Alive is { IsActiveInScene: false };

    static Canvas? WindowOf(SceneObject? hit) => hit?.FindAbove<Canvas>()?.Root;
}
