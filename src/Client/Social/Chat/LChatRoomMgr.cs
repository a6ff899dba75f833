namespace Logic;

/// <summary>Types of rooms, as named by the server.</summary>
public static class ChatRoomType
{
    public const string server = "server";
    public const string union = "union";
    public const string custom = "custom";
    public const string crossServer = "cross_server";
}

/// <summary>Permissions of a rank in a room of its alliance. They are added up.</summary>
[Flags]
public enum RoomAuthority { none = 0, modify = 1, write = 2, read = 4 }

/// <summary>The player's rooms according to the game server. Enters and leaves them in the chat.</summary>
public sealed partial class LChatRoomMgr : SessionIns<LChatRoomMgr>
{
    readonly OrderedDictionary<string, ChatRoom> allRoomsFromGS = new(StringComparer.OrdinalIgnoreCase);
    readonly HashSet<string> connected = new(StringComparer.OrdinalIgnoreCase);

    public int RoomCountFromGS => allRoomsFromGS.Count;

    public string? SelfWorldChatRoomID => allRoomsFromGS.Values.LastOrDefault(room => room.groupType == ChatRoomType.server)?.roomName;
    public string? SelfCrossServerChatRoomID =>
        allRoomsFromGS.Values.LastOrDefault(room => room.groupType == ChatRoomType.crossServer)?.roomName;

    /// <summary>Null if the player has no alliance, or its room isn't known yet.</summary>
    public string? SelfUnionChatRoomID => AllUnionCustomRooms.FirstOrDefault()?.roomName;

    /// <summary>Contains the alliance's room, or nothing.</summary>
    public List<ChatRoom> AllUnionCustomRooms { get; } = [];

    /// <summary>Also called after a reconnect. The server then sends all rooms again, but no notice about deleted ones.</summary>
    public void Init()
    {
        allRoomsFromGS.Clear();
        MessageMgr.RegisterMsg<ChatRoomNtf>(this, OnChatRoomNtf);
        MessageMgr.RegisterMsg<ChatRoomDelNtf>(this, OnChatRoomDelNtf);
        MessageMgr.RegisterMsg<GetAllUnionChatRoomsAck>(this, OnGetAllUnionRooms, silentRefusal: true);
        MessageMgr.RegisterMsg<CrossChatRoomNtf>(this, notice => RefreshCrossServerChatRoom(notice.roomName));
        EventMgr.RegisterEvent(TEventType.AllianceExiting, ClearAllianceRoom, this);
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

    /// <summary>Returns the private room that contains only the player and the given one.</summary>
    public ChatRoom? GetTargetRoomInfo(long targetID) => allRoomsFromGS.Values.FirstOrDefault(room =>
        room is { groupType: ChatRoomType.custom, members.Count: 2 } && room.members.Exists(member => member.playerId == targetID));

    public int GetCustomRoomNum() => allRoomsFromGS.Values.Count(room => room.isCustom);

    /// <summary>Called after each sign-in. Enters the rooms again.</summary>
    public void OnLogin()
    {
        connected.Clear();
        ConnectRooms();
    }

    public void OnDisconnect() => connected.Clear();

    public void OnEnterMucRoom(string roomID, bool success)
    {
        if (!success || !allRoomsFromGS.ContainsKey(roomID) || !connected.Add(roomID)) return;

        // There may be messages from before the player entered the room, or from while they were offline.
        if (IsPrivateChatCustomRoom(roomID) || LChatMessageMgr.I.GetChannelRecord(roomID) is not [])
            LChatMessageMgr.I.CatchUp(roomID);
        EventMgr.FireEvent(TEventType.ChatRoomConnectSuccess, allRoomsFromGS[roomID].roomName);
    }

    /// <summary>Called when the client tried to enter a room again after the service had removed the player.</summary>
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
        ClearAllianceRoom();
        RequestAllUnionChatRoom();
    }

    void ClearAllianceRoom()
    {
        AllUnionCustomRooms.Clear();
        ConnectRooms();
    }

    /// <summary>Called when the alliance's rooms have arrived. The player only enters the first one.</summary>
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

    /// <summary>Enters the player's rooms and leaves all others. The results arrive later.</summary>
    void ConnectRooms()
    {
        if (!LChat.I.IsOnline) return;

        foreach (string room in connected.Where(room => !ShouldJoin(room)).ToArray())
            LChat.I.LeaveMucRoom(room);
        foreach (string room in allRoomsFromGS.Keys)
            if (ShouldJoin(room) && !connected.Contains(room)) LChat.I.EnterMucRoom(room);
    }

    bool ShouldJoin(string roomID) =>
        GetRoomInfo(roomID) is { } room && (!IsUnionOrHordeRoom(room) || Net.Xmpp.Stanza.IsSame(roomID, SelfUnionChatRoomID));
}
