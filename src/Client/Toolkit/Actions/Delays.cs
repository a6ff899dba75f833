namespace UI;

static class Delays
{
    /// <summary>
    /// Calls back after a delay, unless the owner has been destroyed. Uses real time, so a paused battle doesn't delay it.
    /// </summary>
    public static Tween After(this SceneObject owner, float seconds, Action action) =>
        Tween.Run(owner, seconds, _ => { }).Unscaled().OnEnd(action);
}
