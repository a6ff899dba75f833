namespace Script.Logo;

/// <summary>Texts of the loading screen. They are part of the program because the text tables may be what failed to load.</summary>
static class BootText
{
    public static string Note => Localize("Please note", "提示");
    public static string Quit => Localize("Quit", "退出");
    public static string Restart => Localize("Restart", "重新启动");
    public static string Retry => Localize("Try again", "重试");
    public static string Download => Localize("Download", "下载");
    public static string Support => Localize("Support", "联系客服");
    public static string UpdateTitle => Localize("Update available", "发现更新");

    public static string CannotLoad => Localize(
        "The game couldn't load. Please restart it.",
        "游戏加载失败，请重新启动。");

    public static string CannotConnect => Localize(
        "We can't reach the server. Please check your connection and restart the game.",
        "无法连接服务器，请检查网络后重新启动。");

    public static string CannotDownload => Localize(
        "The update is incomplete. Please check your connection and try again.",
        "更新下载失败，请检查网络后重试。");

    public static string CannotSave => Localize(
        "The update can't be saved. Please check that there is free disk space and that the game can write to its data folder.",
        "无法保存更新，请确认磁盘空间充足且数据文件夹可写。");

    public static string WrongDate(DateTime date) => Localize(
        $"We can't connect securely. Your computer's date is {date:yyyy/M/d}. If that's wrong, please correct it and restart the game.",
        $"无法安全连接服务器。电脑的日期是 {date:yyyy/M/d}，如果不对，请校正后重新启动。");

    public static string UpdateQuestion(string megabytes) => Localize(
        $"An update of {megabytes} MB is available. Download it now?",
        $"发现 {megabytes} MB 的更新，现在下载吗？");

    static string Localize(string english, string chinese) =>
        KeyStore.GetString(LocalizationMgr.LL_PLAYERPREFS_KEY) is "cn" or "zh" ? chinese : english;
}
