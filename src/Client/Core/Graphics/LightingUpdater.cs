/*
 * Registers itself with LightingMgr on creation, which forwards blend requests to it. Blend stores
 * both settings; each frame then moves the ambient light and the sun towards the target, derives
 * the night colour from them and publishes it. The night colour is static, so its alpha outlives a
 * single updater.
 */
namespace Skeln.Light;

/// <summary>Blends the scene's lighting, and passes the resulting colour to the shaders and the camera's background.</summary>
public sealed class LightingUpdater : Component
{
    internal static readonly ShaderKey NightColorKey = "_NightColor";

    /// <summary>Weight of the sun relative to the ambient light.</summary>
    const float SunWeight = .75f;

    static Color sNightColor = Color.White;

    public DirectionalLight? m_DirectionLight;
    public Color m_CameraFillBaseColor = new(.5255f, .6314f, .3216f);

    Setting source, target;

    // Of the blend, in seconds
    float duration, elapsed;

    internal readonly record struct Setting(Color Ambient, Color Sun, float Intensity);

    public bool IsLightUpdating { get; private set; }

    /// <summary>The alpha of the night colour.</summary>
    public static float FadeAlpha
    {
        get => sNightColor.A;
        set => SetNightColor(sNightColor with { A = value });
    }

    internal void Blend(Setting from, Setting to, float seconds, float passed)
    {
        source = from;
        target = to;
        duration = seconds;
        elapsed = passed;
        // Only the lights change here. The night colour follows in the next update, which also
        // counts the seconds already passed.
        Apply(0);
        IsLightUpdating = true;
    }

    protected override void OnCreate() => LightingMgr.GetInstance().LightingUpdater = this;
    protected override void OnStart() => UpdateNightColor();

    protected override void OnUpdate()
    {
        if (!IsLightUpdating) return;

        elapsed += Clock.Delta;
        IsLightUpdating = elapsed < duration;
        // The last step uses exactly 1, so overshooting the end doesn't extrapolate and a duration
        // of 0 is never a divisor.
        Apply(IsLightUpdating ? elapsed / duration : 1);
        UpdateNightColor();
    }

    void Apply(float share)
    {
        DirectionalLight.Ambient = Color.Lerp(source.Ambient, target.Ambient, share);
        if (m_DirectionLight == null) return;

        m_DirectionLight.Color = Color.Lerp(source.Sun, target.Sun, share);
        m_DirectionLight.Intensity = float.Lerp(source.Intensity, target.Intensity, share);
    }

    void UpdateNightColor()
    {
        var night = DirectionalLight.Ambient;
        if (m_DirectionLight != null)
        {
            var sun = m_DirectionLight.Color;
            float strength = m_DirectionLight.Intensity * SunWeight;
            // Ambient .2 and sun .8 at intensity 1 give .2 + .8 * .75 = .8 per channel.
            night = new Color(night.R + sun.R * strength, night.G + sun.G * strength, night.B + sun.B * strength);
        }

        // Keeps the alpha set through FadeAlpha, which doesn't depend on the lights.
        SetNightColor(night with { A = FadeAlpha });
        Camera.Main.Alive?.Background = sNightColor * m_CameraFillBaseColor;
    }

    static void SetNightColor(Color color)
    {
        sNightColor = color;
        Shader.Global.Set(NightColorKey, color);
    }
}
