namespace UI;

/// <summary>The pauses between the steps of a draw.</summary>
static class DrawCardTiming
{
    /// <summary>Runs on real time, since a draw may be shown over a paused battle.</summary>
    public static Tween After(this SceneObject owner, float seconds, Action action) =>
        Tween.Run(owner, seconds, _ => { }).Unscaled().OnEnd(action);
}
