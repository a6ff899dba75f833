namespace Skeln.Map;

/// <summary>
/// On the map's camera rig: keeps the picture of the moment, and lets it give way to the live one from the middle outward. Then the same
/// once more, for what has been exchanged in between.
/// </summary>
public sealed class RadialFadingTransitionImpl : Component
{
    /// <summary>How much of the live picture shows over the strength, at first and after the exchange.</summary>
    public Curve m_CurrentCurve = new(new(0, 0), new(.15f, 1)), m_NextCurve = new(new(0, 1), new(.15f, 0));

    /// <summary>The strength's change in a second, up and down, and the strength at which it turns.</summary>
    public float m_fCurrnetStep = 1, m_fNextStep = 1, m_fCurrentCeiling = .15f;

    Material? material;
    RenderTexture? renderTexture;
    float strength;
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
        Camera.Target = renderTexture;
        Camera.Render();
        Camera.Target = null;
        strength = 0;
        isFalling = false;
        Enabled = true;
    }

    protected override void OnEnable() => Camera.Rendered += OnRendered;
    protected override void OnDisable() => Camera.Rendered -= OnRendered;

    protected override void OnDestroy() => Release();

    void OnRendered(RenderTexture live, RenderTexture screen)
    {
        // Only a blend that has begun, not the rig's first frame.
        if (renderTexture == null)
        {
            Enabled = false;
            return;
        }

        if (isFalling) strength -= m_fNextStep * Clock.Delta;
        else if (IsWaiting?.Invoke() != true) strength += m_fCurrnetStep * Clock.Delta;

        material = material.Alive ?? new Material(Shader.Find("Map/RadialFade")!);
        material.Values.Set("_Tex", renderTexture);
        material.Values.Set("_Strength", (isFalling ? m_NextCurve : m_CurrentCurve).At(strength));
        live.CopyTo(screen, material);

        if (isFalling && strength <= 0) Finish();
        else if (!isFalling && strength >= m_fCurrentCeiling) Exchange(live);
    }

    void Exchange(RenderTexture live)
    {
        Keep(live.Width, live.Height);
        live.CopyTo(renderTexture!);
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
        renderTexture = RenderTexture.Rent(width, height, depthBits: 24);
    }

    void Release()
    {
        renderTexture.Alive?.Return();
        renderTexture = null;
    }
}
