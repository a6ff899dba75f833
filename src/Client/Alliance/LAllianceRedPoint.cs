namespace Logic;

[Later("Alliance")]
public sealed class LAllianceRedPoint : SessionIns<LAllianceRedPoint>
{
    public void Init() { }
}
