namespace Skeln;

/// <summary>Lights all that is drawn with the shader "Lit/Paper" by up to four suns, as long as it is enabled.</summary>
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
        for (int i = 0; i < Most; i++)
        {
            var light = lights.ElementAtOrDefault(i).Alive;
            Shader.Global.Set(pbrLightsDir[i], light == null ? default : new Vector4(-light.Transform.Forward, 1));
            Shader.Global.Set(pbrLightsColor[i],
                light == null ? default : light.Intensity * new Vector4(light.Color.R, light.Color.G, light.Color.B, light.Color.A));
        }
    }
}
