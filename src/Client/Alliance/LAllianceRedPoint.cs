namespace Logic;

[Later("Alliance")]
public sealed class LAllianceRedPoint : Ins<LAllianceRedPoint>
{
    public void DeInit() { }
    public void Init() { }
}
