namespace Game.Data;

[Later("Alliance")]
public sealed class ReinforceGameData : SessionIns<ReinforceGameData>
{
    public void Init() { }
}
