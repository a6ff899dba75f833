namespace DeepUI;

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

    public override void Reset()
    {
        base.Reset();
        rootAnimator.Enabled = true;
    }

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
