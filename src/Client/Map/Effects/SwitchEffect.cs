namespace Skeln;

/// <summary>Veils a change of view on the camera beside it: a coarse picture of the old view fades in, then the live one comes back.</summary>
public sealed class SwitchEffect : Component
{
    const int Coarseness = 8;

    /// <summary>Draws the old view.</summary>
    public Camera? m_CurrentCamera;

    /// <summary>The strength over the progress, on the way up and on the way down.</summary>
    public Curve m_CurrentCurve = new(new(0, 0), new(1, 1)), m_NextCurve = new(new(0, 0), new(1, 1));

    /// <summary>Progress a second up and down, and the progress at which it turns.</summary>
    public float m_fCurrnetStep = 1, m_fNextStep = 1, m_fCurrentCeiling = .15f;

    Material? m_Material;

    /// <summary>Kept only on the way up.</summary>
    RenderTexture? m_RenderTexture;
    float m_fStrength;

    public void BlitTwoScreenshot()
    {
        Release();
        m_RenderTexture = RenderTexture.Rent(Screen.Width / Coarseness, Screen.Height / Coarseness, depthBits: 24);
        Enabled = false;
        if (m_CurrentCamera != null)
        {
            m_CurrentCamera.Target = m_RenderTexture;
            m_CurrentCamera.Render();
            m_CurrentCamera.Target = null;
        }

        m_fStrength = 0;
        Enabled = true;
    }

    protected override void OnEnable() => SceneObject.Get<Camera>().Rendered += OnRendered;

    protected override void OnDisable() => SceneObject.Find<Camera>()?.Rendered -= OnRendered;

    protected override void OnDestroy() => Release();

    void OnRendered(RenderTexture live, RenderTexture screen)
    {
        bool isRising = m_RenderTexture != null;
        m_fStrength += (isRising ? m_fCurrnetStep : -m_fNextStep) * Clock.Delta;
        m_Material = m_Material.Alive ?? new Material(Shader.Find("Shaders/SwitchShader")!);
        m_Material.Values.Set("_Tex", m_RenderTexture.Alive ?? live);
        m_Material.Values.Set("_Strength", (isRising ? m_CurrentCurve : m_NextCurve).At(m_fStrength));
        live.CopyTo(screen, m_Material);

        if (m_fStrength >= m_fCurrentCeiling) Release();
        if (m_fStrength < 0) Enabled = false;
    }

    void Release()
    {
        m_RenderTexture.Alive?.Return();
        m_RenderTexture = null;
    }
}
