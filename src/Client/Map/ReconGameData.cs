namespace Game.Data;

[Later("Map")]
public sealed class ReconGameData
{
    public void Init() { }
}
