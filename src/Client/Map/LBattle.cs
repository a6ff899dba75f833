namespace Logic;

[Later("Map")]
public sealed class LBattle : Ins<LBattle>
{
    public void Init() { }
    public void DeInit() { }
    public void Update(float deltaTime) { }
}
