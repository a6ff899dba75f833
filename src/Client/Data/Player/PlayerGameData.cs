namespace Game.Data;

/// <summary>Provides access to the player's bonuses, which are stored in <see cref="Logic.LPlayer"/>.</summary>
public sealed class PlayerGameData : SessionIns<PlayerGameData>
{
    public PlayerPropGameData PropData { get; } = new();
}
