namespace Logic;

[Later("Alliance")]
public sealed class LThroneWar : SessionIns<LThroneWar>
{
    public void Init() { }
    public bool IsCanAttack(ThroneCityInfo throne) => false;
    public void UpdatePositionIcon(Image icon, int positionId) { }
}
