namespace Game.Utils;

public static class GoogleStoreUtils
{
    public static void OpenAPPinMarket(bool isQuit)
    {
        PlatformUtility.OpenMarket();
        if (isQuit) PlatformUtility.QuitGame();
    }
}
