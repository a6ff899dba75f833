namespace Game.Data;

[Later("Alliance")]
public sealed class ReinforceGameData
{
    public void Init() { }
}
