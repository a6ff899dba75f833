namespace Skeln.Map;

/// <summary>Accompanies transitions between the terrain's levels of detail, for example with a fade.</summary>
public interface IGroundLayerLODSwitchTransitionHandler
{
    void OnDestroy();

    /// <param name="forceToCameraHeight">The target height of a forced transition; 0 for other transitions.</param>
    void OnStartTransition(int lastLOD, int curLOD, float forceToCameraHeight, Vector3 newViewCenter);

    void OnFinishTransition(int lastLOD, int curLOD, float forceToCameraHeight);

    /// <summary>Called every frame while the transition is running, to show its progress.</summary>
    /// <returns>Whether the transition is finished. Only used if <see cref="GetTransitionDuration"/> is 0.</returns>
    bool UpdateTransition(int lastLOD, int curLOD, float percentage);

    /// <summary>In seconds; 0 if <see cref="UpdateTransition"/> decides when the transition ends.</summary>
    float GetTransitionDuration();
}

/// <summary>Runs one transition at a time and notifies the handler.</summary>
public sealed class BlendTerrainLODTransition
{
    readonly Ticker transitionTicker = new();

    /// <summary>The target height of a forced transition; 0 if it was started by the camera.</summary>
    float forceToCameraHeight;

    public int startLOD { get; private set; }
    public int endLOD { get; private set; }
    public bool started { get; private set; }

    /// <summary>Whether another transition follows, in the opposite direction.</summary>
    public bool IsReversed { get; private set; }

    public IGroundLayerLODSwitchTransitionHandler? lodSwitchHandler { get; set; }

    /// <summary>Whether the camera can start transitions. Has no effect on forced ones.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>An additional camera height at which a transition starts, regardless of the level; 0 for none.</summary>
    public float lodSwitchHeight { get; set; }

    /// <summary>Whether transitions currently depend on the camera height. A forced transition ignores it.</summary>
    public bool FollowsCamera => IsEnabled && lodSwitchHandler != null && forceToCameraHeight == 0;

    /// <summary>Does nothing without a handler.</summary>
    /// <param name="forceToCameraHeight">0 for a transition that is started by the camera.</param>
    public void Start(int start, int end, float forceToCameraHeight, Vector3 newViewCenter)
    {
        if (lodSwitchHandler == null) return;

        startLOD = start;
        endLOD = end;
        this.forceToCameraHeight = forceToCameraHeight;
        IsReversed = false;
        started = true;
        lodSwitchHandler.OnStartTransition(start, end, forceToCameraHeight, newViewCenter);
        transitionTicker.Start(lodSwitchHandler.GetTransitionDuration());
    }

    /// <summary>Notes that the camera has turned back. A second call cancels the first.</summary>
    public void Reverse() => IsReversed = !IsReversed;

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
