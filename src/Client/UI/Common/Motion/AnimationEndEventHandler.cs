namespace Script.Utils;

/// <summary>Reports when the named clips of an animator or an animation have reached their end.</summary>
public sealed class AnimationEndEventHandler : Component
{
    public Animator? animator;
    public Animation? animation;

    /// <summary>The names of the clips that it watches.</summary>
    public string[] animationClips = [];

    /// <summary>The share of a clip's length at which it counts as ended.</summary>
    public float endTimeScale = 1;

    /// <summary>Seconds that have to pass beyond that.</summary>
    public float delayTime;

    Action<string>? endAction;
    string? reportedClip;

    /// <summary>The clip of the animation that was playing last.</summary>
    ClipState? lastClip;

    /// <summary>The action gets the clip's name.</summary>
    public void SetEndAction(Action<string>? action) => endAction = action;

    public void OnAnimationEndEvent(string value) => endAction?.Invoke(value);

    protected override void OnDisable() => lastClip = null;

    // Watches the time instead of adding events to the clips, since all windows share those.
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
