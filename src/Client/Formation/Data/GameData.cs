namespace Dizi.Game.Data;

/// <summary>The formation game's holders: a second root beside the main game's. They live as long as the process.</summary>
public static class GameData
{
    public static BuildingTechData BuildingTech { get; } = new();
    public static CurrencyGameData CurrencyData { get; } = new();
    public static FormationGameData FormationData { get; } = new();
    public static GMGameData GMData { get; } = new();
    public static HeroGameData HeroData { get; } = new();
    public static LevelGameData LevelData { get; } = new();
    public static ServerGameData ServerData { get; } = new();
}
