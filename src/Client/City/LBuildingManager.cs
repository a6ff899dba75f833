namespace Logic;

[Later("City")]
public sealed class LBuildingManager : SessionIns<LBuildingManager>
{
    public void Init() { }
}
