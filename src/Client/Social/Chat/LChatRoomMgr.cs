namespace Logic;

/// <summary>The kinds of rooms, as the server names them.</summary>
public static class ChatRoomType
{
    public const string server = "server";
    public const string union = "union";
    public const string custom = "custom";
    public const string crossServer = "cross_server";
}

/// <summary>What the ranks of an alliance may do in a room. A rank's rights are their sum.</summary>
[Flags]
public enum RoomAuthority { none = 0, modify = 1, write = 2, read = 4 }

/// <summary>The rooms that the game server gives to the player, and which of them the chat enters.</summary>
public sealed partial class LChatRoomMgr : SessionIns<LChatRoomMgr>
{
    readonly OrderedDictionary<string, ChatRoom> allRoomsFromGS = new(StringComparer.OrdinalIgnoreCase);
    readonly HashSet<string> connected = new(StringComparer.OrdinalIgnoreCase);

    public int RoomCountFromGS => allRoomsFromGS.Count;

    public string? SelfWorldChatRoomID => allRoomsFromGS.Values.LastOrDefault(room => room.groupType == ChatRoomType.server)?.roomName;
    public string? SelfCrossServerChatRoomID =>
        allRoomsFromGS.Values.LastOrDefault(room => room.groupType == ChatRoomType.crossServer)?.roomName;

    /// <summary>Null outside of an alliance, and in a new one until the server has named its room.</summary>
    public string? SelfUnionChatRoomID => AllUnionCustomRooms.FirstOrDefault()?.roomName;

    /// <summary>The alliance's one room, or none.</summary>
    public List<ChatRoom> AllUnionCustomRooms { get; } = [];

    /// <summary>At a reconnect, too: the server then names all rooms anew, but not those that are gone.</summary>
    public void Init()
    {
        allRoomsFromGS.Clear();
        MessageMgr.RegisterMsg<ChatRoomNtf>(this, OnChatRoomNtf);
        MessageMgr.RegisterMsg<ChatRoomDelNtf>(this, OnChatRoomDelNtf);
        MessageMgr.RegisterMsg<GetAllUnionChatRoomsAck>(this, OnGetAllUnionRooms, silentRefusal: true);
        MessageMgr.RegisterMsg<CrossChatRoomNtf>(this, notice => RefreshCrossServerChatRoom(notice.roomName));
        EventMgr.RegisterEvent(TEventType.AllianceExiting, ForgetAllianceRoom, this);
        EventMgr.RegisterEvent(TEventType.AllianceJoining, OnAllianceJoining, this);
        ForwardAnswers();
    }

    public ChatRoom? GetRoomInfo(string? channelId) => string.IsNullOrEmpty(channelId) ? null : allRoomsFromGS.GetValueOrDefault(channelId);

    public bool IsChannelChatRoom(string? channelId) => GetRoomInfo(channelId) != null;
    public bool IsRoomConnected(string? roomID) => roomID != null && connected.Contains(roomID);
    public bool IsCustomRoom(string? roomId) => GetRoomInfo(roomId) is { isCustom: true };
    public bool IsPrivateChatCustomRoom(string? roomId) => GetRoomInfo(roomId) is { isCustom: true, groupType: ChatRoomType.custom };
    public bool IsUnionCustomRoom(string? roomId) => GetRoomInfo(roomId) is { isCustom: true, groupType: ChatRoomType.union };
    public bool IsUnionChatRoom(string? roomId) => IsUnionOrHordeRoom(GetRoomInfo(roomId));
    public static bool IsUnionOrHordeRoom(ChatRoom? room) => room?.groupType == ChatRoomType.union;

    /// <summary>The room of the player and this one other; a group that holds both is another matter.</summary>
    public ChatRoom? GetTargetRoomInfo(long targetID) => allRoomsFromGS.Values.FirstOrDefault(room =>
        room is { groupType: ChatRoomType.custom, members.Count: 2 } && room.members.Exists(member => member.playerId == targetID));

