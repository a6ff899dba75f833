namespace Skeln.Map;

/// <summary>Accompanies the ground's change to its last level and back, for instance with a fade.</summary>
public interface IGroundLayerLODSwitchTransitionHandler
{
    void OnDestroy();

    /// <param name="forceToCameraHeight">The height to which a forced change leads; 0 for other changes.</param>
    void OnStartTransition(int lastLOD, int curLOD, float forceToCameraHeight, Vector3 newViewCenter);

    void OnFinishTransition(int lastLOD, int curLOD, float forceToCameraHeight);

    /// <returns>Whether the transition is over. Only asked for if <see cref="GetTransitionDuration"/> is 0.</returns>
    bool UpdateTransition(int lastLOD, int curLOD, float percentage);

    /// <summary>In seconds; 0 to end when <see cref="UpdateTransition"/> says so.</summary>
    float GetTransitionDuration();
}

/// <summary>Runs one transition at a time, and tells the handler.</summary>
public sealed class BlendTerrainLODTransition
{
    readonly Ticker transitionTicker = new();

    public int startLOD { get; private set; }
    public int endLOD { get; private set; }
    public bool started { get; private set; }

    /// <summary>The height to which a forced transition leads; 0 for others, and while there is none.</summary>
    public float forceToCameraHeight { get; private set; }

    /// <summary>Whether the camera has gone back to the old level meanwhile.</summary>
    public bool hasTurnedBack { get; private set; }

    public IGroundLayerLODSwitchTransitionHandler? lodSwitchHandler { get; set; }

    public void Start(int start, int end, float forceToCameraHeight, Vector3 newViewCenter)
    {
        startLOD = start;
        endLOD = end;
        started = true;
        this.forceToCameraHeight = forceToCameraHeight;
        hasTurnedBack = false;
        if (lodSwitchHandler == null) return;

        lodSwitchHandler.OnStartTransition(start, end, forceToCameraHeight, newViewCenter);
        transitionTicker.Start(lodSwitchHandler.GetTransitionDuration());
    }

    /// <returns>Whether the transition is over.</returns>
    public bool Update()
    {
        if (lodSwitchHandler == null) return true;

        bool hasDuration = lodSwitchHandler.GetTransitionDuration() > 0;
        bool isTimeUp = hasDuration && transitionTicker.Update(Clock.Delta);
        bool handlerIsDone = lodSwitchHandler.UpdateTransition(startLOD, endLOD, transitionTicker.percentage);
        bool finished = hasDuration ? isTimeUp : handlerIsDone;
        if (!finished) return false;

        lodSwitchHandler.OnFinishTransition(startLOD, endLOD, forceToCameraHeight);
        started = false;
        forceToCameraHeight = 0;
        return true;
    }

    /// <summary>Called whenever the camera passes the limit between the two levels again.</summary>
    public void TurnBack() => hasTurnedBack = !hasTurnedBack;

    public void OnDestroy() => lodSwitchHandler?.OnDestroy();
}
