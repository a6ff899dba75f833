namespace Game.Data;

[Later("Map")]
public sealed class ReconGameData : SessionIns<ReconGameData>
{
    public void Init() { }
}
