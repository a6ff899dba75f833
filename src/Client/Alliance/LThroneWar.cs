namespace Logic;

[Later("Alliance")]
public sealed class LThroneWar : Ins<LThroneWar>
{
    public void Init() { }
    public void DeInit() { }
}
