namespace Render;

[Later("Map")]
public sealed class MarchLineManager : SessionIns<MarchLineManager>
{
    public void Init() { }
}
