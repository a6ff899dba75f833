namespace Logic;

[Later("Alliance")]
public sealed class LAllianceTerritoryBuilding : SessionIns<LAllianceTerritoryBuilding>
{
    public void TryFirstDraw() { }
}
