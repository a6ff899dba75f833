namespace DeepUI;

/// <summary>A popup's transitions. Each calls back when it has finished, unless another one has replaced it.</summary>
public interface IPopupAnimation
{
    void Open(Action<BasePopup> callback);

    void Show(Action<BasePopup> callback);

    void Hide(Action<BasePopup> callback);

    void Close(Action<BasePopup> callback);

    /// <summary>Called before a popup that has already been started is displayed.</summary>
    void Reset() { }

    /// <summary>Called instead of <see cref="Reset"/> if a covered layer reappears before the one above it closes.</summary>
    void End() { }

    void RePlay() { }

    void ResetAnimTime(float time) { }
}

/// <summary>A transition that its popup updates every frame.</summary>
public interface IPopupTimedAnimation : IPopupAnimation
{
    void Update(float deltaTime);
}
