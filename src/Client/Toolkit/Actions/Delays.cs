namespace UI;

static class Delays
{
    /// <summary>
    /// Calls back after some seconds, unless the owner has gone. They are real ones, so a paused battle holds nothing up.
    /// </summary>
    public static Tween After(this SceneObject owner, float seconds, Action action) =>
        Tween.Run(owner, seconds, _ => { }).Unscaled().OnEnd(action);
}
