namespace Script.Logo;

/// <summary>Connects the game to the support desk.</summary>
public sealed class AIhelpService(ISupportDesk desk)
{
    bool isAIHelpInited;

    public static AIhelpService Instance => field ??= new(new WebSupportDesk());

    public bool IsOpen => desk.IsOpen;

    /// <summary>Shown as a red dot on some of the support buttons.</summary>
    public int UnReadMessageCount
    {
        get;
        internal set
        {
            field = value;
            EventMgr.FireEvent(TEventType.AIHelpTip);
        }
    }

    /// <summary>Returns the support desk's code for one of the game's languages.</summary>
    public static string GetLanguageStr(string language) => language switch
    {
        "cn" => "zh_CN",
        "zh" => "zh_TW",
        "ar" or "de" or "fr" or "ru" or "th" or "tr" => language,
        _ => "en",
    };

    /// <summary>
    /// Returns "paid1" to "paid6", depending on the player's total spending, or an empty string if they have spent nothing.
    /// </summary>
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

    /// <summary>Reads the number of unread messages from the support desk's notice. Text that isn't a JSON object is ignored.</summary>
    public void ParseUnReadMessage(string json)
    {
        if (MiniJSON.Deserialize(json) is not Dictionary<string, object?> notice) return;

        string count = MiniJSON.SafeGetString(notice.GetValueOrDefault("data") as Dictionary<string, object?>, "cs_message_count");
        UnReadMessageCount = ConvertUtils.GetIntFromString(count);
    }

    /// <summary>Opens the conversation, and passes the player's identity, spending and progress to the support desk.</summary>
    public void ShowFAQs()
    {
        ClearUnReadMessageCount();
        string tier = GetVipLevelTagString(LPlayer.I.PayTotal);
        string[] tags = tier == "" ? ["server1", "pay3", "unpaid"] : ["server1", "pay3", "paid", tier];
        string name = string.IsNullOrEmpty(LPlayer.I.PlayerName) ? "anonymous" : LPlayer.I.PlayerName;

        // Use the ids from the login data, since the player may not have entered the game yet.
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
