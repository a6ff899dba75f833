namespace Script.Logo;

// Handles the entrance's answer: whether this client may play, and whether the servers are under maintenance.
public sealed partial class Logo
{
    const int NO_ENTRANCE_CODE = -1;
    const int NEED_VER_UPDATE_CODE = 5004;

    /// <summary>Versions that every answer should contain. Missing ones are logged as errors.</summary>
    static readonly string[] versionKeys =
        [EntranceKey.RemoteDynamicResVersion, EntranceKey.ConfigCodeDynamicVersion, EntranceKey.RandomMapVersion];

    /// <summary>Whether the entrance requires a newer client.</summary>
    public static bool IsNeedVerUpdate { get; private set; }

    /// <summary>The reason that the entrance gave for refusing this client.</summary>
    public static string errorMsg { get; private set; } = "";

    /// <summary>Whether the servers were under maintenance when the entrance answered.</summary>
    public static bool IsNeedShowNotice { get; private set; }

    /// <summary>End of the maintenance, in milliseconds of server time.</summary>
    public static long NoticeEndTime { get; private set; }

    /// <summary>Whether the entrance has no server for this client.</summary>
    public bool IsNoEntrance { get; private set; }

    /// <summary>Shows the reason for the refusal, with a button that quits the program. Nothing calls it.</summary>
    public static void ShowVerUpdatePanel() => ShowRefusal(App.Quit);

    /// <summary>Shows that the servers are under maintenance, with a button that quits the program. Nothing calls it.</summary>
    public static void ShowServiceStopNotice() =>
        ShowNotice(LocalizationMgr.Get("System_Maintain_Info_Title"), LocalizationMgr.Get("Game_Server_Update_Notice"), App.Quit);

    void OnEntranceReply(Dictionary<string, string> reply)
    {
        CheckRefusal(reply);
        CheckNotice(reply);
        foreach (string key in versionKeys)
        {
            if (!reply.ContainsKey(key)) D.Error($"[Logo] Failed to parse {key}");
        }
    }

    void CheckRefusal(Dictionary<string, string> reply)
    {
        int code = ConvertUtils.GetIntFromString(reply.GetValueOrDefault("error_code"));
        IsNoEntrance = code == NO_ENTRANCE_CODE;
        if (!IsNoEntrance) IsNeedVerUpdate = code == NEED_VER_UPDATE_CODE;
        if (IsNoEntrance || IsNeedVerUpdate) errorMsg = reply.GetValueOrDefault("error_msg", errorMsg);
    }

    static void CheckNotice(Dictionary<string, string> reply)
    {
        IsNeedShowNotice = false;
        if (!reply.TryGetValue("mt_end_at_ts", out string? end)) return;

        long start = Time("mt_start_at_ts");
        long now = Time("server_now_ts_millisecond");
        NoticeEndTime = ConvertUtils.GetLongFromString(end);
        IsNeedShowNotice = start < now && now < NoticeEndTime;

        // A missing time is replaced by the end time, so that no maintenance is announced.
        long Time(string key) => ConvertUtils.GetLongFromString(reply.GetValueOrDefault(key, end));
    }

    static void ShowNoEntrancePanel() => ShowRefusal(PlatformUtils.RestartApp);

    static void ShowRefusal(Action onOk)
    {
        string reason = errorMsg != "" ? errorMsg : LocalizationMgr.Get("Context_1");
        ShowNotice(LocalizationMgr.Get("SOCIAL_channel_name_notification"), reason, onOk);
    }

    static void ShowNotice(string title, string text, Action onOk) =>
        LoginMsgBox.Show(title, text, new(LocalizationMgr.Get("MENU_ok_cap"), onOk), colors: ButtonColorGroup.Red);
}
