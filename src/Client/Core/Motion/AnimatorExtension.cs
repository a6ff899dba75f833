/// <summary>Controls an animator, and calls back when its state has finished playing, unless the animator is destroyed first.</summary>
public static class AnimatorExtension
{
    public static void SetTrigger(this Animator animator, string name, Action? action)
    {
        animator.Trigger(name);
        animator.OnOver(action);
    }

    public static void SetBool(this Animator animator, string name, bool value, Action? action)
    {
        animator.SetBool(name, value);
        animator.OnOver(action);
    }

    public static void Play(this Animator animator, string name, Action? action)
    {
        animator.Play(name);
        animator.OnOver(action);
    }

    /// <summary>Rewinds the animator first.</summary>
    public static void Play(this Animator animator, string name, int layer, float normalizedTime, Action? action)
    {
        animator.Rewind();
        animator.Play(name, layer, normalizedTime);
        animator.OnOver(action, layer);
    }

    public static void OnOver(this Animator animator, Action? action, int layer = 0) =>
        AnimatorPlayCall.I.OnIsPlayOver(animator, layer, action);
}

/// <summary>Detects the end of animations for <see cref="AnimatorExtension"/>.</summary>
public sealed class AnimatorPlayCall : SingletonSceneScript<AnimatorPlayCall>
{
    /// <summary>Pending callbacks.</summary>
    readonly List<AnimatorPlayCallParam> waiting = [];

    readonly record struct AnimatorPlayCallParam(Animator Animator, int Layer, Action Action, int Frame);

    public static AnimatorPlayCall I => Instance;

    public void OnIsPlayOver(Animator animator, int layer, Action? action)
    {
        if (action != null) waiting.Add(new(animator, layer, action, Clock.Frame));
    }

    protected override void OnDestroy() => CleanInstance();

    // The animator only enters the new state when it is next updated. So check late in the frame, and not in the frame of the request.
    protected override void OnLateUpdate()
    {
        for (int i = 0; i < waiting.Count; i++)
        {
            var (animator, layer, action, frame) = waiting[i];
            bool isPlaying = animator != null && (frame == Clock.Frame || animator.Current(layer).Time < 1);
            if (isPlaying) continue;

            waiting.RemoveAt(i--);
            if (animator != null) action();
        }
    }
}
