namespace Logic;

[Later("Map")]
public sealed class LMapEntityShowFilter : SessionIns<LMapEntityShowFilter>
{
    public void Init() { }
}
