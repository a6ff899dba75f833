using System.Text.RegularExpressions;

namespace Logic;

/// <summary>Conversions for the chat and the feed.</summary>
public static partial class LSocialHelper
{
    const string WhiteListStartTag = "<span translate=\"no\">", WhiteListEndTag = "</span>";

    /// <summary>Returns null if the text isn't a JSON object.</summary>
    public static Dictionary<string, object?>? ReadMeta(string? meta)
    {
        try
        {
            return MiniJSON.Deserialize(meta) as Dictionary<string, object?>;
        }
        catch (OverflowException)
        {
            return null;
        }
    }

    /// <summary>Returns the id of the sender, or -1 if it is missing.</summary>
    public static long GetPlayerIDFromMeta(IReadOnlyDictionary<string, object?>? meta) =>
        meta?.GetValueOrDefault("playerID") is long id ? id : -1;

    /// <inheritdoc cref="GetPlayerIDFromMeta(IReadOnlyDictionary{string, object?}?)"/>
    public static long GetPlayerIDFromMeta(string? meta) => GetPlayerIDFromMeta(ReadMeta(meta));

    /// <summary>
    /// Returns the data that senders include for players on other servers, who can't look them up; null if missing or invalid.
    /// </summary>
    public static PlayerData? GetPlayerDataFromMeta(IReadOnlyDictionary<string, object?>? meta) =>
        meta?.GetValueOrDefault("chatServerPlayer") is string card ? Payload.Read<PlayerData>(card) : null;

    /// <summary>Whether the player is on the same server and can be looked up.</summary>
    public static bool IsOfOwnServer(PlayerData speaker) => speaker.serverID == LoginMgr.I.loginData.serverid;

    public static string WriteOwnPlayerData()
    {
        var player = LPlayer.I;
        return Payload.Write(new PlayerData
        {
            serverID = LoginMgr.I.loginData.serverid,
            playerID = player.PlayerID,
            playerName = player.PlayerName,
            uniNickName = LAllianceMgr.I.GetUnionNickName(),
            iconCfgID = player.AvatarCfgID,
            customHead = player.CustomPlayerHead ?? "",
            useCustomHead = player.UseCustomHeadIcon,
            kingWarOfficial = player.ThroneWarPositionId,
        });
    }

    /// <summary>Returns -1 if the address isn't that of a player.</summary>
    public static long GetPlayerIDFromChatAccount(string? accountId) => ChatAddress.PlayerOf(accountId);

    /// <summary>Like <see cref="TranslationMgr.TranslateMessage"/>, but emoji tags remain unchanged.</summary>
    public static void TranslateMessageConsiderWhiteList(string message, TranslationResponse callback) =>
        TranslationMgr.TranslateMessage(EmojiTags().Replace(message, $"{WhiteListStartTag}$0{WhiteListEndTag}"), (requested, items) =>
        {
            foreach (var item in items)
            {
                item.soureceText = RemoveWhiteListTag(item.soureceText);
                item.destinationText = RemoveWhiteListTag(item.destinationText);
            }

            callback(requested, items);
        });

    /// <summary>Calls back with all available translations, by language.</summary>
    public static void Translate(string message, Action<Dictionary<string, string>> callback) =>
        TranslateMessageConsiderWhiteList(message, (requested, items) => callback(items
            .Where(item => requested && item.suceeded)
            .DistinctBy(item => item.destinationLanguage)
            .ToDictionary(item => item.destinationLanguage, item => item.destinationText)));

    /// <summary>Returns a message as JSON with its type, text and file address; empty for other types. Reports don't use it.</summary>
    public static string GetReportContent(SocialContent? content)
    {
        var (kind, text, url) = content switch
        {
            { contentType: SocialContentType.TextType } => ("text", content.textContent?.content, ""),
            { contentType: SocialContentType.ImageType } => ("image", content.imageContent?.title, content.imageContent?.mediaUrl),
            { contentType: SocialContentType.AudioType } => ("audio", content.audioContent?.content, content.audioContent?.mediaUrl),
            { contentType: SocialContentType.VideoType } => ("video", "", content.videoContent?.mediaUrl),
            { contentType: SocialContentType.UserdefinedType } => ReportOf(CustomContent.Read(content.userDefinedContent?.data)),
            _ => ("", "", ""),
        };
        return kind == "" ? "" : JsonMembers.Write(("contentType", kind), ("text", text ?? ""), ("mediaUrl", url ?? ""));
    }

    static (string Kind, string? Text, string? Url) ReportOf(CustomContent? shared) => shared?.customContentValueType switch
    {
        CustomContentValueType.AllianceRecruit => ("share recruit", shared.shareRecruitContentValue?.shareRecruitData.appendMsg, ""),
        CustomContentValueType.ShareCoordinate =>
            ("share coordinate", shared.shareCoordinateContentValue?.shareCoordinateData.appendMsg, ""),
        _ => ("", "", ""),
    };

    static string RemoveWhiteListTag(string source) => source.Replace(WhiteListStartTag, "").Replace(WhiteListEndTag, "");

    [GeneratedRegex(@"\[\d+#\w+\]")]
    private static partial Regex EmojiTags();
}
