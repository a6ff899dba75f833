namespace UI;

/// <summary>Displays a private room: its title or, without one, its members.</summary>
static class ChatRoomDisplay
{
    public static void Show(ChatRoom room, Text name, Text time, PlayerIconWidget head)
    {
        var other = room.GetTarget() ?? room.members.FirstOrDefault();
        if (other != null) head.InitData(other.head);
        name.Value = TitleOf(room, other);
        ShowTime(room, time);
    }

    /// <summary>Shows how long ago the last message was sent or, without any, the room was created.</summary>
    public static void ShowTime(ChatRoom room, Text time)
    {
        long passed = Math.Max(1, GameTime.Time / 1000 - room.CreateTimeOrLastMsgTime);
        time.Value = LocalizationMgr.Format("Alliance_Member_Last_Online_Text", SCommon.Seconds2Text(passed));
    }

    static string TitleOf(ChatRoom room, PlayerSummary? other)
    {
        if (room.title != "") return Text.Plain(room.title);

        // A conversation that started with two members has no title, but others may have been invited since.
        if (room.members.Count > 2) return Text.Plain(MemberNamesOf(room));

        return other == null ? "" : NameOf(other);
    }

    static string NameOf(PlayerSummary player) =>
        UIHelper.PlainName(UIHelper.Tagged(player.unionNickName, player.head.name));

    static string MemberNamesOf(ChatRoom room) => UIChatHelper.GetDefaultPrivateChatRoomName(
        room.members.Where(member => member.playerId != LPlayer.I.PlayerID)
            .Select(member => new UIWriteMail.Receiver { id = member.playerId, name = member.head.name }));
}
