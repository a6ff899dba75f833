namespace DeepUI;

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
