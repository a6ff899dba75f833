namespace Skeln;

[Later("Effects")]
public sealed class ScreenBlurEffect : Component
{
    public void EnableBlurRender(BlurType type, BlurData? data, Action<RenderTexture>? callback) { }
}
