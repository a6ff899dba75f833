namespace DeepUI;

/// <summary>Opens with a clip and may close with one.</summary>
public abstract class ClipPopupAnimation(BasePopup popup) : TimedPopupAnimation(popup)
{
    public override void Open(Action<BasePopup> callback) => FinishAfter(AnimPlay(opening: true), callback);

    public override void Show(Action<BasePopup> callback) => Finish(callback);

    public override void Hide(Action<BasePopup> callback) => Finish(callback);

    public override void Close(Action<BasePopup> callback)
    {
        if (Popup.PopCloseAnim)
            FinishAfter(AnimPlay(opening: false), callback);
        else
            Finish(callback);
    }

    /// <summary>Starts the clip and returns its length in seconds; 0 if there is none.</summary>
    protected abstract float AnimPlay(bool opening);
}
