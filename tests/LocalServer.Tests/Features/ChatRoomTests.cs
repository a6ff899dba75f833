namespace LocalServer.Tests;

public sealed class ChatRoomTests
{
    const long Neighbour = NeighbourFeature.FirstId + 7;

    readonly TestPlayer owner = TestPlayer.New();

    ChatRoomFeature Rooms => owner.Feature<ChatRoomFeature>();

    ChatRoom Open(params List<long> members) =>
        owner.Ask(new CreateChatRoomReq { memberIDs = members, title = members.Count > 1 ? "Three" : "" }).room;

    [Fact]
    public void Two_players_share_one_room_regardless_of_who_opens_it()
    {
        var other = owner.Another().LogIn();

        string room = Open(other.Id).roomName;

        Assert.Equal(room, other.Ask(new CreateChatRoomReq { memberIDs = [owner.Id] }).room.roomName);
        Assert.NotEqual(room, Open(other.Id, Neighbour).roomName);
    }

    [Fact]
    public void A_member_may_rename_and_leave_and_only_the_owner_can_remove_members()
    {
        var other = owner.Another().LogIn();
        var stranger = owner.Another("third").LogIn();
        string room = Open(other.Id, Neighbour).roomName;

        Assert.Equal(ErrCodeRoomNotExist, stranger.Ask(new ChatRoomChangeNameReq { roomName = room, roomTitle = "Mine" }).errCode);
        Assert.Equal(ErrCodeIsNotCustomRoomOwner, other.Ask(new KickChatRoomMemberReq { roomName = room, memberIDs = [owner.Id] }).errCode);
        Assert.NotEqual(ErrCodeSuccess, other.Ask(new PinMessageReq { roomName = room, pinedMessage = "{}" }).errCode);

        const string withMarks = "เพื่อน";
        other.Send(new ChatRoomChangeNameReq { roomName = room, roomTitle = withMarks });
        Assert.Equal(withMarks, owner.Received.OfType<ChatRoomNtf>().Last().rooms[0].title);

        other.Send(new ChatRoomMemberLeaveReq { roomName = room });
        Assert.False(Rooms.IsMember(other.Id, room));
        Assert.True(Rooms.IsMember(owner.Id, room));
        Assert.Equal(room, other.Got<ChatRoomDelNtf>().roomName);
    }

    [Fact]
    public void Rooms_survive_a_restart_and_can_be_closed_by_their_owner()
    {
        string room = Open(Neighbour).roomName;

        owner.Restart();
        Assert.Contains(owner.Received.OfType<ChatRoomNtf>().Last().rooms, known => known.roomName == room);

        owner.Send(new DeleteChatRoomReq { roomName = room });
        Assert.False(Rooms.IsMember(owner.Id, room));
        Assert.NotEqual(room, Open(Neighbour).roomName);
    }

    [Fact]
    public void A_room_of_two_closes_when_one_of_them_leaves()
    {
        var other = owner.Another().LogIn();
        string room = Open(other.Id).roomName;

        other.Send(new ChatRoomMemberLeaveReq { roomName = room });

        Assert.Equal(room, owner.Got<ChatRoomDelNtf>().roomName);
        Assert.NotEqual(room, Open(other.Id).roomName);
    }

    [Fact]
    public void A_new_player_name_appears_in_their_rooms_at_once()
    {
        var other = owner.Another().LogIn();
        Open(other.Id);

        other.Send(new ChangeNameReq { name = "Tarragon" });

        Assert.Contains(owner.Received.OfType<ChatRoomNtf>().Last().rooms[0].members, member => member.head.name == "Tarragon");
    }

    [Fact]
    public void A_player_cant_be_added_to_the_room_of_someone_they_blocked()
    {
        var other = owner.Another().LogIn();
        other.Send(new PlayerChatBlockReq { targetId = owner.Id, action = ChatBlockAction.ChatBlockAdd });

        Assert.Equal(ErrCodeFriendInBlackList, owner.Ask(new CreateChatRoomReq { memberIDs = [other.Id] }).errCode);

        var invitation = new InviteChatRoomMemberReq { roomName = Open(Neighbour).roomName, memberIDs = [other.Id] };
        Assert.Equal(ErrCodeFriendInBlackList, owner.Ask(invitation).errCode);
    }

    [Fact]
    public void Only_ranks_with_the_permission_can_pin_a_message_in_an_alliance_room()
    {
        var leader = TestPlayer.Founder();
        var member = leader.Ally();
        string room = leader.Ask(new GetAllUnionChatRoomsReq()).ChatRooms[0].roomName;

        Assert.NotEqual(ErrCodeSuccess, member.Ask(new PinMessageReq { roomName = room, pinedMessage = "{}" }).errCode);
        Assert.Equal(ErrCodeSuccess, leader.Ask(new PinMessageReq { roomName = room, pinedMessage = "{}" }).errCode);
        Assert.Equal("{}", member.Got<PinMessageNtf>().PinedMessage);
    }

    [Fact]
    public void A_pinned_message_cant_hide_a_foreign_file_in_deeply_nested_data()
    {
        const int depth = 100;
        var leader = TestPlayer.Founder();
        string room = leader.Ask(new GetAllUnionChatRoomsReq()).ChatRooms[0].roomName;
        string data = """{"customHead":"https://stranger/head.png"}""";
        for (int i = 0; i < depth; i++) data = $$"""{"a":{{data}}}""";

        Assert.Equal(ErrCodeWrongParam, leader.Ask(new PinMessageReq { roomName = room, pinedMessage = data }).errCode);
    }

    [Fact]
    public void Additional_alliance_rooms_are_open_to_the_chosen_ranks()
    {
        int recruit = CUnionClass.IdOf(1);
        var leader = TestPlayer.Founder();
        var member = leader.Ally();
        var rooms = leader.Feature<ChatRoomFeature>();
        Assert.Equal(ErrCodeReachMaxChatRoomNum, leader.Ask(new CreateUnionChatRoomReq { title = "Officers" }).errCode);
        leader.Alliance.Rooms.Add(new() { Number = 1, Title = "Officers" });
        string room = ChatAddress.OfAlliance(leader.Alliance.Id, 1);

        // At first only the leader's rank has rights.
        leader.Alliance.Rooms[1].Rights[CUnionClass.IdOf(Member.LeaderRank)] = 7;
        Assert.True(rooms.IsMember(leader.Id, room));
        Assert.False(rooms.IsMember(member.Id, room));

        leader.Send(new SetChatRoomAuthorityReq { RoomName = room, read = [recruit] });
        Assert.True(rooms.IsMember(member.Id, room));
        Assert.False(rooms.CanWrite(member.Id, room));
        Assert.NotEqual(ErrCodeSuccess, member.Ask(new DeleteUnionChatRoomReq { roomName = room }).errCode);

        // Changing the member's rank closes the room to them at once, and changing it back opens it again.
        leader.Send(new UnionMemberClassAdjustReq { targetPlayerID = member.Id, targetClassID = recruit + 1 });
        Assert.Equal(room, member.Got<ChatRoomDelNtf>().roomName);
        member.Received.Clear();
        leader.Send(new UnionMemberClassAdjustReq { targetPlayerID = member.Id, targetClassID = recruit });
        Assert.Contains(member.Received.OfType<ChatRoomNtf>(), notice => notice.rooms[0].roomName == room);

        leader.Send(new DeleteUnionChatRoomReq { roomName = room });
        Assert.False(rooms.IsMember(member.Id, room));
        Assert.Equal(room, member.Got<ChatRoomDelNtf>().roomName);
    }
}
