namespace Logic;

[Later("Alliance")]
public sealed class LAllianceTerritoryBuilding : SessionIns<LAllianceTerritoryBuilding>
{
    public bool HaveFort => false;
    public void TryFirstDraw() { }
}
