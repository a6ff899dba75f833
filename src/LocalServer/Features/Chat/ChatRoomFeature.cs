using Game.Config;

namespace LocalServer;

/// <summary>
/// All chat rooms, and who belongs to them. The World room is open to everyone, and the room for all servers to those who have unlocked it.
/// Alliances have their own rooms, and players can create others.
/// </summary>
sealed class ChatRoomFeature(World world, PeopleFeature people, AllianceRoomFeature alliances, FileFeature files)
{
    const int MaxTitleLength = 20;

    /// <summary>Maximum length of a pinned message, including the data that clients store with it.</summary>
    const int MaxPinLength = 2 * ChatFeature.MaxLineLength;

    const string CrossServerKey = "CrossServeOpen";

    PrivateRooms Rooms => world.Chats.Get<PrivateRooms>();

    public GetCrossChatRoomAck FindCrossServer(Player player, GetCrossChatRoomReq request) => new()
    {
        roomName = player.IsOpen(CrossServerKey) ? ChatAddress.CrossServer : "",
    };

    /// <summary>Adds the address to which private messages to the player are sent.</summary>
    public void OnDescribing(Player player, Describing describing) =>
        describing.Info.unifyInfo.chatAccount = ChatAddress.OfPlayer(player.Id);

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        var notice = new ChatRoomNtf { rooms = [new() { roomName = ChatAddress.World, groupType = "server" }] };
        if (player.IsOpen(CrossServerKey))
            notice.rooms.Add(new() { roomName = ChatAddress.CrossServer, groupType = "cross_server" });
        notice.rooms.AddRange(alliances.ListFor(player.Id));
        notice.rooms.AddRange(Rooms.Of(player.Id).Select(ToNotice));
        player.Send(notice);
    }

    public void OnStageWon(Player player, StageWon _)
    {
        if (player.IsOpen(CrossServerKey))
            player.Send(new CrossChatRoomNtf { roomName = ChatAddress.CrossServer });
    }

    public void OnJoined(Player player, JoinedAlliance joined)
    {
        player.Send(new ChatRoomNtf { rooms = [.. alliances.ListFor(player.Id)] });
        SendRoomsOf(player);
    }

    public void OnLeft(Player player, LeftAlliance _) => SendRoomsOf(player);

    public void OnLooksChanged(Player player, LooksChanged _) => SendRoomsOf(player);

    /// <summary>If two people already have a room of their own, they get that one instead of another untitled one.</summary>
    public CreateChatRoomAck Create(Player player, CreateChatRoomReq request)
    {
        var others = request.memberIDs.Where(id => id != player.Id && CanInvite(player, id));
        List<long> members = [player.Id, .. others.Distinct()];
        if (members.Count == 1)
            return request.memberIDs.Contains(player.Id) ? ErrCodeChatRoomPrivatSelf : ErrCodeFriendInBlackList;

        var room = members.Count == 2 && request.title == "" ? Rooms.FindForPair(player.Id, members[1]) : null;
        if (room == null && Rooms.Of(player.Id).Count() >= MetaConfig.PrivateChatCreateChatroomCntLimit)
            return ErrCodeReachCustomRoomLimit;

        room ??= Rooms.Open(player.Id, Shorten(request.title), world.Now.ToUnixTimeSeconds(), members);
        Notify(room);
        return new() { room = ToNotice(room) };
    }

    public InviteChatRoomMemberAck Invite(Player player, InviteChatRoomMemberReq request)
    {
        if (FindJoined(player, request.roomName) is not { } room)
            return new() { errCode = ErrCodeRoomNotExist, roomName = request.roomName };

        long[] strangers = [.. request.memberIDs.Except(room.Members)];
        long[] invited = [.. strangers.Where(id => CanInvite(player, id))];
        if (strangers is not [] && invited is [])
            return new() { errCode = ErrCodeFriendInBlackList, roomName = request.roomName };

        room.Members.AddRange(invited);
        Notify(room);
        return new() { roomName = request.roomName };
    }

    public KickChatRoomMemberAck Kick(Player player, KickChatRoomMemberReq request)
    {
        if (FindOwned(player, request.roomName) is not { } room)
            return new() { errCode = ErrCodeIsNotCustomRoomOwner, roomName = request.roomName };

        RemoveMembers(room, [.. request.memberIDs.Where(id => id != player.Id)]);
        return new() { roomName = request.roomName };
    }

    public ChatRoomChangeNameAck Rename(Player player, ChatRoomChangeNameReq request)
    {
        if (FindJoined(player, request.roomName) is not { } room) return ErrCodeRoomNotExist;

        bool isFit = request.roomTitle.Length is > 0 and <= MaxTitleLength && FoundingFeature.IsAlphanumeric(request.roomTitle);
        if (!isFit) return ErrCodeNameContainInvalidChar;

        room.Title = request.roomTitle;
        Notify(room);
        return new();
    }

    /// <summary>If one of the last two members leaves, the room is closed, so that the other isn't left alone in it.</summary>
    public ChatRoomMemberLeaveAck Leave(Player player, ChatRoomMemberLeaveReq request)
    {
        if (FindJoined(player, request.roomName) is not { } room) return ErrCodeRoomNotExist;

        RemoveMembers(room, room.Members.Count <= 2 ? [.. room.Members] : [player.Id]);
        return new();
    }

    /// <summary>Closes the room if the player owns it; otherwise the player leaves it.</summary>
    public DeleteChatRoomAck Delete(Player player, DeleteChatRoomReq request)
    {
        if (FindOwned(player, request.roomName) is not { } room)
            return Leave(player, new ChatRoomMemberLeaveReq { roomName = request.roomName }).errCode;

        RemoveMembers(room, [.. room.Members]);
        return new();
    }

    public GetChatRoomPlayerInfoAck ListMembers(Player player, GetChatRoomPlayerInfoReq request)
    {
        if (FindJoined(player, request.roomName) is not { } room) return ErrCodeRoomNotExist;

        var members = room.Members.Select(people.FindPerson).OfType<Person>();
        return new() { infos = [.. members.Select(person => person.Info)] };
    }

    public PinMessageAck Pin(Player player, PinMessageReq request)
    {
        if (request.pinedMessage == "") return ErrCodePinEmptyMessage;
        if (request.pinedMessage.Length > MaxPinLength || !files.AreStored(request.pinedMessage)) return ErrCodeWrongParam;
        if (alliances.TryPin(player, request.roomName, request.pinedMessage)) return new();
        if (FindOwned(player, request.roomName) is not { } room) return ErrCodeHasNoPinMessageAuthority;

        room.Pinned = request.pinedMessage;
        foreach (var member in PlayersIn(room))
            member.Send(new PinMessageNtf { RoomName = room.Address, PinedMessage = room.Pinned });
        return new();
    }

    public UnPinMessageAck Unpin(Player player, UnPinMessageReq request)
    {
        if (alliances.TryPin(player, request.roomName, "")) return new();
        if (FindOwned(player, request.roomName) is not { } room) return ErrCodeHasNoPinMessageAuthority;

        room.Pinned = "";
        foreach (var member in PlayersIn(room)) member.Send(new UnPinMessageNtf { RoomName = room.Address });
        return new();
    }

    public bool IsMember(long playerId, string room)
    {
        if (ChatAddress.IsSame(room, ChatAddress.World)) return true;
        if (world.TryFindPlayer(playerId) is not { } player) return false;
        if (ChatAddress.IsSame(room, ChatAddress.CrossServer)) return player.IsOpen(CrossServerKey);

        return alliances.HasRight(playerId, room, RoomRights.Read) || Rooms.Find(room)?.Members.Contains(playerId) == true;
    }

    /// <summary>Whether the player can write in a room that they have entered.</summary>
    public bool CanWrite(long playerId, string room) =>
        ChatAddress.AllianceOf(room) == 0 || alliances.HasRight(playerId, room, RoomRights.Write);

    public IEnumerable<long> MembersOf(string room) => Rooms.Find(room)?.Members ?? [];

    PrivateRoom? FindJoined(Player player, string address) =>
        Rooms.Find(address) is { } room && room.Members.Contains(player.Id) ? room : null;

    PrivateRoom? FindOwned(Player player, string address) =>
        FindJoined(player, address) is { } room && room.Owner == player.Id ? room : null;

    /// <summary>Nobody can be added to a room by a player whom they have blocked.</summary>
    bool CanInvite(Player player, long id) => people.FindPerson(id) is { } other && other.Player?.HasBlocked(player.Id) != true;

    /// <summary>Removes members, and sends the others the new state of the room.</summary>
    void RemoveMembers(PrivateRoom room, long[] leaving)
    {
        foreach (long id in leaving)
        {
            room.Members.Remove(id);
            if (world.TryFindPlayer(id) is { } player) AllianceRoomFeature.RemoveFromRoom(player, room.Address);
        }

        CleanUp(room);
        Notify(room);
    }

    /// <summary>Removes a room if no player is left in it, and chooses a new owner if the old one is gone.</summary>
    void CleanUp(PrivateRoom room)
    {
        var players = PlayersIn(room);
        if (players is [])
            Rooms.All.Remove(room);
        else if (!room.Members.Contains(room.Owner))
            room.Owner = players[0].Id;
    }

    void Notify(PrivateRoom room)
    {
        foreach (var member in PlayersIn(room)) member.Send(new ChatRoomNtf { rooms = [ToNotice(room)] });
    }

    /// <summary>Updates the player's private rooms, because they contain the player's name, picture and alliance.</summary>
    void SendRoomsOf(Player player)
    {
        foreach (var room in Rooms.Of(player.Id).ToArray()) Notify(room);
    }

    Player[] PlayersIn(PrivateRoom room) => [.. room.Members.Select(world.TryFindPlayer).OfType<Player>()];

    static string Shorten(string title) => title.Length <= MaxTitleLength ? title : title[..MaxTitleLength];

    ChatRoom ToNotice(PrivateRoom room) => new()
    {
        roomName = room.Address,
        title = room.Title,
        isCustom = true,
        groupType = "custom",
        pinedMessage = room.Pinned,
        CustomOwnerID = room.Owner,
        CustomMemberCount = room.Members.Count,
        CreateTime = room.Created,
        members = [.. room.Members.Select(people.FindPerson).OfType<Person>().Select(person => person.Summary)],
    };
}

