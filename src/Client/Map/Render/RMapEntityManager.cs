namespace Render;

[Later("Map")]
public sealed class RMapEntityManager : SessionIns<RMapEntityManager>
{
    public void Init() { }
}
