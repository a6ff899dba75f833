namespace UI;

// Checks whether the player can write, and shares game content: locations, rallies, letters and calls for members.
public static partial class UIChatHelper
{
    /// <summary>Returns false if the player has been muted after reports. A toast shows for how long.</summary>
    public static bool CheckCanSpeak()
    {
        if (!LSocialReportMgr.I.ImIReported) return true;

        FloatTips.FloatMsg(LocalizationMgr.Format("Player_Message_Report_Text", LSocialReportMgr.I.FormateHoursTime));
        return false;
    }

    /// <summary>
    /// Whether the room is connected and the player's rank can write in it. If not, a toast shows the reason, unless there is no channel.
    /// </summary>
    public static bool ChatMessageCheck(string channel)
    {
        if (channel == "") return false;

        string? problem = GetWriteError(channel);
        if (problem == null) return true;

        D.Warning("发送消息 失败！");
        FloatTips.FloatKey(problem);
        return false;
    }

    static string? GetWriteError(string channel)
    {
        var rooms = LChatRoomMgr.I;
        if (rooms.IsChannelChatRoom(channel) && !rooms.IsRoomConnected(channel)) return "MENU_server_disconnected_title";
        if (!rooms.IsUnionCustomRoom(channel)) return null;

        var rights = LChatRoomMgr.GetSelfAuthInRoom(rooms.GetRoomInfo(channel)!);
        return rights.HasFlag(RoomAuthority.write) ? null : "UNION_no_jurisdiction";
    }

    /// <summary>Checked before the player pays for a call for members. If the world chat refuses it, a toast shows the reason.</summary>
    public static bool CheckCanCallForMembers()
    {
        if (LChatRoomMgr.I.SelfWorldChatRoomID is not { } room) return true;

        return CheckCanSpeak() && ChatMessageCheck(room) && LChatMessageMgr.I.CheckCanWrite(room);
    }

    /// <summary>Sends a call for members to the world chat, after the player has paid for it.</summary>
    public static void ShareRecruitToWorldChannel()
    {
        if (LAllianceMgr.I.GetUnionInfo() is not { } alliance) return;

        var call = ShareHelper.CreateShareRecruitContent(ShareHelper.CreateShareRecruitData(alliance));
        Share(LChatRoomMgr.I.SelfWorldChatRoomID, call, toastKey: "Union_Recruit_Success_Toast");
    }

    /// <summary>Shares a map location with the alliance.</summary>
    /// <param name="descKey">Text key for the name in each reader's language; by default, <paramref name="unitName"/> is used.</param>
    public static void ShareCoordinateToAllianceChannel(
        string? descKey, int level, ShareDataTypeEnum shareType, string? unitName, int shareX, int shareZ) =>
        ShareToAlliance(ShareHelper.CreateShareCoordinateContent(
            ShareHelper.CreateShareCoordinateData(descKey, level, unitName, shareX, shareZ, shareType)));

    /// <summary>Asks the alliance to join a rally.</summary>
    public static void ShareRallyToJoin(Rally rally) =>
        ShareToAlliance(ShareHelper.CreateShareCoordinateContent(ShareHelper.CreateShareJoinRallyData(rally)));

    /// <summary>Shares a battle report with the alliance.</summary>
    public static void ShareMail(UIMailBattleReportPara report) =>
        ShareToAlliance(ShareHelper.CreateShareMailContent(ShareHelper.CreateShareMailData(report.mailData)));

    static void ShareToAlliance(CustomContent content)
    {
        if (LChatRoomMgr.I.SelfUnionChatRoomID is { } room && OwnName.EnsureChosen(then: () => ShareToAlliance(content)))
            Share(room, content, toastKey: "Share_tip_1");
    }

    /// <summary>Shares content in a room. A toast shows that it has been sent, or why not. If there is no room, nothing happens.</summary>
    static void Share(string? room, CustomContent content, string toastKey)
    {
        if (room == null || !CheckCanSpeak() || !ChatMessageCheck(room)) return;

        bool isSent = LChatMessageMgr.I.SendUserDefinedMessage(room, MsgType.PeerToGroup, content.ToJson());
        if (isSent) FloatTips.FloatKey(toastKey);
    }
}
