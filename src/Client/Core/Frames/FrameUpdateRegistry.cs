namespace Skeln;

/// <summary>
/// Frame callbacks driven by <see cref="EntranceMgr"/>. Unlike <see cref="FrameUpdateMgr"/>, this class runs before the game's modules have
/// started, removes callbacks immediately, and spreads the once-per-second calls over several frames.
/// </summary>
public static class FrameUpdateRegistry
{
    public const float IntervalLabelUpdate = LabelCycle.Seconds;
    public const int NumLabel = LabelCycle.Labels;

    static readonly DeltaTimeUpdateController updateController = new();
    static readonly DeltaTimeUpdateController lateUpdateController = new();
    static readonly IntervalUpdateController perSecondUpdateController = new(1);
    static readonly LabelUpdateController labelUpdateController = new();
    static readonly LabelCycle labels = new();

    public static void RegisterUpdate(object listener, Action<float> handler) => updateController.AddAction(listener, handler);
    public static void UnregisterUpdate(object listener) => updateController.RemoveAction(listener);

    public static void RegisterLateUpdate(object listener, Action<float> handler) => lateUpdateController.AddAction(listener, handler);
    public static void UnregisterLateUpdate(object listener) => lateUpdateController.RemoveAction(listener);

    /// <summary>For labels that alternate between two contents. The handler gets the alpha and the index of the current content.</summary>
    public static void RegisterLabelUpdate(object listener, Action<float, int> handler) =>
        labelUpdateController.AddAction(listener, handler);

    public static void UnregisterLabelUpdate(object listener) => labelUpdateController.RemoveAction(listener);

    /// <summary>The handler gets the game time since its last call or, at first, since its registration.</summary>
    public static void RegisterPerSecondUpdate(object listener, Action<float> handler) =>
        perSecondUpdateController.AddAction(listener, handler);

    public static void UnregisterPerSecondUpdate(object listener) => perSecondUpdateController.RemoveAction(listener);

    public static void Update(float deltaTime)
    {
        updateController.DeltaTime = deltaTime;
        updateController.Perform();
        perSecondUpdateController.DeltaTime = deltaTime;
        perSecondUpdateController.Perform();
        UpdateLabel(deltaTime);
    }

    public static void LateUpdate(float deltaTime)
    {
        lateUpdateController.DeltaTime = deltaTime;
        lateUpdateController.Perform();
    }

    static void UpdateLabel(float deltaTime)
    {
        labels.Advance(deltaTime);
        labelUpdateController.DeltaTime = labels.Alpha;
        labelUpdateController.CurrentLabel = labels.Label;
        labelUpdateController.Perform();
    }
}
