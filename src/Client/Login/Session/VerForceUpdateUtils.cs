namespace Game.Utils;

/// <summary>Locks out clients that are too old for the server.</summary>
public static class VerForceUpdateUtils
{
    /// <summary>
    /// Whether the client must be updated before it can continue, because of its version or because the entrance requires it.
    /// </summary>
    public static bool IsNeedForceVerUpdate(bool isShowPanel)
    {
        bool needed = CheckVersionUpdate(AppInfo.Version, null, isShowPanel: false) || Logo.IsNeedVerUpdate;
        if (needed && isShowPanel) ShowVerUpdatePanel();
        return needed;
    }

    /// <summary>Returns true if the local version is too old. If the server gives no minimum version, the entrance's is used.</summary>
    public static bool CheckVersionUpdate(string? localVerStr, string? serverClientVerStr, bool isShowPanel)
    {
        string required = string.IsNullOrEmpty(serverClientVerStr) ? GetMinCompatibleVersion() : serverClientVerStr;
        bool tooOld = new VersionCode(localVerStr).Compare(new(required)) < 0;
        if (tooOld && isShowPanel) ShowVerUpdatePanel();
        return tooOld;
    }

    /// <summary>Shows a message with a single button, which opens the store and quits the program.</summary>
    public static void ShowVerUpdatePanel()
    {
        // The modules may not have been started yet.
        LocalizationMgr.Init("Res/i18n/");
        string? reason = Entrance.GetEntranceInfo("mt_reason");
        string text = string.IsNullOrEmpty(reason) ? LocalizationMgr.Get("Context_1") : reason.Replace("<html>", "");
        LoginMsgBox.Show(LocalizationMgr.Get("SOCIAL_channel_name_notification"), text,
            new(LocalizationMgr.Get("MENU_ok_cap"), () => GoogleStoreUtils.OpenAPPinMarket(isQuit: true)), colors: ButtonColorGroup.Red);
    }

    static string GetMinCompatibleVersion()
    {
        string version = Entrance.GetEntranceInfo(EntranceKey.MinCompatibleVersion) ?? "";
        return version.Contains('.') ? version : "1.0.0";
    }
}
