namespace Logic;

[Later("Alliance")]
public sealed class LThroneWar : Ins<LThroneWar>
{
    public void Init() { }
    public void DeInit() { }
    public void UpdatePositionIcon(Image icon, int positionId) { }
}
