namespace Game.Data;

[Later("City")]
public sealed class BuildSeatData
{
    public void Init() { }
    public void Dispose() { }
}
