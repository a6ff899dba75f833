namespace Skeln.Map;

/// <summary>
/// On the map's camera rig: keeps the picture of the moment, and lets it give way to the live one from the middle outward. Then the same once
/// more, for what has been exchanged in between.
/// </summary>
public sealed class RadialFadingTransitionImpl : Component
{
    /// <summary>How much of the live picture shows over the strength, at first and after the exchange.</summary>
    public Curve m_CurrentCurve = new(new(0, 0), new(.15f, 1)), m_NextCurve = new(new(0, 1), new(.15f, 0));

    /// <summary>The strength's change in a second, up and down, and the strength at which it turns.</summary>
    public float m_fCurrnetStep = 1, m_fNextStep = 1, m_fCurrentCeiling = .15f;

    Material? m_Material;
    RenderTexture? m_RenderTexture;
    float m_fStrength;
    bool isFalling;

    /// <summary>What is to be exchanged may be now.</summary>
    public event Action? OnChangeTexture;

    public event Action? OnFinish;

    /// <summary>While it says so the kept picture stays.</summary>
    public Func<bool>? IsWaiting { get; set; }

    Camera Camera => SceneObject.FindBelow<Camera>(inactive: true)!;

    public void BlitTwoScreenshot()
    {
        Keep(Screen.Width, Screen.Height);
        Camera.Target = m_RenderTexture;
        Camera.Render();
        Camera.Target = null;
        m_fStrength = 0;
        isFalling = false;
        Enabled = true;
    }

    protected override void OnEnable() => Camera.Rendered += OnRendered;
    protected override void OnDisable() => Camera.Rendered -= OnRendered;

    protected override void OnDestroy() => Release();

    void OnRendered(RenderTexture live, RenderTexture screen)
    {
        // Only a blend that has begun, not the rig's first frame.
        if (m_RenderTexture == null)
        {
            Enabled = false;
            return;
        }

        if (isFalling) m_fStrength -= m_fNextStep * Clock.Delta;
        else if (IsWaiting?.Invoke() != true) m_fStrength += m_fCurrnetStep * Clock.Delta;

        m_Material = m_Material.Alive ?? new Material(Shader.Find("Map/RadialFade")!);
        m_Material.Values.Set("_Tex", m_RenderTexture);
        m_Material.Values.Set("_Strength", (isFalling ? m_NextCurve : m_CurrentCurve).At(m_fStrength));
        live.CopyTo(screen, m_Material);

        if (isFalling && m_fStrength <= 0) Finish();
        else if (!isFalling && m_fStrength >= m_fCurrentCeiling) Exchange(live);
    }

    void Exchange(RenderTexture live)
    {
        Keep(live.Width, live.Height);
        live.CopyTo(m_RenderTexture!);
        isFalling = true;
        OnChangeTexture?.Invoke();
    }

    void Finish()
    {
        Release();
        Enabled = false;
        OnFinish?.Invoke();
    }

    void Keep(int width, int height)
    {
        Release();
        m_RenderTexture = RenderTexture.Rent(width, height, depthBits: 24);
    }

    void Release()
    {
        m_RenderTexture.Alive?.Return();
        m_RenderTexture = null;
    }
}
