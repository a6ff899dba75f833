namespace Logic;

[Later("Map")]
public sealed class LRandomMapBuilding : SessionIns<LRandomMapBuilding>
{
    public void RefreshWarBuildingDist() { }
}
