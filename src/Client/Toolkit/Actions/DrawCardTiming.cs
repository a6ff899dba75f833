namespace UI;

static class DrawCardTiming
{
    /// <summary>On real time, since a draw may be shown over a paused battle.</summary>
    public static Tween After(this SceneObject owner, float seconds, Action action) =>
        Tween.Run(owner, seconds, _ => { }).Unscaled().OnEnd(action);
}
