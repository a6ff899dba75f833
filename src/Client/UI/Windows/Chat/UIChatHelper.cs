using System.Net;
using Plorn;

namespace UI;

/// <summary>How the windows of chat and feed write names and lines.</summary>
public static class UIChatHelper
{
    /// <summary>The text with its emoji as tags, by which their pictures are found.</summary>
    public static string ConvertToDisplayText(string rawText) =>
        rawText == "" ? "" : WebUtility.HtmlDecode(Foundation.ReplaceEmojiInStringWithTag(rawText, "[0#", "]"));

    /// <summary>With the alliance's tag in front; empty for somebody without a head.</summary>
    public static string FormatPlayerNameInSocialByUnifyInfo(UnifyPlayerInfo info)
    {
        if (info.head is not { } head) return "";

        return info.unionID == 0 || info.unionNickName == "" ? head.name : $"<color=#FFD675FF>[{info.unionNickName}]</color> {head.name}";
    }

    public static string FormatSocialContentIntoShortTextWithSender(SocialContent? content, string senderName) =>
        content == null ? "" : $"{senderName}: {FormatSocialContentIntoShortText(content)}";

    /// <summary>Empty for a video and for what the game itself has written.</summary>
    public static string FormatSocialContentIntoShortText(SocialContent content) => content.contentType switch
    {
        SocialContentType.TextType => content.textContent?.content ?? "",
        SocialContentType.ImageType => $"[{LocalizationMgr.Get("LC_SOCIAL_picture")}]",
        SocialContentType.AudioType => $"[{LocalizationMgr.Get("LC_SOCIAL_voice")}]",
        _ => "",
    };
}
