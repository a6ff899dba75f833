namespace Script.Logo;

/// <summary>The game's side of the support desk.</summary>
public sealed class AIhelpService(ISupportDesk desk)
{
    bool isAIHelpInited;

    public static AIhelpService Instance => field ??= new(new WebSupportDesk());

    public bool IsOpen => desk.IsOpen;

    /// <summary>Above 0 the support buttons wear a red dot.</summary>
    public int UnReadMessageCount
    {
        get;
        internal set
        {
            field = value;
            EventMgr.FireEvent(TEventType.AIHelpTip);
        }
    }

    /// <summary>The desk's code for one of the game's languages.</summary>
    public static string GetLanguageStr(string language) => language switch
    {
        "cn" => "zh_CN",
        "zh" => "zh_TW",
        "ar" or "de" or "fr" or "ru" or "th" or "tr" => language,
        _ => "en",
    };

    /// <summary>"paid1" to "paid6" by what the player has spent in all; empty if that is nothing.</summary>
    public static string GetVipLevelTagString(double payTotal)
    {
        if (payTotal <= 0) return "";

        int reached = MetaConfig.PaidStall.Count(step => payTotal >= step);
        return $"paid{Math.Min(reached + 1, MetaConfig.PaidStall.Length)}";
    }

    public void Initialize(string appkey, string domain, string appId)
    {
        if (!isAIHelpInited) desk.Init(appkey, domain, appId, ready: () => isAIHelpInited = true);
    }

    public void UpdateRoleInfo(string appName, string userName, string userId, string serverId, string language)
    {
        desk.SetUser(new(userId, userName, serverId));
        desk.SetLanguage(language);
        SetUnreadMessageFetchUid();
    }

    public void SetUnreadMessageFetchUid() => desk.WatchUnreadMessages(count => UnReadMessageCount = count);

    public void ClearUnReadMessageCount() => UnReadMessageCount = 0;

    /// <summary>Takes the count from the desk's own notice. Text that is no JSON object changes nothing.</summary>
    public void ParseUnReadMessage(string json)
    {
        if (MiniJSON.Deserialize(json) is not Dictionary<string, object?> notice) return;

        string count = MiniJSON.SafeGetString(notice.GetValueOrDefault("data") as Dictionary<string, object?>, "cs_message_count");
        UnReadMessageCount = ConvertUtils.GetIntFromString(count);
    }

    /// <summary>Opens the conversation, and tells the staff who asks and how far the game has come.</summary>
    public void ShowFAQs()
    {
        ClearUnReadMessageCount();
        string tier = GetVipLevelTagString(LPlayer.I.PayTotal);
        string[] tags = tier == "" ? ["server1", "pay3", "unpaid"] : ["server1", "pay3", "paid", tier];
        string name = string.IsNullOrEmpty(LPlayer.I.PlayerName) ? "anonymous" : LPlayer.I.PlayerName;

        // The ids come from the login's data, since a banned player gets no others.
        var login = LoginMgr.I.loginData;
        desk.SetUser(new($"{login.playerid}", name, $"{login.serverid}", string.Join(',', tags), CustomData(tags)));
        desk.SetLanguage(LocalizationMgr.CurrentLanguage);
        desk.ShowConversation(LocalizationMgr.Get("MAIL_new_player_title") + "!");
    }

    static string CustomData(string[] tags) => MiniJSON.Serialize(new Dictionary<string, object>
    {
        ["elva-tags"] = tags,
        ["udid"] = PlatformInfo.I.GetUDID(),
        ["client-version"] = AppInfo.Version ?? "",
        ["pay-total"] = LPlayer.I.PayTotal.ToString(),
        ["Advertising_ID"] = PlatformInfo.I.GetADID(),
        ["fteStage"] = $"{BILog.FTEStage}:{BILogInfo.FTEStageParameter}:{BILogInfo.GetBIFTEInfo()}",
        ["entrance"] = $"{BILogInfo.FTEEntranceReq}_{BILogInfo.FTEEntranceAck}",
        ["msg"] = BILogInfo.GetBIMsgInfo(),
    });
}
