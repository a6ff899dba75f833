namespace Render;

[Later("Map")]
public sealed class RBattle : SessionIns<RBattle>
{
    public void Init() { }
}
