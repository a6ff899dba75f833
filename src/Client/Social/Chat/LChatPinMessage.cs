namespace Logic;

/// <summary>The message that is pinned in a room. The game server stores it as the JSON of a <see cref="ChatMessage"/>.</summary>
public sealed class LChatPinMessage : SessionIns<LChatPinMessage>
{
    readonly Dictionary<string, ChatMessage> pinnedMessages = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyDictionary<string, ChatMessage> PinnedMessages => pinnedMessages;

    /// <summary>Also called after a reconnect. Clears everything, since messages may have been unpinned in the meantime.</summary>
    public void Init()
    {
        foreach (string room in pinnedMessages.Keys.ToArray()) RemovePinned(room);
        MessageMgr.RegisterMsg<PinMessageNtf>(this, notice => RecordPinnedMsg(notice.RoomName, notice.PinedMessage));
        MessageMgr.RegisterMsg<UnPinMessageNtf>(this, notice => RemovePinned(notice.RoomName));
        EventMgr.RegisterEvent(TEventType.OnChatRoomNtf, OnChatRoomNtf, this);
        EventMgr.RegisterEvent(TEventType.OnChatRoomDelNtf, OnChatRoomDelNtf, this);
    }

    /// <summary>Whether the player can pin messages: as the owner of a private room, or with a rank that manages the alliance's.</summary>
    public static bool CanPin(string room)
    {
        if (LChatRoomMgr.I.GetRoomInfo(room) is not { } info) return false;
        if (info.isCustom) return info.CustomOwnerID == LPlayer.I.PlayerID;

        return LChatRoomMgr.IsUnionOrHordeRoom(info) && LChatRoomMgr.IsManagerOfRoom();
    }

    /// <summary>Takes effect when the server's notice arrives.</summary>
    public static void PinMessage(string roomId, ChatMessage message) =>
        MessageMgr.Send(new PinMessageReq { roomName = roomId, pinedMessage = Payload.Write(message) });

    public static void UnPinMessage(string roomId) => MessageMgr.Send(new UnPinMessageReq { roomName = roomId });

    /// <summary>Adds the pinned message to the room's messages, so that the player can view it there.</summary>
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

    /// <summary>Stores the pinned message of a room. Ignores empty ones.</summary>
    void RecordPinnedMsg(string roomId, string json)
    {
        if (json == "") return;

        if (Payload.Read<ChatMessage>(json) is not { } message)
        {
            D.Warning("Fail to resolve json string! The pinned line of {0} isn't a message.", roomId);
            return;
        }

        pinnedMessages[roomId] = message;
        EventMgr.FireEvent(TEventType.ChatUpdatePinnedMsg, roomId);
    }

    void RemovePinned(string roomId)
    {
        if (pinnedMessages.Remove(roomId)) EventMgr.FireEvent(TEventType.ChatUpdatePinnedMsg, roomId);
    }
}
