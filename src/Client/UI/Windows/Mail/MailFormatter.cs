namespace UI;

/// <summary>
/// Formats letters. A letter's template has text keys for the title, subtitle and content; the letter itself contains the arguments for
/// their placeholders, and a fallback text in case there is no template.
/// </summary>
public static partial class MailFormatter
{
    public enum TextType { MainHead, SubHead, Content }

    const string AllianceColor = "9FCAFF";
    const int UnknownTroopIcon = 15111042, UnknownIcon = 15110209;

    /// <summary>
    /// Title in a list. For letters from players, sender and subject; in the mailbox for sent letters, only the subject, since the sender
    /// is always the same.
    /// </summary>
    public static string GetListTitle(MailData mail)
    {
        FormatTitle(mail.title, out string title, out string subhead);
        if (subhead == "" || !mail.IsFromPlayer) return title;

        return mail.Box == MailBoxTypeSent ? subhead : UIHelper.Pair(title, subhead);
    }

    public static void FormatTitle(MailTitle? titleContent, out string title, out string subhead)
    {
        title = titleContent?.headline == null ? "" : FormatMailText(titleContent.headline, titleContent.mailCfgID, TextType.MainHead);
        subhead = titleContent?.subhead == null ? "" : FormatMailText(titleContent.subhead, titleContent.mailCfgID, TextType.SubHead);
    }

    /// <summary>Fills in the template's text. If there is no template, returns the letter's fallback text.</summary>
    public static string FormatMailText(MailText? param, int mailConfigId, TextType textType)
    {
        var row = mailConfigId == 0 ? null : Unknown.RowOrReport<CMail>(mailConfigId);
        var column = textType switch
        {
            TextType.MainHead => row?.LcName,
            TextType.SubHead => row?.LcDesc,
            _ => row?.LcContent,
        };
        if (param == null || column == null) return Text.Plain(param?.fallbackText ?? "");

        return FormatMailText(param, column.Txt);
    }

    public static string FormatMailText(MailText param, string configKey) => FormatMailWithArgs(param.args, configKey);

    public static string FormatMailWithArgs(IEnumerable<MailTextArg> mailTextArgs, string configKey) =>
        LocalizationMgr.MailFormat(configKey, [.. mailTextArgs.Select(FormatTextArg)]);

    public static string GetBattlePlayerTitle(MCBIPlayerInfo playerInfo) =>
        SideTitle(playerInfo.typ, playerInfo.npcTroopCfgID, playerInfo.unionName, playerInfo.playerName, isColored: false);

    /// <summary>Title of a participant. For the player themselves, uses their current name and alliance.</summary>
    public static string GetHisBattlePlayerTitle(MCBIPlayerInfo playerInfo, bool isNeedUnionNickColor)
    {
        bool isSelf = playerInfo.typ == OwnerTypePlayerOwner && playerInfo.playerID == LPlayer.I.PlayerID;
        return isSelf
            ? SideTitle(playerInfo.typ, 0, LAllianceMgr.I.GetUnionNickName(), LPlayer.I.PlayerName, isNeedUnionNickColor)
            : SideTitle(playerInfo.typ, playerInfo.npcTroopCfgID, playerInfo.unionName, playerInfo.playerName, isNeedUnionNickColor);
    }

    public static string GetHisBattlePlayerTitle(MCBBBuffInfo playerInfo, bool isNeedUnionNickColor) =>
        SideTitle(playerInfo.typ, playerInfo.npcTroopCfgID, playerInfo.unionName, playerInfo.playerName, isNeedUnionNickColor);

    public static string GetBattlePlayerLv(MCBIPlayerInfo playerInfo) => playerInfo.typ switch
    {
        OwnerTypePlayerOwner => LocalizationMgr.Get("LC_MAIL_mail_city_level") + playerInfo.cityLv,
        OwnerTypeNpcOwner => LocalizationMgr.Get("LC_MAIL_mail_npc_level") + playerInfo.npcLevel,
        _ => "",
    };

    public static int GetBattlePlayerIconDisplayKey(MCBIPlayerInfo playerInfo) => playerInfo.typ switch
    {
        OwnerTypeNpcOwner => CH<CR8NpcTroopClass>.I(playerInfo.npcTroopCfgID)?.DisplayKey ?? UnknownTroopIcon,
        OwnerTypePlayerOwner => CH<CPlayerAvatar>.I(playerInfo.icon?.cfgID ?? 0)?.DisplayKey ?? UnknownIcon,
        _ => UnknownIcon,
    };

    static string FormatTextArg(MailTextArg arg) => arg.type switch
    {
        MailTextArgTypeInt32 => arg.i32v.ToString("N0"),
        MailTextArgTypeInt64 => arg.i64v.ToString("N0"),
        MailTextArgTypeFloat => arg.fltv.ToString("N1"),
        MailTextArgTypeString => Text.Plain(PickTranslation(arg.strv)),
        MailTextArgTypeLCString => LocalizationMgr.Get(arg.strv),
        MailTextArgTypeCoord when arg.coordv is { } place => $"X:{place.Units.X},Y:{place.Units.Z}",
        MailTextArgTypeSelfPlayerName => LPlayer.I.PlayerName,
        MailTextArgTypeSelfUnionNickname => InBrackets(LAllianceMgr.I.GetUnionNickName()),
        MailTextArgTypeUnionNickname => Text.Plain(InBrackets(arg.strv)),
        _ => SkipUnknown(arg),
    };

    /// <summary>Returns an empty text for an unknown type of argument, so that the following ones keep their positions.</summary>
    static string SkipUnknown(MailTextArg arg)
    {
        Unknown.Report("kind of argument in a letter", (long)arg.type);
        return "";
    }

    /// <summary>
    /// If the text is an object with a member per language, returns the player's language or else English. Any other text stays as it is.
    /// </summary>
    static string PickTranslation(string text)
    {
        if (!text.StartsWith('{') || JsonMembers.Of(text) is not { } languages) return text;

        if (languages.Has(LocalizationMgr.CurrentLanguage)) return languages.Text(LocalizationMgr.CurrentLanguage);

        string english = languages.Text("en");
        return english != "" ? english : text;
    }

    static string InBrackets(string alliance) => alliance == "" ? "" : $"[{alliance}]";

    static string SideTitle(OwnerType kind, int troop, string alliance, string name, bool isColored) => kind switch
    {
        OwnerTypeNpcOwner => CH<CR8NpcTroopClass>.I(troop)?.Name ?? LocalizationMgr.Get("LC_NPC_npc_reg_name_1"),
        OwnerTypePlayerOwner when isColored => UIHelper.Tagged(Text.Plain(alliance), Text.Plain(name), AllianceColor),
        OwnerTypePlayerOwner => Text.Plain(UIHelper.Tagged(alliance, name)),
        _ => "",
    };
}
