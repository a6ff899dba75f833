using System.Net;

namespace UI;

/// <summary>How the windows of chat and feed write names and lines.</summary>
public static partial class UIChatHelper
{
    /// <summary>Beyond what anybody can type, even in a longer language.</summary>
    const int MostLetters = 1000, MostLines = 15;

    /// <summary>The game's own emoji, and each half of another, a surrogate, takes the room of so many letters.</summary>
    const int EmojiRoom = 4;

    /// <summary>The text with its emoji as tags, by which their pictures are found.</summary>
    public static string ConvertToDisplayText(string rawText)
    {
        if (rawText == "") return "";

        string words = Shorten(EmojiPacks.ToTyped(WebUtility.HtmlDecode(rawText)));
        return Text.Plain(EmojiPacks.Draw(EmojiPacks.FromTyped(words)));
    }

    /// <summary>Cuts what is too long, so that nobody's words push all others off the screen.</summary>
    static string Shorten(string words)
    {
        int letters = 0, lines = 1;
        for (int i = 0; i < words.Length; i++)
        {
            letters += char.IsSurrogate(words[i]) || EmojiPacks.PictureOf(words[i]) != null ? EmojiRoom : 1;
            if (words[i] == '\n') lines++;
            if (letters <= MostLetters && lines <= MostLines) continue;

            int end = char.IsLowSurrogate(words[i]) ? i - 1 : i;
            return $"{words[..end].TrimEnd()}…";
        }

        return words;
    }

    /// <summary>The name with the alliance's tag in front; empty for somebody without a head.</summary>
    public static string FormatPlayerNameInSocialByUnifyInfo(UnifyPlayerInfo info)
    {
        if (info.head is not { } head) return "";

        return FormatPlayerNameInSocial(head.name, info.unionID == 0 ? "" : info.unionNickName);
    }

    /// <summary>Names somebody of another server, with that server and with the alliance's tag.</summary>
    public static string FormatPlayerNameInSocialByUnifyInfo(PlayerData player) =>
        $"<color=#00FF00>[S{player.serverID}]</color> {FormatPlayerNameInSocial(player.playerName, player.uniNickName)}";

    public static string FormatPlayerNameInSocial(string playerName, string unionNickName) =>
        UIHelper.Tagged(UIHelper.PlainName(unionNickName), UIHelper.PlainName(playerName), ColorText.YELLOW, isApart: true);

    public static string FormatSocialContentIntoShortTextWithSender(SocialContent? content, string senderName) =>
        content == null ? "" : UIHelper.Pair(senderName, FormatSocialContentIntoShortText(content));

    /// <summary>Empty for a video and for what the game itself has written.</summary>
    public static string FormatSocialContentIntoShortText(SocialContent content) => content.contentType switch
    {
        SocialContentType.TextType => Text.Plain(content.textContent?.content ?? ""),
        SocialContentType.ImageType => $"[{LocalizationMgr.Get("LC_SOCIAL_picture")}]",
        SocialContentType.AudioType => $"[{LocalizationMgr.Get("LC_SOCIAL_voice")}]",
        _ => "",
    };
}
