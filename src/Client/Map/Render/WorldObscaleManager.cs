namespace Render;

[Later("Map")]
public sealed class WorldObscaleManager : SessionIns<WorldObscaleManager>
{
    public void Init() { }
}
