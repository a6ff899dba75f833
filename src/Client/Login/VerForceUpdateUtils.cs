namespace Game.Utils;

[Later("Login")]
public static class VerForceUpdateUtils
{
    public static bool IsNeedForceVerUpdate(bool afterAuth) => Logo.IsNeedVerUpdate;
    public static void ShowVerUpdatePanel() { }
}
