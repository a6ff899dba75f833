namespace UI;

// Whether the player may speak, and the cards that he shares: places, rallies, letters and calls for members.
public static partial class UIChatHelper
{
    /// <summary>False while the player has to be silent after reports. A toast says for how long.</summary>
    public static bool MaySpeakOrSayWhy()
    {
        if (!LSocialReportMgr.I.ImIReported) return true;

        FloatTips.FloatMsg(LocalizationMgr.Format("Player_Message_Report_Text", LSocialReportMgr.I.FormateHoursTime));
        return false;
    }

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

    /// <summary>Whether a call for members would be heard now. Nobody pays for one that can't go out: a toast says why not.</summary>
    public static bool MayCallForMembersOrSayWhy()
    {
        if (LChatRoomMgr.I.SelfWorldChatRoomID is not { } room) return true;

        return MaySpeakOrSayWhy() && ChatMessageCheck(room) && LChatMessageMgr.I.MayWriteOrSayWhen(room);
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
        if (room == null || !MaySpeakOrSayWhy() || !ChatMessageCheck(room)) return;

        bool isSent = LChatMessageMgr.I.SendUserDefinedMessage(room, MsgType.PeerToGroup, content.ToJson());
        if (isSent) FloatTips.FloatKey(toastKey);
    }
}
