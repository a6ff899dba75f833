namespace Logic;

[Later("Map")]
public sealed class LRecon : Ins<LRecon>
{
    public void Init() { }
    public void DeInit() { }
}
