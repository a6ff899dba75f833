namespace Render;

[Later("Map")]
public sealed class WorldObscaleManager : Ins<WorldObscaleManager>
{
    public void Init() { }
    public void DeInit() { }
}
