namespace Logic;

[Later("City")]
public sealed class LBuildingManager : Ins<LBuildingManager>
{
    public void Init() { }
    public void DeInit() { }
}
