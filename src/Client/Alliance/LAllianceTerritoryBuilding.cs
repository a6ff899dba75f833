namespace Logic;

[Later("Alliance")]
public sealed class LAllianceTerritoryBuilding : Ins<LAllianceTerritoryBuilding>
{
    public void TryFirstDraw() { }
}
