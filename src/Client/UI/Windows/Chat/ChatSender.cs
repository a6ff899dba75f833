using Skeln.Social;

namespace UI;

/// <summary>
/// Sends the player's text, attachment or voice message as a post (on the feed) or to the open room. A new conversation has no room yet, so
/// the first message requests one and waits for it.
/// </summary>
sealed class ChatSender(SceneObject root) : WindowPart<UIChat>(root)
{
    /// <summary>Messages waiting for the room with a partner, by the partner's id. Called with the room's name.</summary>
    readonly Dictionary<long, Action<string>> pendingMessages = [];

    ChatInput Input => Window.Room.Input;

    /// <summary>Returns false if the text stays in the row, because it can't be sent or is waiting for its room.</summary>
    public bool SendText(string text)
    {
        Window.Room.CloseEmojis();
        if (Window.Room.IsOnFeed) return LFeedPostMgr.I.SendTextPost(text);

        return SendToRoom(room => SendText(room, text), sentLater: room => Input.RemoveSentText(room, text));
    }

    /// <inheritdoc cref="SendText(string)"/>
    public bool SendShared(ShareDataBase shared)
    {
        Window.Room.CloseEmojis();
        if (Window.Room.IsOnFeed)
        {
            Post(shared);
            return true;
        }

        return SendToRoom(room => SendShared(room, shared), sentLater: room =>
        {
            Input.RemoveSentText(room, shared.appendMsg ?? "");
            Input.Attach(null);
        });
    }

    public void SendVoice(byte[] voice)
    {
        if (Window.Room.IsOnFeed)
            LFeedPostMgr.I.SendFileTypePost(PostContentType.AudioType, voice);
        else
            SendToRoom(room => SendVoice(room, voice), sentLater: _ => { });
    }

    /// <summary>Sends the waiting messages whose rooms are now connected.</summary>
    [PopupEvent(TEventType.ChatRoomConnectSuccess)]
    public void SendPendingMessages()
    {
        foreach (long partner in pendingMessages.Keys.ToArray())
        {
            if (LChatRoomMgr.I.GetTargetRoomInfo(partner)?.roomName is not { } room || !LChatRoomMgr.I.IsRoomConnected(room))
                continue;

            pendingMessages.Remove(partner, out var send);
            send!(room);
        }
    }

    public static bool SendShared(string room, ShareDataBase shared) => Send(room, () => shared switch
    {
        ShareScreenShotData picture => SendFile(room, PayloadType.ImageType, picture.imageData, picture.appendMsg ?? ""),
        ShareCoordinateData place => LChatMessageMgr.I.SendUserDefinedMessage(
            room, MsgType.PeerToGroup, ShareHelper.CreateShareCoordinateContent(place).ToJson()),
        _ => false,
    });

    protected override void OnHidden() => pendingMessages.Clear();

    static bool SendText(string room, string text) =>
        Send(room, () => LChatMessageMgr.I.SendTextMessage(room, MsgType.PeerToGroup, text));

    static bool SendVoice(string room, byte[] voice) => Send(room, () => SendFile(room, PayloadType.AudioType, voice, ""));

    static bool SendFile(string room, PayloadType type, byte[] file, string text) =>
        LChatMessageMgr.I.SendFileTypeMessage(room, MsgType.PeerToGroup, type, file, text);

    static bool Send(string room, Func<bool> send)
    {
        bool isSent = UIChatHelper.ChatMessageCheck(room) && send();
        if (isSent) UpdateLastContact(room);
        return isSent;
    }

    /// <summary>Updates the time of the last contact with friends in a private room. The friend list is sorted by it.</summary>
    static void UpdateLastContact(string room)
    {
        if (!LChatRoomMgr.I.IsPrivateChatCustomRoom(room)) return;

        foreach (var member in LChatRoomMgr.I.GetRoomInfo(room)!.members)
            if (LFriend.I.IsFriend(member.playerId)) LFriend.I.FriendUpdateContactReq(member.playerId);
    }

    static void Post(ShareDataBase shared)
    {
        if (shared is ShareScreenShotData picture)
            LFeedPostMgr.I.SendFileTypePost(PostContentType.ImageType, picture.imageData, picture.appendMsg);
        else if (shared is ShareCoordinateData place)
            LFeedPostMgr.I.SendUserdefinedPost(ShareHelper.CreateShareCoordinateContent(place).ToJson());
    }

    /// <summary>Sends to the open room. For a new conversation, requests its room first, which may take a while.</summary>
    /// <param name="sentLater">Called with the room's name when a delayed message has been sent.</param>
    /// <returns>Whether it has been sent immediately.</returns>
    bool SendToRoom(Func<string, bool> send, Action<string> sentLater)
    {
        if (Window.Private.PartnerWithoutRoom is not { } partner) return send(Window.CurrentChannel);

        if (!pendingMessages.ContainsKey(partner.ID)) LChatRoomMgr.I.CreatePrivateChatRoom([partner.ID], "");
        pendingMessages[partner.ID] = room =>
        {
            if (send(room)) sentLater(room);
        };
        return false;
    }

    /// <summary>
    /// Repeats requests that may have been lost with the connection. If the room already exists, the server returns that one.
    /// </summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void RetryRoomRequests()
    {
        foreach (long partner in pendingMessages.Keys) LChatRoomMgr.I.CreatePrivateChatRoom([partner], "");
    }

    [PopupEvent(TEventType.OnCreateChatRoomAck)]
    void OnRoomCreated(CreateChatRoomAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) pendingMessages.Clear();
    }
}
