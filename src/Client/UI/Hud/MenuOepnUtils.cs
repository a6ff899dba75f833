namespace UI.Utils;

[Later("Hud")]
public static class MenuOepnUtils
{
    public static bool CheckFuncOpenState(string funKey, bool isShowFalseTips = false, bool isFirst = false) =>
        funKey == "Unlock_battleground_grid" && Dizi.Game.Data.GameData.LevelData.CurrGameLevel > TableSet.Current.UnlockRule(funKey)?.Level;

    public static int GetFormationUnlockHeroCount() => 0;
}
