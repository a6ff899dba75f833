namespace Logic;

[Later("Map")]
public sealed class LMapEntityShowFilter : Ins<LMapEntityShowFilter>
{
    public void Init() { }
    public void DeInit() { }
}
