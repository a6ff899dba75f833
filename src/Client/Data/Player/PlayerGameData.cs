namespace Game.Data;

/// <summary>Keeps the player's bonuses for as long as the session lasts.</summary>
public sealed class PlayerGameData : SessionIns<PlayerGameData>
{
    public PlayerPropGameData PropData { get; } = new();
}
