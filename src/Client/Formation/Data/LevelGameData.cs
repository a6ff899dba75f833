namespace Dizi.Game.Data;

[Later("Formation")]
public sealed class LevelGameData
{
    public int CurrGameLevel => global::Game.Data.GameData.I.LevelData.CurrGameLevel;
    public int CityLevel => 1;
    public int HangUpLeftCount => 0;
    public void HangUpUsedCountAddByOne() { }
}
