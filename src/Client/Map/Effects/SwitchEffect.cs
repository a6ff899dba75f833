namespace Skeln;

/// <summary>
/// Transition between two views: a low-resolution screenshot of the old view fades in over the camera's picture, until the live view
/// replaces it. The game doesn't use it.
/// </summary>
public sealed class SwitchEffect : Component
{
    const int DownscaleFactor = 8;

    /// <summary>Draws the old view.</summary>
    public Camera? m_CurrentCamera;

    /// <summary>Opacity of the screenshot while it fades in, by progress.</summary>
    public Curve m_CurrentCurve = new(new(0, 0), new(1, 1));

    /// <summary>
    /// The same for the time after the fade-in. It has no visible effect, since the live view is then blended with itself.
    /// </summary>
    public Curve m_NextCurve = new(new(0, 0), new(1, 1));

    /// <summary>Increase of the progress per second while the screenshot fades in.</summary>
    public float m_fCurrnetStep = 1;

    /// <summary>Decrease of the progress per second after the fade-in. The effect ends below 0.</summary>
    public float m_fNextStep = 1;

    /// <summary>The progress at which the live view replaces the screenshot.</summary>
    public float m_fCurrentCeiling = .15f;

    Material? material;

    /// <summary>Screenshot of the old view. Only exists while it fades in.</summary>
    RenderTexture? renderTexture;

    float progress;

    /// <summary>Takes the screenshot of the old view and starts the transition.</summary>
    public void BlitTwoScreenshot()
    {
        Release();
        renderTexture = RenderTexture.Rent(Screen.Width / DownscaleFactor, Screen.Height / DownscaleFactor, depthBits: 24);
        Enabled = false;
        if (m_CurrentCamera != null)
        {
            m_CurrentCamera.Target = renderTexture;
            m_CurrentCamera.Render();
            m_CurrentCamera.Target = null;
        }

        progress = 0;
        Enabled = true;
    }

    protected override void OnEnable() => SceneObject.Get<Camera>().Rendered += OnRendered;

    protected override void OnDisable() => SceneObject.Find<Camera>()?.Rendered -= OnRendered;

    protected override void OnDestroy() => Release();

    void OnRendered(RenderTexture live, RenderTexture screen)
    {
        bool isRising = renderTexture != null;
        progress += (isRising ? m_fCurrnetStep : -m_fNextStep) * Clock.Delta;
        material = material.Alive ?? new Material(Shader.Find("Shaders/SwitchShader")!);
        material.Values.Set("_Tex", renderTexture.Alive ?? live);
        material.Values.Set("_Strength", (isRising ? m_CurrentCurve : m_NextCurve).At(progress));
        live.CopyTo(screen, material);

        if (progress >= m_fCurrentCeiling) Release();
        if (progress < 0) Enabled = false;
    }

    void Release()
    {
        renderTexture.Alive?.Return();
        renderTexture = null;
    }
}
