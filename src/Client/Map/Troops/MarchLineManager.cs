namespace Render;

[Later("Map")]
public sealed class MarchLineManager : Ins<MarchLineManager>
{
    public void Init() { }
    public void DeInit() { }
}
