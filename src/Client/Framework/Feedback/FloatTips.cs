namespace UI;

/// <summary>Toasts: short texts that rise, stay a moment and fade out. A new one replaces the previous one. They use real time.</summary>
public sealed class FloatTips : SessionIns<FloatTips>
{
    public enum TipsType { Normal, Icon, Shadow, Power }

    public sealed record Msg(string Str, TipsType TipsType = TipsType.Normal, long DisplayKey = DefaultIcon);

    public const long DefaultIcon = 15111053;

    public static UIFloatTips UIInstance => TipsWindow.Get<UIFloatTips>();

    /// <summary>Shows text that is already localized.</summary>
    public static void FloatMsg(string? str, TipsType tipsType = TipsType.Normal, long displayKey = DefaultIcon) =>
        AddMsg(new(str ?? "", tipsType, displayKey));

    /// <summary>Shows the text of a key.</summary>
    public static void FloatKey(string key) => FloatMsg(LocalizationMgr.Get(key));

    public static void AddMsg(Msg msg) => UIInstance.FloatMsg(msg);

    public static void FloatErrcodeMsg(ErrCode errCode) => FloatKey($"{errCode}");

    /// <summary>Tells the player that a feature isn't available yet.</summary>
    public static void FloatNotOpenYet() => FloatKey("Common_not_open_yet");

    /// <summary>Shows toasts automatically for error notices and some events.</summary>
    public void Init()
    {
        TipsWindow.Get<UIFloatTips>();
        EventMgr.RegisterEvent(TEventType.MailNewMail, OnNewMail, this);
        EventMgr.RegisterEvent(TEventType.UseItemAck, (UseItemAck answer) => ShowGains(answer.useItems), this);
        EventMgr.RegisterEvent(TEventType.ItemStoreBuyUseAck, OnBoughtAndUsed, this);
        EventMgr.RegisterEvent(TEventType.UnionCantStartResearch, () => FloatKey("UNION_alliance_research_not_enough_rank"), this);
        EventMgr.RegisterEvent(TEventType.AllianceSettingChange, () => FloatKey("UNION_alliance_info_modify_succeed"), this);
        EventMgr.RegisterEvent(TEventType.AllianceExitSuccess, () => FloatKey("Union_Quit_Success_Tips"), this);
        MessageMgr.RegisterMsg<ErrCodeNtf>(this, OnErrCodeNtf, silentRefusal: true);
    }

    /// <summary>Hides the toasts. The next one shows their window again.</summary>
    public void Destroy() => WndMgr.GetProxy<UIFloatTips>()?.Hide();

    /// <summary>
    /// Shows every error notice. Toasts for refused requests come from
    /// <see cref="UIHelper.LocalizeAckErrorCodeAndShowItByFloatTips"/>, which skips some codes.
    /// </summary>
    static void OnErrCodeNtf(ErrCodeNtf notice) => FloatMsg(GameUtils.GetErrorCodeLocalization(notice.err));

    static void OnNewMail(IEnumerable<MailBoxType>? boxes)
    {
        if (boxes?.Any(box => box != MailBoxTypeSent) == true) FloatKey("TIP_get_mail");
    }

    static void OnBoughtAndUsed(ItemStoreBuyUseAck answer)
    {
        if (answer.errCode == ErrCodeSuccess)
            ShowGains([new() { ID = answer.cfgID, val = answer.count }]);
    }

    /// <summary>
    /// Shows the gains from used items. Items with the same text, such as packs of different sizes, share one toast with the sum.
    /// </summary>
    static void ShowGains(IEnumerable<TypIDVal> usedItems)
    {
        Dictionary<string, long> gains = [];
        foreach (var used in usedItems)
        {
            if (CH<CItem>.I(used.ID)?.LcUsetip is { Txt.Length: > 0 } tip)
                gains[tip.Txt] = gains.GetValueOrDefault(tip.Txt) + used.val * tip.Args.Sum(arg => (long)arg.Val);
        }

        foreach (var (text, sum) in gains) FloatMsg(LocalizationMgr.Format(text, sum));
    }
}
