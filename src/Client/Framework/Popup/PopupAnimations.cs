namespace DeepUI;

/// <summary>A popup's transitions. Each calls back exactly once, when it has finished.</summary>
public interface IPopupAnimation
{
    void Open(Action<BasePopup> callback);

    void Show(Action<BasePopup> callback);

    void Hide(Action<BasePopup> callback);

    void Close(Action<BasePopup> callback);

    /// <summary>Runs before the popup is displayed again.</summary>
    void Reset() { }

    /// <summary>Runs before a layer comes back from under another.</summary>
    void End() { }

    void RePlay() { }

    void ResetAnimTime(float time) { }
}

public interface IPopupTimedAnimation : IPopupAnimation
{
    void Update(float deltaTime);
}

/// <summary>Opens with a clip and may close with one, on real time: the popup works while the game is paused.</summary>
public abstract class ClipPopupAnimation(BasePopup popup) : IPopupTimedAnimation
{
    Action<BasePopup>? pendingCallback;
    float endTime;

    public void Open(Action<BasePopup> callback) => Wait(AnimPlay(opening: true), callback);

    public void Show(Action<BasePopup> callback) => callback(popup);

    public virtual void Hide(Action<BasePopup> callback)
    {
        pendingCallback = null;
        callback(popup);
    }

    public void Close(Action<BasePopup> callback)
    {
        pendingCallback = null;
        if (popup.PopCloseAnim)
            Wait(AnimPlay(opening: false), callback);
        else
            callback(popup);
    }

    public virtual void Reset() { }

    public virtual void RePlay() { }

    public void Update(float deltaTime)
    {
        if (pendingCallback is not { } callback || Clock.RealTime < endTime) return;

        pendingCallback = null;
        callback(popup);
    }

    /// <summary>Starts the clip and gives its length.</summary>
    protected abstract float AnimPlay(bool opening);

    void Wait(float seconds, Action<BasePopup> callback)
    {
        endTime = Clock.RealTime + seconds;
        pendingCallback = callback;
    }
}

/// <summary>Plays the template's clips: the first opens, the second closes, and a single one closes backward.</summary>
public sealed class BindingPopupAnimation : ClipPopupAnimation
{
    readonly Animation rootAnimation;

    public BindingPopupAnimation(BasePopup popup) : base(popup)
    {
        rootAnimation = popup.SceneObject.FindBelow<Animation>().Alive
            ?? throw new InvalidOperationException("Missing Animation Component For Binding Popup Animation");
        rootAnimation.PlayOnEnable = false;
        rootAnimation.Unscaled = true;
    }

    protected override float AnimPlay(bool opening)
    {
        var clips = rootAnimation.Clips;
        if (clips.Count == 0) return 0;

        bool backward = !opening && clips.Count == 1;
        var clip = clips[opening || backward ? 0 : 1];
        rootAnimation.Play(clip.Name);
        clip.Speed = backward ? -1 : 1;
        clip.Time = backward ? clip.Length : 0;
        return clip.Length;
    }
}

/// <summary>Plays the states that are named like the animator's first and second clip.</summary>
public sealed class BindingPopupAnimator : ClipPopupAnimation
{
    readonly Animator rootAnimator;

    public BindingPopupAnimator(BasePopup popup) : base(popup)
    {
        rootAnimator = popup.SceneObject.FindBelow<Animator>().Alive
            ?? throw new InvalidOperationException("Missing Animator Component For Binding Popup Animator");
        rootAnimator.Unscaled = true;
    }

    public override void Hide(Action<BasePopup> callback)
    {
        rootAnimator.Enabled = false;
        base.Hide(callback);
    }

    public override void Reset() => rootAnimator.Enabled = true;

    public override void RePlay() => AnimPlay(opening: true);

    protected override float AnimPlay(bool opening)
    {
        rootAnimator.Enabled = true;
        var clip = rootAnimator.Controller.Alive?.Clips.ElementAtOrDefault(opening ? 0 : 1);
        if (clip == null) return 0;

        rootAnimator.Speed = 1;
        rootAnimator.Play(clip.Name);
        return clip.Length;
    }
}