/// <summary>The player no longer belongs to this room.</summary>
sealed record RoomLeft(string Room) : PlayerEvent;

/// <summary>A room created by a player.</summary>
sealed class PrivateRoom
{
    public int Number { get; set; }
    public string Title { get; set; } = "";
    public long Owner { get; set; }

    /// <summary>Unix time in seconds.</summary>
    public long Created { get; set; }

    /// <summary>Players and neighbours.</summary>
    public List<long> Members { get; set; } = [];

    /// <summary>The message pinned to the top of the room, in the clients' format; empty if there is none.</summary>
    public string Pinned { get; set; } = "";

    public string Address => ChatAddress.RoomOf($"custom|{Number}");
}

sealed class PrivateRooms
{
    public List<PrivateRoom> All { get; set; } = [];

    /// <summary>
    /// Number of the last room created. Numbers are never reused, because clients store messages under the room's address.
    /// </summary>
    public int Last { get; set; }

    public IEnumerable<PrivateRoom> Of(long personId) => All.Where(room => room.Members.Contains(personId));

    public PrivateRoom? Find(string address) => All.Find(room => ChatAddress.IsSame(room.Address, address));

    public PrivateRoom? FindForPair(long one, long other) =>
        All.Find(room => room.Members.Count == 2 && room.Members.Contains(one) && room.Members.Contains(other));

    public PrivateRoom Open(long owner, string title, long created, List<long> members)
    {
        var room = new PrivateRoom { Number = ++Last, Owner = owner, Title = title, Created = created, Members = members };
        All.Add(room);
        return room;
    }
}
