namespace Skeln.Light;

/// <summary>The night colour of a scene in which no light changes.</summary>
public sealed class LightingSetting : Component
{
    public Color mDefaultNightColor = Color.White;

    protected override void OnCreate() => Shader.Global.Set(LightingUpdater.NightColorKey, mDefaultNightColor);
}
