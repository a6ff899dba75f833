namespace Game.Data;

[Later("Data")]
public sealed class GameData : Ins<GameData>
{
    public MaskGameData MaskData { get; } = new();
    public PlayerGameData PlayerData { get; } = new();

    public ArenaGameData ArenaData { get; } = new();
}
