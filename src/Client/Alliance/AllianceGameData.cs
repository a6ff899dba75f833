namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceGameData : SessionIns<AllianceGameData>
{
    public AllianceWarGameData AllianceWarData { get; } = new();
    public void Init() { }
    public AllianceMessageBoardGameData MessageBoardData { get; } = new();
}
