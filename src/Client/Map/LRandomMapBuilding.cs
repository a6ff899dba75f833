namespace Logic;

[Later("Map")]
public sealed class LRandomMapBuilding : Ins<LRandomMapBuilding>
{
    public void RefreshWarBuildingDist() { }
}
