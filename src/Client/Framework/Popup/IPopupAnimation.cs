namespace DeepUI;

/// <summary>A popup's transitions. Each calls back when it has finished, unless another one has replaced it.</summary>
public interface IPopupAnimation
{
    void Open(Action<BasePopup> callback);

    void Show(Action<BasePopup> callback);

    void Hide(Action<BasePopup> callback);

    void Close(Action<BasePopup> callback);

    /// <summary>Runs before the popup is displayed again.</summary>
    void Reset() { }

    /// <summary>Runs before a covered layer becomes visible again.</summary>
    void End() { }

    void RePlay() { }

    void ResetAnimTime(float time) { }
}

/// <summary>A transition that its popup updates every frame.</summary>
public interface IPopupTimedAnimation : IPopupAnimation
{
    void Update(float deltaTime);
}
