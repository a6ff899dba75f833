namespace Script.UI;

/// <summary>
/// Plays the clips of the animation on the same node forwards or backwards, and reports when they have ended. With unscaled time, they also
/// play while the game is paused.
/// </summary>
public sealed class AnimationController : Component
{
    public enum Direction { Reverse = -1, Toggle, Forward }

    public bool unscaledTime;

    /// <summary>Called each time a clip started here ends. <see cref="Play"/> removes it.</summary>
    public Action? onFinished;

    Direction lastDirection;
    bool notify;

    public bool isPlaying => mAnim.IsPlaying;
    public float realDeltaTime => unscaledTime ? Clock.RealDelta : Clock.Delta;

    Animation mAnim => field = field.Alive ?? SceneObject.Get<Animation>();

    /// <summary>An empty name selects the first clip. Does nothing if the object is hidden.</summary>
    public static AnimationController? Play(Animation anim, string clipName, bool unscaled, Direction playDirection = Direction.Forward)
    {
        if (!anim.SceneObject.IsActiveInScene) return null;

        var controller = anim.SceneObject.GetOrAdd<AnimationController>();
        controller.onFinished = null;
        controller.unscaledTime = unscaled;
        controller.Finish();
        controller.PlayAnimation(clipName, playDirection);
        return controller;
    }

    /// <summary>If the clip is already playing, it continues from its current position in the given direction.</summary>
    public void PlayAnimation(string clipName, Direction playDirection)
    {
        if (playDirection == Direction.Toggle)
            playDirection = lastDirection == Direction.Forward ? Direction.Reverse : Direction.Forward;

        var clip = clipName == "" ? mAnim.Clips.FirstOrDefault() : mAnim.Find(clipName);
        if (clip == null) return;

        clip.Speed = Math.Abs(clip.Speed) * (int)playDirection;
        if (!clip.IsPlaying) clip.Time = playDirection == Direction.Reverse ? clip.Length : 0;
        mAnim.Enabled = true;
        mAnim.Unscaled = unscaledTime;
        lastDirection = playDirection;
        notify = true;
        mAnim.Play(clip.Name);
    }

    /// <summary>Jumps to the end of the current clip.</summary>
    public void Finish() => JumpTo(end: true);

    /// <summary>Jumps back to the beginning of the current clip.</summary>
    public void Reset() => JumpTo(end: false);

    protected override void OnLateUpdate()
    {
        if (!notify || isPlaying) return;

        notify = false;
        onFinished?.Invoke();
    }

    void JumpTo(bool end)
    {
        bool isForward = lastDirection != Direction.Reverse;
        bool toLastFrame = end == isForward;
        foreach (var clip in mAnim.Clips)
            if (clip.IsPlaying) clip.Time = toLastFrame ? clip.Length : 0;
        mAnim.ApplyPose();
        if (end) mAnim.Stop();
    }
}
