namespace Game.Utils;

/// <summary>Keeps out a client that is older than the server accepts.</summary>
public static class VerForceUpdateUtils
{
    /// <summary>Whether the client must be updated before it may go on, by its version or by the entrance's word.</summary>
    public static bool IsNeedForceVerUpdate(bool isShowPanel)
    {
        bool needed = CheckVersionUpdate(AppInfo.Version, null, isShowPanel: false) || Logo.IsNeedVerUpdate;
        if (needed && isShowPanel) ShowVerUpdatePanel();
        return needed;
    }

    /// <summary>True when the local version is too old. Without a version from the server, that of the entrance holds.</summary>
    public static bool CheckVersionUpdate(string? localVerStr, string? serverClientVerStr, bool isShowPanel)
    {
        string required = string.IsNullOrEmpty(serverClientVerStr) ? LowestCompatible() : serverClientVerStr;
        bool tooOld = new VersionCode(localVerStr).Compare(new(required)) < 0;
        if (tooOld && isShowPanel) ShowVerUpdatePanel();
        return tooOld;
    }

    /// <summary>Shows a box whose one button opens the store and ends the program.</summary>
    public static void ShowVerUpdatePanel()
    {
        // This may be called before the modules have started.
        LocalizationMgr.Init("Res/i18n/");
        string? reason = Entrance.GetEntranceInfo("mt_reason");
        string text = string.IsNullOrEmpty(reason) ? LocalizationMgr.Get("Context_1") : reason.Replace("<html>", "");
        LoginMsgBox.Show(LocalizationMgr.Get("SOCIAL_channel_name_notification"), text,
            new(LocalizationMgr.Get("MENU_ok_cap"), () => GoogleStoreUtils.OpenAPPinMarket(isQuit: true)), colors: ButtonColorGroup.Red);
    }

    static string LowestCompatible()
    {
        string version = Entrance.GetEntranceInfo(EntranceKey.MinCompatibleVersion) ?? "";
        return version.Contains('.') ? version : "1.0.0";
    }
}
