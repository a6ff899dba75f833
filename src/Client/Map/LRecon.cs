namespace Logic;

[Later("Map")]
public sealed class LRecon : SessionIns<LRecon>
{
    public void Init() { }
}
