namespace Render;

[Later("Map")]
public sealed class RBattle : Ins<RBattle>
{
    public void Init() { }
    public void DeInit() { }
}
