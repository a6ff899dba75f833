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

    /// <summary>Takes note of a press. False for a second half that must do nothing.</summary>
    public static bool Counts(Vector2 place)
    {
        if (IsLost(place))
        {
            if (IsTargetGone(place)) Prolong();
            return false;
        }

        Begin(place);
        return true;
    }

    /// <summary>See <see cref="Input.SpendClick"/>.</summary>
    public static void Spend() => isSpent = true;

    /// <summary>Whether a press there is a second half that must do nothing.</summary>
    public static bool IsLost(Vector2 place) => IsEcho(place) && (isSpent || IsTargetGone(place));

    public static void Reset()
    {
        first = default;
        end = float.MinValue;
        isSpent = false;
    }

    static void Begin(Vector2 place)
    {
        var hit = UIInput.TopHit(place);
        first = (Clock.RealTime, place, WindowOf(hit), Receivers.Nearest<IClickHandler>(hit));
        end = first.Time + Seconds;
        isSpent = false;
    }

    /// <summary>Another click as soon after this one is lost, too. But who goes on clicking is heard again.</summary>
    static void Prolong()
    {
        float latest = first.Time + 2 * Seconds;
        end = Math.Min(Clock.RealTime + Seconds, latest);
    }

    static bool IsEcho(Vector2 place) => Clock.RealTime < end && !UIInput.IsDrag(first.Place, place);

    static bool IsTargetGone(Vector2 place) =>
        WindowOf(UIInput.TopHit(place)) != first.Window || first.Button.Alive is { IsActiveInScene: false };

    static Canvas? WindowOf(SceneObject? hit) => hit?.FindAbove<Canvas>()?.Root;
}
