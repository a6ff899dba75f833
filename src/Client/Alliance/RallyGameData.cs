namespace Game.Data;

[Later("Alliance")]
public sealed class RallyGameData
{
    public void Init() { }
}
