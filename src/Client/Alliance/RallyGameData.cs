namespace Game.Data;

[Later("Alliance")]
public sealed class RallyGameData : SessionIns<RallyGameData>
{
    public void Init() { }
}
