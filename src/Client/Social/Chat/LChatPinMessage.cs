namespace Logic;

/// <summary>
/// The one line that a room may keep in everybody's sight. The game server holds it, as the JSON of a <see cref="ChatMessage"/>.
/// </summary>
public sealed class LChatPinMessage : SessionIns<LChatPinMessage>
{
    readonly Dictionary<string, ChatMessage> pinnedMessages = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyDictionary<string, ChatMessage> PinnedMessages => pinnedMessages;

    /// <summary>At a reconnect, too: nobody names the lines that were taken down meanwhile.</summary>
    public void Init()
    {
        foreach (string room in pinnedMessages.Keys.ToArray()) Forget(room);
        MessageMgr.RegisterMsg<PinMessageNtf>(this, notice => RecordPinnedMsg(notice.RoomName, notice.PinedMessage));
        MessageMgr.RegisterMsg<UnPinMessageNtf>(this, notice => Forget(notice.RoomName));
        EventMgr.RegisterEvent(TEventType.OnChatRoomNtf, OnChatRoomNtf, this);
        EventMgr.RegisterEvent(TEventType.OnChatRoomDelNtf, OnChatRoomDelNtf, this);
    }

    /// <summary>Only those who look after a room pin lines there.</summary>
    public static bool MayPin(string room)
    {
        if (LChatRoomMgr.I.GetRoomInfo(room) is not { } info) return false;
        if (info.isCustom) return info.CustomOwnerID == LPlayer.I.PlayerID;

        return LChatRoomMgr.IsUnionOrHordeRoom(info) && LChatRoomMgr.IsManagerOfRoom();
    }

    /// <summary>Counts once the server has told everybody.</summary>
    public static void PinMessage(string roomId, ChatMessage message) =>
        MessageMgr.Send(new PinMessageReq { roomName = roomId, pinedMessage = Payload.Write(message) });

    public static void UnPinMessage(string roomId) => MessageMgr.Send(new UnPinMessageReq { roomName = roomId });

    /// <summary>Puts the line among the room's others, for a player who wants to see it there.</summary>
    public void GetContentOfPinnedMessage(string roomId)
    {
        if (pinnedMessages.TryGetValue(roomId, out var message))
            LChatMessageMgr.I.OnReceiveMessage(message, pinnedMessage: true);
    }

    void OnChatRoomNtf(ChatRoomNtf notice)
    {
        foreach (var room in notice.rooms) RecordPinnedMsg(room.roomName, room.pinedMessage);
    }

    void OnChatRoomDelNtf(ChatRoomDelNtf notice) => pinnedMessages.Remove(notice.roomName);

    /// <summary>Remembers the line that is pinned in a room. An empty one leaves the former in place.</summary>
    void RecordPinnedMsg(string roomId, string json)
    {
        if (json == "") return;

        if (Payload.Read<ChatMessage>(json) is not { } message)
        {
            D.Warning("Fail to resolve json string! The pinned line of {0} is no message.", roomId);
            return;
        }

        pinnedMessages[roomId] = message;
        EventMgr.FireEvent(TEventType.ChatUpdatePinnedMsg, roomId);
    }

    void Forget(string roomId)
    {
        if (pinnedMessages.Remove(roomId)) EventMgr.FireEvent(TEventType.ChatUpdatePinnedMsg, roomId);
    }
}
