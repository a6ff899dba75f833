namespace Logic;

[Later("Map")]
public sealed class LBattle : SessionIns<LBattle>
{
    public void Init() { }
    public void Update(float deltaTime) { }
}
