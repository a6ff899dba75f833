/*
 * Gives the shaders an initial night colour on creation, bypassing the updater's cached colour.
 */
namespace Skeln.Light;

public sealed class LightingSetting : Component
{
    public Color mDefaultNightColor = Color.White;

    protected override void OnCreate() => Shader.Global.Set(LightingUpdater.NightColorKey, mDefaultNightColor);
}
