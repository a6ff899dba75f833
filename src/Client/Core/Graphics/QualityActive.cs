namespace Skeln;

/// <summary>Permanently disables the listed components below a certain quality tier, or the whole object if none are listed.</summary>
public sealed class QualityActive : Component
{
    public GameQuality.RenderQuality m_RenderQuality;
    public Component[] m_Behaviours = [];

    protected override void OnStart()
    {
        GameQuality.QualityChanged += Check;
        Check();
    }

    protected override void OnDestroy() => GameQuality.QualityChanged -= Check;

    void Check()
    {
        if (GameQuality.Quality >= (int)m_RenderQuality) return;

        if (m_Behaviours.Length == 0) SceneObject.Active = false;
        foreach (var behaviour in m_Behaviours) behaviour.Alive?.Enabled = false;
    }
}
