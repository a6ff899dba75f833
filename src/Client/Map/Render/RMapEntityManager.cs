namespace Render;

[Later("Map")]
public sealed class RMapEntityManager : Ins<RMapEntityManager>
{
    public void Init() { }
    public void DeInit() { }
}
