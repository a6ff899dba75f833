using static Client.Tests.TestClient;

namespace Client.Tests;

public sealed class RoomTests
{
    [Fact]
    public void A_private_chat_uses_the_room_of_the_two_players_not_a_group_room() => Run(
        [Room("group", members: [1, 2, 3]), Room("pair", members: [1, 2])],
        rooms => Assert.Equal("pair", rooms.GetTargetRoomInfo(2)?.roomName));

    [Fact]
    public void Private_rooms_sort_by_time_and_hidden_or_old_ones_are_left_out_unless_unread()
    {
        const long day = 24 * 3600;
        long now = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        Run(
            [Room("new",
                now - day), Room("hidden", now), Room("old", now - 8 * day), Room("called", now - 9 * day), Room("world", now, "server")],
            rooms =>
            {
                rooms.ChatRedPointIngore.list.Add("hidden");
                LChatMessageMgr.I.UnReadOf("called").num = 1;

                Assert.Equal(["new", "called"], rooms.GetCustomRoom().Select(room => room.roomName));
            });
    }

    /// <summary>The first page of history after a start repeats messages that are already in the stored counter.</summary>
    [Fact]
    public void An_unread_message_counts_once_and_own_or_blocked_ones_never_do() => Run(
        [Room("group", members: [1, 2, 3])],
        _ =>
        {
            const long own = 1, friend = 2, blocked = 3;
            LFriend.I.MyBlackList.Add(new() { summary = new() { playerId = blocked } });
            ChatMessage[] lines = [Line(friend, 1), Line(own, 2), Line(friend, 3), Line(blocked, 4)];

            LChatMessageMgr.I.OnReceiveMessage(lines[0]);
            LChatMessageMgr.I.OnHistoryMessage("group", [Line(friend, 1, id: "again"), .. lines], true);
            Assert.Equal(2, LChatMessageMgr.I.UnReadOf("group").num);

            const long blockedNow = 4;
            LChatMessageMgr.I.OnReceiveMessage(Line(blockedNow, 5));
            Assert.Equal(3, LChatMessageMgr.I.UnReadOf("group").num);
            LFriend.RemoveContentOf(blockedNow);
            Assert.Equal(2, LChatMessageMgr.I.UnReadOf("group").num);

            LChatMessageMgr.I.ClearUnRead("group");
            LChatMessageMgr.I.OnHistoryMessage("group", [Line(friend, 3, id: "once more")], true);
            Assert.Equal(0, LChatMessageMgr.I.UnReadOf("group").num);
        });

    [Fact]
    public void Unread_messages_of_a_deleted_chat_are_removed_from_the_tabs_red_dot() => Run(
        [Room("group", members: [1, 2, 3])],
        rooms =>
        {
            var counters = LSocialRedPoint.I.SocialRedPointModule;
            string tab = RedPointConfigSocial.PrivateChat.NodeName;
            counters.AddNodeToTree("group", tab);
            counters.SetRedPointNumOfNode("group", 1);

            rooms.HideRoom("group");

            Assert.Equal(0, counters.GetRedPointNumOfNode(tab));
        });

    static ChatMessage Line(long speaker, int number, string id = "") => new()
    {
        from = "group",
        timeStamp = DateTime.UtcNow.Date.Ticks + number,
        messageType = MsgType.PeerToGroup,
        payload = PayloadHelper.CreatePayload(
            PayloadHelper.CreateTextPayloadValue($"Line {number}"), $"{{\"playerID\":{speaker},\"uniqueMessageID\":\"{number}{id}\"}}"),
    };

    [Theory]
    [InlineData(3, RoomAuthority.write | RoomAuthority.modify)]
    [InlineData(7, RoomAuthority.read | RoomAuthority.write | RoomAuthority.modify)]
    [InlineData(8, RoomAuthority.none)]
    [InlineData(-1, RoomAuthority.none)]
    public void The_permissions_of_a_rank_are_the_sum_of_their_flags(int sum, RoomAuthority rights)
    {
        var byRight = LChatRoomMgr.GetAuthInfoByRoomData(new ChatRoom { authority = { [18110001] = sum } });

        Assert.Equal(rights, byRight.Where(right => right.Value.Count > 0).Aggregate(RoomAuthority.none, (all, right) => all | right.Key));
    }

    static void Run(ChatRoom[] rooms, Action<LChatRoomMgr> test) => WindowStage.Run(_ =>
    {
        LPlayer.I.PlayerID = 1;
        LSocial.Init();
        Hear(new ChatRoomNtf { rooms = [.. rooms] });
        test(LChatRoomMgr.I);
        SessionManagers.LogOut();
    });

    static ChatRoom Room(string name, long time = 0, string kind = "custom", params long[] members) => new()
    {
        roomName = name,
        groupType = kind,
        isCustom = kind == "custom",
        CreateTime = time,
        members = [.. members.Select(id => new PlayerSummary { playerId = id })],
    };
}
