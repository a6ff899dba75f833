namespace Logic;

[Later("Alliance")]
public sealed class LAllianceTerritoryBuilding : SessionIns<LAllianceTerritoryBuilding>
{
    public bool HaveFort => false;
    public void TryFirstDraw() { }
    public bool CheckInThroneRange(Vector3 place) => false;
}