    public int GetCustomRoomNum() => allRoomsFromGS.Values.Count(room => room.isCustom);

    /// <summary>Called at each sign-in. Enters all rooms anew.</summary>
    public void OnLogin()
    {
        connected.Clear();
        ConnectRooms();
    }

    public void OnDisconnect() => connected.Clear();

    public void OnEnterMucRoom(string roomID, bool success)
    {
        if (!success || !allRoomsFromGS.ContainsKey(roomID) || !connected.Add(roomID)) return;

        // Others may have written before the player came, or while he was gone.
        if (IsPrivateChatCustomRoom(roomID) || LChatMessageMgr.I.GetChannelRecord(roomID) is not [])
            LChatMessageMgr.I.CatchUp(roomID);
        EventMgr.FireEvent(TEventType.ChatRoomConnectSuccess, allRoomsFromGS[roomID].roomName);
    }

    /// <summary>
    /// Called when the service, which had put the player out, lets him in again or refuses. Then he stays out until the game server names
    /// the room again.
    /// </summary>
    public void OnReEnterMucRoom(string roomID, bool success)
    {
        if (success)
            LChatMessageMgr.I.CatchUp(roomID);
        else
            connected.Remove(roomID);
    }

    public void OnLeaveMucRoom(string roomID) => connected.Remove(roomID);

    void OnChatRoomNtf(ChatRoomNtf notice)
    {
        foreach (var room in notice.rooms) allRoomsFromGS[room.roomName] = room;

        ConnectRooms();
        EventMgr.FireEvent(TEventType.OnChatRoomNtf, notice);
        RequestAllUnionChatRoom();
    }

    void OnChatRoomDelNtf(ChatRoomDelNtf notice)
    {
        allRoomsFromGS.Remove(notice.roomName);
        ConnectRooms();
        LChat.I.DeleteSession(notice.roomName);
        EventMgr.FireEvent(TEventType.OnChatRoomDelNtf, notice);
    }

    void OnAllianceJoining()
    {
        ForgetAllianceRoom();
        RequestAllUnionChatRoom();
    }

    void ForgetAllianceRoom()
    {
        AllUnionCustomRooms.Clear();
        ConnectRooms();
    }

    /// <summary>Called when the alliance's rooms arrive. It has one; whatever else the server may list is left out.</summary>
    void OnGetAllUnionRooms(GetAllUnionChatRoomsAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        var own = answer.ChatRooms.Find(IsUnionOrHordeRoom);
        AllUnionCustomRooms.Clear();
        if (own != null)
        {
            AllUnionCustomRooms.Add(own);
            allRoomsFromGS.TryAdd(own.roomName, own);
        }

        ConnectRooms();
        LSocialRedPoint.I.UpdateAllianceRedPoints(answer.ChatRooms);
        EventMgr.FireEvent(TEventType.ChatGetAllUnionCustomRooms);
    }

    void RefreshCrossServerChatRoom(string roomName)
    {
        var room = new ChatRoom { roomName = roomName, groupType = ChatRoomType.crossServer };
        allRoomsFromGS.TryAdd(roomName, room);
        ConnectRooms();
        EventMgr.FireEvent(TEventType.OnChatRoomNtf, new ChatRoomNtf { rooms = [room] });
    }

    /// <summary>Enters what belongs to the player and leaves the rest; the answers say what came of it.</summary>
    void ConnectRooms()
    {
        if (!LChat.I.IsOnline) return;

        foreach (string room in connected.Where(room => !IsWanted(room)).ToArray())
            LChat.I.LeaveMucRoom(room);
        foreach (string room in allRoomsFromGS.Keys)
            if (IsWanted(room) && !connected.Contains(room)) LChat.I.EnterMucRoom(room);
    }

    bool IsWanted(string roomID) =>
        GetRoomInfo(roomID) is { } room && (!IsUnionOrHordeRoom(room) || Net.Xmpp.Stanza.IsSame(roomID, SelfUnionChatRoomID));
}
