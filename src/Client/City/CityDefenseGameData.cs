namespace Game.Data;

[Later("City")]
public sealed partial class CityDefenseGameData : SessionIns<CityDefenseGameData>
{
    public List<WallDoorInfo> DoorInfo { get; } = [];
    public List<long> DefenceBattleHeroIds { get; } = [];
    public void Init() => ListenToWalls();

    public bool CheckDefendGateAppointRedPoint() => false;

    public bool CheckDefendGateFettersRedPoint() => false;
}
