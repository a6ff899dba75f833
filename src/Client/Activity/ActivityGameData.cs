namespace Game.Data;

[Later("Activity")]
public sealed class ActivityGameData : SessionIns<ActivityGameData>
{
    public void Init() { }
    public void OnAdventureInfoAck() { }
    public bool CheckActvLoginHaveReward() => false;
}
