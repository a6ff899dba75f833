namespace Script.Utils;

/// <summary>Reports when certain clips of an animator or animation end.</summary>
public sealed class AnimationEndEventHandler : Component
{
    public Animator? animator;
    public Animation? animation;

    /// <summary>Names of the clips to watch.</summary>
    public string[] animationClips = [];

    /// <summary>Fraction of its length at which a clip counts as ended.</summary>
    public float endTimeScale = 1;

    /// <summary>Additional seconds to wait after that, but at most until the end of the clip.</summary>
    public float delayTime;

    Action<string>? endAction;
    string? reportedClip;

    /// <summary>The clip that the animation played last.</summary>
    ClipState? lastClip;

    /// <summary>The action gets the clip's name.</summary>
    public void SetEndAction(Action<string>? action) => endAction = action;

    public void OnAnimationEndEvent(string value) => endAction?.Invoke(value);

    protected override void OnDisable() => lastClip = null;

    // Check the time instead of adding events to the clips, which other objects may share.
    protected override void OnLateUpdate()
    {
        lastClip = FirstPlaying() ?? lastClip;
        var (name, time, length) = Progress();
        float end = Math.Min(length, delayTime + length * endTimeScale);
        if (name == null || time < end)
        {
            reportedClip = null;
        }
        else if (name != reportedClip && animationClips.Contains(name))
        {
            reportedClip = name;
            OnAnimationEndEvent(name);
        }
    }

    (string? Name, float Time, float Length) Progress()
    {
        if (animator != null)
        {
            var state = animator.Current();
            return (state.Name, state.Time * state.Length, state.Length);
        }

        if (lastClip == null) return default;

        // A clip that has ended is back at 0.
        return (lastClip.Name, lastClip.IsPlaying ? lastClip.Time : lastClip.Length, lastClip.Length);
    }

    ClipState? FirstPlaying()
    {
        if (animation == null) return null;

        for (int i = 0; i < animation.Clips.Count; i++)
            if (animation.Clips[i].IsPlaying) return animation.Clips[i];
        return null;
    }
}
