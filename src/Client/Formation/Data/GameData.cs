namespace Dizi.Game.Data;

/// <summary>The formation game's holders: a second root beside the main game's. They live as long as the process.</summary>
public sealed class GameData : Ins<GameData>
{
    public BuildingTechData BuildingTech { get; } = new();
    public CurrencyGameData CurrencyData { get; } = new();
    public FormationGameData FormationData { get; } = new();
    public GMGameData GMData { get; } = new();
    public HeroGameData HeroData { get; } = new();
    public LevelGameData LevelData { get; } = new();
    public ServerGameData ServerData { get; } = new();
}
