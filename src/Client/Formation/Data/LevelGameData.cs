namespace Dizi.Game.Data;

[Later("Formation")]
public sealed class LevelGameData
{
    public int CurrGameLevel => global::Game.Data.GameData.I.LevelData.CurrGameLevel;
}
