namespace Game.Data;

[Later("City")]
public sealed class CityDefenseGameData : SessionIns<CityDefenseGameData>
{
    public List<WallDoorInfo> DoorInfo { get; } = [];
    public List<long> DefenceBattleHeroIds { get; } = [];
    public void Init() { }
    public void InitCityProtectInfo(int armor, long finalRecoverTs) { }
    public void CheckCityReSet() { }

    public bool CheckDefendGateAppointRedPoint() => false;

    public bool CheckDefendGateFettersRedPoint() => false;
}
