using Skeln.Social;

namespace UI;

/// <summary>
/// Sends what the player writes, shares or says: as a post while he is on the feed, else into the open room. With somebody new there is no
/// room yet; then it goes out with the first words, as soon as that is there, whatever the player looks at by then.
/// </summary>
sealed class ChatPost(SceneObject root) : WindowPart<UIChat>(root)
{
    /// <summary>What waits for the room with a partner, by his id. It gets the room's name.</summary>
    readonly Dictionary<long, Action<string>> firstWords = [];

    ChatInput Input => Window.Room.Input;

    /// <summary>False when the words stay in the row: they couldn't go out, or wait for their room.</summary>
    public bool SendText(string text)
    {
        Window.Room.CloseEmojis();
        if (Window.Room.IsOnFeed) return LFeedPostMgr.I.SendTextPost(text);

        return SendToRoom(room => SendText(room, text), sentLater: room => Input.ForgetSent(room, text));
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
            Input.ForgetSent(room, shared.appendMsg ?? "");
            Input.Hold(null);
        });
    }

    public void SendVoice(byte[] voice)
    {
        if (Window.Room.IsOnFeed)
            LFeedPostMgr.I.SendFileTypePost(PostContentType.AudioType, voice);
        else
            SendToRoom(room => SendVoice(room, voice), sentLater: _ => { });
    }

    /// <summary>Sends the first words into each room that has come to be.</summary>
    [PopupEvent(TEventType.ChatRoomConnectSuccess)]
    public void SendFirstWords()
    {
        foreach (long partner in firstWords.Keys.ToArray())
        {
            if (LChatRoomMgr.I.GetTargetRoomInfo(partner)?.roomName is not { } room || !LChatRoomMgr.I.IsRoomConnected(room))
                continue;

            firstWords.Remove(partner, out var send);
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

    protected override void OnHidden() => firstWords.Clear();

    static bool SendText(string room, string text) =>
        Send(room, () => LChatMessageMgr.I.SendTextMessage(room, MsgType.PeerToGroup, text));

    static bool SendVoice(string room, byte[] voice) => Send(room, () => SendFile(room, PayloadType.AudioType, voice, ""));

    static bool SendFile(string room, PayloadType type, byte[] file, string words) =>
        LChatMessageMgr.I.SendFileTypeMessage(room, MsgType.PeerToGroup, type, file, words);

    static bool Send(string room, Func<bool> send)
    {
        bool isSent = UIChatHelper.ChatMessageCheck(room) && send();
        if (isSent) TellOfContact(room);
        return isSent;
    }

    /// <summary>Tells the list of friends with whom the player has talked last.</summary>
    static void TellOfContact(string room)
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

    /// <summary>Sends into the open room, or asks for the room with somebody new, which may take a while.</summary>
    /// <param name="sentLater">Follows, with the room's name, when something that had to wait has gone out.</param>
    /// <returns>It has gone out.</returns>
    bool SendToRoom(Func<string, bool> send, Action<string> sentLater)
    {
        if (Window.Private.PartnerWithoutRoom is not { } partner) return send(Window.CurrentChannel);

        if (!firstWords.ContainsKey(partner.ID)) LChatRoomMgr.I.CreatePrivateChatRoom([partner.ID], "");
        firstWords[partner.ID] = room =>
        {
            if (send(room)) sentLater(room);
        };
        return false;
    }

    /// <summary>What was asked while the connection was away has reached nobody. Two people never get a second room.</summary>
    [PopupEvent(TEventType.ReconnectSuccess)]
    void AskForRoomsAgain()
    {
        foreach (long partner in firstWords.Keys) LChatRoomMgr.I.CreatePrivateChatRoom([partner], "");
    }

    [PopupEvent(TEventType.OnCreateChatRoomAck)]
    void OnRoomCreated(CreateChatRoomAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) firstWords.Clear();
    }
}
