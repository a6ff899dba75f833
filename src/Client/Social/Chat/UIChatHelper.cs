using System.Net;
using System.Text.RegularExpressions;
using Skeln.Map;

namespace UI;

/// <summary>How the windows of chat and feed write names and lines.</summary>
public static partial class UIChatHelper
{
    /// <summary>Beyond what anybody can type, also in a longer language.</summary>
    const int MostLetters = 1000, MostLines = 15;

    /// <summary>Each half of an emoji, a surrogate, takes the room of so many letters.</summary>
    const int EmojiHalf = 4;

    /// <summary>Whether places in what people write are links.</summary>
    public static bool enablePos { get; set; } = true;

    /// <summary>The text with its emoji as tags, by which their pictures are found.</summary>
    public static string ConvertToDisplayText(string rawText)
    {
        if (rawText == "") return "";

        string words = Shorten(WebUtility.HtmlDecode(rawText));
        return Text.Plain(EmojiPacks.Draw(words));
    }

    /// <summary>Cuts what is too long, so that nobody's words push all others off the screen.</summary>
    static string Shorten(string words)
    {
        int letters = 0, lines = 1;
        for (int i = 0; i < words.Length; i++)
        {
            letters += char.IsSurrogate(words[i]) ? EmojiHalf : 1;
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

    /// <summary>Names somebody of another server, with that server and with the alliance's tag.</summary>
    public static string FormatPlayerNameInSocialByUnifyInfo(PlayerData player) =>
        $"<color=#00FF00>[S{player.serverID}]</color> {FormatPlayerNameInSocial(player.playerName, player.uniNickName)}";

    /// <summary>Whether the player may write there now. If not, a toast says why.</summary>
    public static bool ChatMessageCheck(string channel)
    {
        if (channel == "") return false;

        string? problem = WhyNotWritable(channel);
        if (problem == null) return true;

        D.Warning("发送消息 失败！");
        FloatTips.FloatKey(problem);
        return false;
    }

    static string? WhyNotWritable(string channel)
    {
        var rooms = LChatRoomMgr.I;
        if (rooms.IsChannelChatRoom(channel) && !rooms.IsRoomConnected(channel)) return "MENU_server_disconnected_title";
        if (!rooms.IsUnionCustomRoom(channel)) return null;

        var rights = LChatRoomMgr.GetSelfAuthInRoom(rooms.GetRoomInfo(channel)!);
        return rights.HasFlag(RoomAuthority.write) ? null : "UNION_no_jurisdiction";
    }

    /// <summary>Makes a link of the first place in a text, such as 512,733.</summary>
    public static string TryGetPosInput(string text)
    {
        if (!enablePos) return text;

        foreach (Match pair in Places().Matches(text))
        {
            int x = int.Parse(pair.Groups["x"].Value);
            int y = int.Parse(pair.Groups["y"].Value);
            if (x == 0 || y == 0) continue;
            if (!IsOnMap(x) || !IsOnMap(y)) return text;

            string before = text[..pair.Index];
            string after = text[(pair.Index + pair.Length)..];
            return $"{before}[-1#{pair.Value}]{after}";
        }

        return text;
    }

    /// <summary>Goes to the place on the map that a link names, as "120,45".</summary>
    public static void GoToPlace(string place)
    {
        if (place.Split(',') is not [var first, var second]) return;
        if (!int.TryParse(first, out int x) || !int.TryParse(second, out int y)) return;

        if (x > 0 && y > 0) JumpToPos(x, y);
    }

    /// <summary>Shows a place on the map, which takes the place of the chat.</summary>
    public static void JumpToPos(float posX, float posZ)
    {
        GameAudio.PlayAudio(AudioID.CameraZoomIn);
        PosText.FlyTo(posX, posZ);
    }

    /// <summary>Whether a call for members would be heard now. Nobody pays for one that can't go out: a toast says why not.</summary>
    public static bool CanCallForMembers()
    {
        if (LChatRoomMgr.I.SelfWorldChatRoomID is not { } room) return true;

        return !IsMuted() && ChatMessageCheck(room) && !LChatMessageMgr.I.IsTooSoon(room);
    }

    /// <summary>Calls for members of the player's alliance in the world's talk. It is paid for, so it never waits for a name.</summary>
    public static void ShareRecruitToWorldChannel()
    {
        if (LAllianceMgr.I.GetUnionInfo() is not { } alliance) return;

        var call = ShareHelper.CreateShareRecruitContent(ShareHelper.CreateShareRecruitData(alliance));
        Share(LChatRoomMgr.I.SelfWorldChatRoomID, call, toastKey: "Union_Recruit_Success_Toast");
    }

    /// <summary>Shows a place on the map to the alliance.</summary>
    /// <param name="descKey">Names it in every reader's language; without it <paramref name="unitName"/> does.</param>
    public static void ShareCoordinateToAllianceChannel(
        string? descKey, int level, ShareDataTypeEnum shareType, string? unitName, int shareX, int shareZ) =>
        ShareToAlliance(ShareHelper.CreateShareCoordinateContent(
            ShareHelper.CreateShareCoordinateData(descKey, level, unitName, shareX, shareZ, shareType)));

    /// <summary>Calls the alliance to a rally.</summary>
    public static void ShareRallyToJoin(Rally rally) =>
        ShareToAlliance(ShareHelper.CreateShareCoordinateContent(ShareHelper.CreateShareJoinRallyData(rally)));

    /// <summary>Shows the report of a battle to the alliance.</summary>
    public static void ShareMail(UIMailBattleReportPara report) =>
        ShareToAlliance(ShareHelper.CreateShareMailContent(ShareHelper.CreateShareMailData(report.mailData)));

    static void ShareToAlliance(CustomContent content)
    {
        if (LChatRoomMgr.I.SelfUnionChatRoomID is { } room && OwnName.IsChosenOrAsk(then: () => ShareToAlliance(content)))
            Share(room, content, toastKey: "Share_tip_1");
    }

    /// <summary>Sends a card into a room. A toast says that it has gone out, or why it hasn't, unless that is for want of a room.</summary>
    static void Share(string? room, CustomContent content, string toastKey)
    {
        if (room == null || IsMuted() || !ChatMessageCheck(room)) return;

        bool isSent = LChatMessageMgr.I.SendUserDefinedMessage(room, MsgType.PeerToGroup, content.ToJson());
        if (isSent) FloatTips.FloatKey(toastKey);
    }

    /// <summary>Whether the player has to be silent after reports. If so, a toast says for how long.</summary>
    public static bool IsMuted()
    {
        bool isMuted = LSocialReportMgr.I.ImIReported;
        if (isMuted)
            FloatTips.FloatMsg(LocalizationMgr.Format("Player_Message_Report_Text", LSocialReportMgr.I.FormateHoursTime));
        return isMuted;
    }

    static bool IsOnMap(int coordinate) => coordinate >= MapMgr.MinSize && coordinate <= MapMgr.MaxSize;

    [GeneratedRegex("(?<x>[0-9]{1,4}),(?<y>[0-9]{1,4})")]
    private static partial Regex Places();
}
