namespace Game.Data;

[Later("Data")]
public sealed class PlayerGameData
{
    public PlayerPropGameData PropData { get; } = new();
}
