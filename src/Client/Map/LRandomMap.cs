namespace Logic;

[Later("Map")]
public sealed class LRandomMap : SessionIns<LRandomMap>
{
    public void Init(int serverId) { }
}
