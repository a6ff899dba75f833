namespace Logic;

[Later("Alliance")]
public sealed class LAllianceAllyCity : Ins<LAllianceAllyCity>
{
    public void InitData() { }
}
