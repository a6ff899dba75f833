namespace Skeln;

/// <summary>While enabled, up to four directional lights and a dim ambient one light the objects drawn by the shader "Lit/Paper".</summary>
public sealed class LightConnectPBRShader : Component
{
    const int Most = 4;

    static readonly ShaderKey[] pbrLightsDir = [.. Enumerable.Range(0, Most).Select(light => (ShaderKey)$"_PBRLightsDir{light}")];
    static readonly ShaderKey[] pbrLightsColor = [.. Enumerable.Range(0, Most).Select(light => (ShaderKey)$"_PBRLightsColor{light}")];

    public DirectionalLight[] lights = [];

    protected override void OnDisable() => Shader.Global.Switch("ADDLIGHT_ON", false);

    protected override void OnUpdate()
    {
        Shader.Global.Switch("ADDLIGHT_ON", lights.Length > 0);
        for (int i = 0; i < Most; i++) SetShaderLight(i, lights.ElementAtOrDefault(i).Alive);
    }

    /// <summary>If there is no light, sets its values in the shader to black.</summary>
    static void SetShaderLight(int place, DirectionalLight? light)
    {
        Vector4 direction = default;
        Vector4 color = default;
        if (light != null)
        {
            direction = new(-light.Transform.Forward, 1);
            color = light.Intensity * new Vector4(light.Color.R, light.Color.G, light.Color.B, light.Color.A);
        }

        Shader.Global.Set(pbrLightsDir[place], direction);
        Shader.Global.Set(pbrLightsColor[place], color);
    }
}
