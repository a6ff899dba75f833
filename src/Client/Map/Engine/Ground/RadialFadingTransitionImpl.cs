namespace Skeln.Map;

/// <summary>
/// Takes a screenshot and lets it give way to the live picture, from the centre outwards. Then does the same with a second screenshot,
/// behind which listeners can switch what they show. Attached to the map's camera rig.
/// </summary>
public sealed class RadialFadingTransitionImpl : Component
{
    /// <summary>How much of the live picture is visible before the switch, while the strength rises to the ceiling.</summary>
    public Curve m_CurrentCurve = new(new(0, 0), new(.15f, 1));

    /// <summary>How much of the live picture is visible after the switch, while the strength falls back to 0.</summary>
    public Curve m_NextCurve = new(new(0, 1), new(.15f, 0));

    /// <summary>How much the strength rises per second.</summary>
    public float m_fCurrnetStep = 1;

    /// <summary>How much the strength falls per second.</summary>
    public float m_fNextStep = 1;

    public float m_fCurrentCeiling = .15f;

    Material? material;
    RenderTexture? renderTexture;
    float strength;
    bool isFalling;

    /// <summary>Fired when listeners may switch what they show.</summary>
    public event Action? OnChangeTexture;

    public event Action? OnFinish;

    /// <summary>While this returns true, the first screenshot stays.</summary>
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
        // In the first frame of the rig, no blend has started yet.
        if (renderTexture == null)
        {
            Enabled = false;
            return;
        }

        bool isHeld = !isFalling && IsWaiting?.Invoke() == true;
        if (isFalling)
            strength -= m_fNextStep * Clock.Delta;
        else if (!isHeld)
            strength += m_fCurrnetStep * Clock.Delta;

        var curve = isFalling ? m_NextCurve : m_CurrentCurve;
        material = material.Alive ?? new Material(Shader.Find("Map/RadialFade")!);
        material.Values.Set("_Tex", renderTexture);
        material.Values.Set("_Strength", curve.At(strength));
        live.CopyTo(screen, material);

        if (isFalling && strength <= 0)
            Finish();
        else if (!isFalling && strength >= m_fCurrentCeiling)
            Exchange(live);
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
