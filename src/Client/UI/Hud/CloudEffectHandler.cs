namespace UI;

/// <summary>
/// Two banks of clouds that hide a change of scene. They open once the player's stage is known and the ground has loaded, but the wait for
/// the ground is limited.
/// </summary>
public sealed class CloudEffectHandler : Component
{
    const float OpenSeconds = 2, CloseSeconds = 1;
    const float PollSeconds = .1f;
    const int MaxGroundPolls = 30;

    public Transform _topRight, _bottomLeft;

    /// <summary>Positions of the clouds while they cover the screen.</summary>
    public Transform _originTopRight, _originBottomLeft;

    /// <summary>Positions of the clouds while the screen is free.</summary>
    public Transform _cornerTopRight, _cornerBottomLeft;

    /// <summary>When to check again whether the clouds can open; null if they aren't waiting to open.</summary>
    float? nextPoll;
    int groundPolls;
    Action? whenFree, whenCovered;
    Tween? drift;

    public Canvas Canvas => SceneObject.Get<Canvas>();

    static bool IsGroundLoading => Skeln.Map.Land.IsLoading || AreWoodsLoading || UIGameChapter.IsLandLoading;

    static bool AreWoodsLoading =>
        WorldSwitchMgr.I.IsMapShown && Skeln.Map.Map.currentMap?.frontLayer?.layerView is { IsComplete: false };

    /// <summary>Starts with a covered screen.</summary>
    /// <param name="action">Runs when the clouds have opened.</param>
    public void PlayCloudEffect(Action? action)
    {
        drift?.Kill();
        InitEndCallback(action);
        Place(openness: 0);
        groundPolls = 0;
        nextPoll = Clock.Time + PollSeconds;
    }

    /// <summary>Covers the screen first.</summary>
    /// <param name="action">Runs when the clouds have opened again.</param>
    /// <param name="actionInternal">Runs while the screen is covered.</param>
    public void PlayCloudEffectHideOpen(Action? action, Action? actionInternal)
    {
        drift?.Kill();
        nextPoll = null;
        InitEndCallback(action);
        SetInternalCallback(actionInternal);
        Place(openness: 1);
        drift = Tween.Run(this, CloseSeconds, closed => Place(1 - closed)).OnEnd(OnCovered);
    }

    public void InitEndCallback(Action? callback) => whenFree = callback;

    public void SetInternalCallback(Action? callback) => whenCovered = callback;

    public void EndCallback()
    {
        var ended = whenFree;
        whenFree = null;
        ended?.Invoke();
    }

    public void EndInternalCallback()
    {
        var ended = whenCovered;
        whenCovered = null;
        ended?.Invoke();
    }

    protected override void OnUpdate()
    {
        // The message that the connection is lost must never be hidden.
        if (!GameServer.IsConnected)
        {
            SceneObject.Active = false;
            return;
        }

        if (nextPoll == null || Clock.Time < nextPoll) return;

        nextPoll += PollSeconds;
        if (!LAdventure.I.IsAdventureAckBack) return;

        if (IsGroundLoading)
        {
            groundPolls++;
            if (groundPolls < MaxGroundPolls) return;
        }

        nextPoll = null;
        drift = Tween.Run(this, OpenSeconds, Place).OnEnd(OnFree);
    }

    void Place(float openness)
    {
        _topRight.LocalPosition = Vector3.Lerp(_originTopRight.LocalPosition, _cornerTopRight.LocalPosition, openness);
        _bottomLeft.LocalPosition = Vector3.Lerp(_originBottomLeft.LocalPosition, _cornerBottomLeft.LocalPosition, openness);
    }

    void OnCovered()
    {
        EndInternalCallback();
        PlayCloudEffect(whenFree);
    }

    void OnFree()
    {
        SceneObject.Active = false;
        ShopMgr.I.CheckLoginOpenPanel();
        EndCallback();
    }
}
