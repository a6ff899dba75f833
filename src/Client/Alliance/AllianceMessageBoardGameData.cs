namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceMessageBoardGameData
{
    public bool HaveSelfUnionNewMsg => false;
    public void StartTimerReq() { }
}
