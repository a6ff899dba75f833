namespace Skeln;

/// <summary>
/// The framework's own frame callbacks, driven by <see cref="EntranceMgr"/>. Unlike <see cref="FrameUpdateMgr"/> it runs before the
/// game's modules are up, removes at once, and spreads the calls of each second over its frames.
/// </summary>
public static class FrameUpdateRegistry
{
    public const float IntervalLabelUpdate = LabelCycle.Seconds;
    public const int NumLabel = LabelCycle.Labels;

    static readonly DeltaTimeUpdateController m_UpdateController = new(), m_LateUpdateController = new();
    static readonly IntervalUpdateController m_PerSecondUpdateController = new(1);
    static readonly LabelUpdateController m_LabelUpdateController = new();
    static float m_TimerLabelUpdate;
    static int m_CurrentLabel;

    public static void RegisterUpdate(object listener, Action<float> handler) => m_UpdateController.AddAction(listener, handler);
    public static void UnregisterUpdate(object listener) => m_UpdateController.RemoveAction(listener);

    public static void RegisterLateUpdate(object listener, Action<float> handler) => m_LateUpdateController.AddAction(listener, handler);
    public static void UnregisterLateUpdate(object listener) => m_LateUpdateController.RemoveAction(listener);

    /// <summary>The handler gets the alpha of an alternating label and which of its two contents to show.</summary>
    public static void RegisterLabelUpdate(object listener, Action<float, int> handler) =>
        m_LabelUpdateController.AddAction(listener, handler);

    public static void UnregisterLabelUpdate(object listener) => m_LabelUpdateController.RemoveAction(listener);

    /// <summary>The handler gets the game time since its last call.</summary>
    public static void RegisterPerSecondUpdate(object listener, Action<float> handler) =>
        m_PerSecondUpdateController.AddAction(listener, handler);

    public static void UnregisterPerSecondUpdate(object listener) => m_PerSecondUpdateController.RemoveAction(listener);

    public static void Update(float deltaTime)
    {
        m_UpdateController.DeltaTime = deltaTime;
        m_UpdateController.Perform();
        m_PerSecondUpdateController.DeltaTime = deltaTime;
        m_PerSecondUpdateController.Perform();
        UpdateLabel(deltaTime);
    }

    public static void LateUpdate(float deltaTime)
    {
        m_LateUpdateController.DeltaTime = deltaTime;
        m_LateUpdateController.Perform();
    }

    static void UpdateLabel(float deltaTime)
    {
        m_TimerLabelUpdate += deltaTime;
        if (m_TimerLabelUpdate >= IntervalLabelUpdate) (m_TimerLabelUpdate, m_CurrentLabel) = (0, LabelCycle.Next(m_CurrentLabel));

        m_LabelUpdateController.DeltaTime = LabelCycle.Fade(m_TimerLabelUpdate);
        m_LabelUpdateController.CurrentLabel = m_CurrentLabel;
        m_LabelUpdateController.Perform();
    }
}
