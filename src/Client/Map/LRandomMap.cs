namespace Logic;

[Later("Map")]
public sealed class LRandomMap : Ins<LRandomMap>
{
    public void Init(int serverId) { }
    public void UnInit() { }
}
