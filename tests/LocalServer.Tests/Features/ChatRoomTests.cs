namespace LocalServer.Tests;

public sealed class ChatRoomTests
{
    const long Neighbour = NeighbourFeature.FirstId + 7;

    readonly TestPlayer owner = TestPlayer.New();

    ChatRoomFeature Rooms => owner.Feature<ChatRoomFeature>();

    ChatRoom Open(params List<long> members) => owner.Ask<CreateChatRoomAck>(new CreateChatRoomReq { memberIDs = members, title = members.Count > 1 ? "Three" : "" }).room;

    [Fact]
    public void Two_people_have_one_room_whoever_asks_for_it()
    {
        var other = owner.Another().LogIn();

        string room = Open(other.Id).roomName;

        Assert.Equal(room, other.Ask<CreateChatRoomAck>(new CreateChatRoomReq { memberIDs = [owner.Id] }).room.roomName);
        Assert.NotEqual(room, Open(other.Id, Neighbour).roomName);
    }

    [Fact]
    public void A_member_may_rename_and_leave_and_only_the_owner_puts_somebody_out()
    {
        var other = owner.Another().LogIn();
        var stranger = owner.Another("third").LogIn();
        string room = Open(other.Id, Neighbour).roomName;

        Assert.NotEqual(ErrCodeSuccess, stranger.Ask<ChatRoomChangeNameAck>(new ChatRoomChangeNameReq { roomName = room, roomTitle = "Mine" }).errCode);
        Assert.NotEqual(ErrCodeSuccess, other.Ask<KickChatRoomMemberAck>(new KickChatRoomMemberReq { roomName = room, memberIDs = [owner.Id] }).errCode);
        Assert.NotEqual(ErrCodeSuccess, other.Ask<PinMessageAck>(new PinMessageReq { roomName = room, pinedMessage = "{}" }).errCode);

        other.Send(new ChatRoomChangeNameReq { roomName = room, roomTitle = "Ours" });
        Assert.Equal("Ours", owner.Received.OfType<ChatRoomNtf>().Last().rooms[0].title);

        other.Send(new ChatRoomMemberLeaveReq { roomName = room });
        Assert.False(Rooms.IsMember(other.Id, room));
        Assert.True(Rooms.IsMember(owner.Id, room));
        Assert.Equal(room, other.Got<ChatRoomDelNtf>().roomName);
    }

    [Fact]
    public void Rooms_are_there_after_a_restart_and_end_with_their_owner()
    {
        string room = Open(Neighbour).roomName;

        owner.Restart();
        Assert.Contains(owner.Received.OfType<ChatRoomNtf>().Last().rooms, known => known.roomName == room);

        owner.Send(new DeleteChatRoomReq { roomName = room });
        Assert.False(Rooms.IsMember(owner.Id, room));
        Assert.NotEqual(room, Open(Neighbour).roomName);
    }

    [Fact]
    public void Who_has_blocked_somebody_is_not_drawn_into_his_room()
    {
        var other = owner.Another().LogIn();
        other.Send(new PlayerChatBlockReq { targetId = owner.Id, action = ChatBlockAction.ChatBlockAdd });

        Assert.Equal(ErrCodeFriendInBlackList, owner.Ask<CreateChatRoomAck>(new CreateChatRoomReq { memberIDs = [other.Id] }).errCode);
    }
}
