namespace Game.Data;

[Later("City")]
public sealed class TechLappingData
{
    public void Init() { }
    public void Dispose() { }
}
