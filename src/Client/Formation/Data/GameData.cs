namespace Dizi.Game.Data;

[Later("Formation")]
public sealed class GameData
{
    public static BuildingTechData BuildingTech { get; } = new();
    public static FormationGameData FormationData { get; } = new();
    public static LevelGameData LevelData { get; } = new();
    public static CurrencyGameData CurrencyData { get; } = new();
}
