using System.Net;

namespace UI;

/// <summary>Formats names and messages for the chat and feed windows.</summary>
public static partial class UIChatHelper
{
    /// <summary>Limits for displaying a message.</summary>
    const int MaxLetters = 1000, MaxLines = 15;

    /// <summary>Each of the game's own emoji counts as this many letters, and so does each surrogate of any other emoji.</summary>
    const int EmojiLength = 4;

    /// <summary>Prepares a player's text for display: shortens it if necessary, disables its markup and converts emoji to tags.</summary>
    public static string ConvertToDisplayText(string rawText)
    {
        if (rawText == "") return "";

        string text = Shorten(EmojiPacks.ToInputText(WebUtility.HtmlDecode(rawText)));
        return Text.Plain(EmojiPacks.Draw(EmojiPacks.FromInputText(text)));
    }

    /// <summary>Truncates long messages, so that they don't push all others off the screen.</summary>
    static string Shorten(string text)
    {
        int letters = 0, lines = 1;
        for (int i = 0; i < text.Length; i++)
        {
            letters += char.IsSurrogate(text[i]) || EmojiPacks.PictureOf(text[i]) != null ? EmojiLength : 1;
            if (text[i] == '\n') lines++;
            if (letters <= MaxLetters && lines <= MaxLines) continue;

            int end = char.IsLowSurrogate(text[i]) ? i - 1 : i;
            return $"{text[..end].TrimEnd()}…";
        }

        return text;
    }

    /// <summary>Returns the name with the alliance's tag in front, or an empty string if the player's data is missing.</summary>
    public static string FormatPlayerNameInSocialByUnifyInfo(UnifyPlayerInfo info)
    {
        if (info.head is not { } head) return "";

        return FormatPlayerNameInSocial(head.name, info.unionID == 0 ? "" : info.unionNickName);
    }

    /// <summary>Returns the name of a player from another server, with the server and the alliance's tag.</summary>
    public static string FormatPlayerNameInSocialByUnifyInfo(PlayerData player) =>
        $"<color=#00FF00>[S{player.serverID}]</color> {FormatPlayerNameInSocial(player.playerName, player.uniNickName)}";

    public static string FormatPlayerNameInSocial(string playerName, string unionNickName) =>
        UIHelper.Tagged(UIHelper.PlainName(unionNickName), UIHelper.PlainName(playerName), ColorText.YELLOW, isApart: true);

    public static string FormatSocialContentIntoShortTextWithSender(SocialContent? content, string senderName) =>
        content == null ? "" : UIHelper.Pair(senderName, FormatSocialContentIntoShortText(content));

    /// <summary>Returns an empty string for videos and for shared game content.</summary>
    public static string FormatSocialContentIntoShortText(SocialContent content) => content.contentType switch
    {
        SocialContentType.TextType => Text.Plain(content.textContent?.content ?? ""),
        SocialContentType.ImageType => $"[{LocalizationMgr.Get("LC_SOCIAL_picture")}]",
        SocialContentType.AudioType => $"[{LocalizationMgr.Get("LC_SOCIAL_voice")}]",
        _ => "",
    };
}
