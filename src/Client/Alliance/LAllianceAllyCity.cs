namespace Logic;

[Later("Alliance")]
public sealed class LAllianceAllyCity : SessionIns<LAllianceAllyCity>
{
    public void InitData() { }
}
