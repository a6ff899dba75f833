namespace Dizi.Game.Data;

/// <summary>The formation game's holders: a second root beside the main game's.</summary>
public static class GameData
{
    public static BuildingTechData BuildingTech => BuildingTechData.I;
    public static CurrencyGameData CurrencyData => CurrencyGameData.I;
    public static FormationGameData FormationData => FormationGameData.I;
    public static GMGameData GMData => GMGameData.I;
    public static HeroGameData HeroData => HeroGameData.I;
    public static LevelGameData LevelData => LevelGameData.I;
    public static ServerGameData ServerData => ServerGameData.I;
}
