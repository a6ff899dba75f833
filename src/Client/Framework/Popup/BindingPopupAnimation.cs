namespace DeepUI;

/// <summary>Plays the template's clips: the first to open, the second to close. A single clip is played backwards to close.</summary>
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
