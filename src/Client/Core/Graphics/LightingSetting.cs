namespace Skeln.Light;

/// <summary>Night colour of a scene with constant lighting.</summary>
public sealed class LightingSetting : Component
{
    public Color mDefaultNightColor = Color.White;

    protected override void OnCreate() => Shader.Global.Set(LightingUpdater.NightColorKey, mDefaultNightColor);
}
