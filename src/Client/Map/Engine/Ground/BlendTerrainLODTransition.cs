namespace Skeln.Map;

/// <summary>Accompanies the ground's change to its last level and back, for instance with a fade.</summary>
public interface IGroundLayerLODSwitchTransitionHandler
{
    void OnDestroy();

    /// <param name="forceToCameraHeight">The height to which a forced change leads; 0 for other changes.</param>
    void OnStartTransition(int lastLOD, int curLOD, float forceToCameraHeight, Vector3 newViewCenter);

    void OnFinishTransition(int lastLOD, int curLOD, float forceToCameraHeight);

    /// <summary>Called each frame while the transition runs, to show how far it is.</summary>
    /// <returns>Whether the transition is over. Counts only if <see cref="GetTransitionDuration"/> is 0.</returns>
    bool UpdateTransition(int lastLOD, int curLOD, float percentage);

    /// <summary>In seconds; 0 to end when <see cref="UpdateTransition"/> says so.</summary>
    float GetTransitionDuration();
}

/// <summary>Runs one transition at a time, and tells the handler.</summary>
public sealed class BlendTerrainLODTransition
{
    readonly Ticker transitionTicker = new();

    /// <summary>The height to which the running transition was forced; 0 if the camera has begun it.</summary>
    float forceToCameraHeight;

    public int startLOD { get; private set; }
    public int endLOD { get; private set; }
    public bool started { get; private set; }

    /// <summary>Whether the camera has gone back to the first level since the transition began.</summary>
    public bool HasTurnedBack { get; private set; }

    public IGroundLayerLODSwitchTransitionHandler? lodSwitchHandler { get; set; }

    /// <summary>Whether the camera may begin transitions. They can be forced all the same.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>A height at which the camera begins one whatever the level; 0 for none.</summary>
    public float lodSwitchHeight { get; set; }

    /// <summary>Whether it matters now how high the camera is. A forced transition goes its own way.</summary>
    public bool FollowsCamera => IsEnabled && lodSwitchHandler != null && forceToCameraHeight == 0;

    /// <summary>Does nothing without a handler.</summary>
    /// <param name="forceToCameraHeight">0 for a transition that the camera begins.</param>
    public void Start(int start, int end, float forceToCameraHeight, Vector3 newViewCenter)
    {
        if (lodSwitchHandler == null) return;

        startLOD = start;
        endLOD = end;
        this.forceToCameraHeight = forceToCameraHeight;
        HasTurnedBack = false;
        started = true;
        lodSwitchHandler.OnStartTransition(start, end, forceToCameraHeight, newViewCenter);
        transitionTicker.Start(lodSwitchHandler.GetTransitionDuration());
    }

    /// <summary>Called when the camera changes to the other of the two levels while the transition runs.</summary>
    public void TurnBack() => HasTurnedBack = !HasTurnedBack;

    /// <returns>Whether the transition has just ended.</returns>
    public bool Update()
    {
        if (lodSwitchHandler == null || !started) return false;

        bool hasDuration = lodSwitchHandler.GetTransitionDuration() > 0;
        bool isTimeUp = hasDuration && transitionTicker.Update(Clock.Delta);
        bool handlerIsDone = lodSwitchHandler.UpdateTransition(startLOD, endLOD, transitionTicker.percentage);
        bool finished = hasDuration ? isTimeUp : handlerIsDone;
        if (!finished) return false;

        lodSwitchHandler.OnFinishTransition(startLOD, endLOD, forceToCameraHeight);
        forceToCameraHeight = 0;
        started = false;
        return true;
    }

    public void OnDestroy() => lodSwitchHandler?.OnDestroy();
}
