namespace UI.Utils;

[Later("Hud")]
public static class MenuOepnUtils
{
    public static bool CheckFuncOpenState(string funKey, bool isShowFalseTips = false, bool isFirst = false) => false;
    public static int GetFormationUnlockHeroCount() => 0;
}
