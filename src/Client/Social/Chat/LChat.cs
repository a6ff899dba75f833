namespace Logic;

/// <summary>The game's interface to the chat service. Signs the character in and forwards what it receives to other managers.</summary>
public sealed class LChat : SessionIns<LChat>, IChatClientHandler
{
    /// <summary>In seconds.</summary>
    const int LoginTimeout = 15, HeartBeat = 15;

    internal const int SentMessages = 10146012;

    readonly ChatClient client;
    readonly Dictionary<long, PlayerHeadInfo> playerHeadInfo = [];

    public LChat() => client = new ChatClient(this, Path.Combine(Folders.Data, "chat"), HeartBeat);

    /// <summary>Chat address of the player; empty before the first login.</summary>
    public string accountID => client.BareJID;

    public bool IsOnline => client.IsOnline;

    public void Init()
    {
        FrameUpdateMgr.RegisterRenderingUpdate(this, _ => Update());
        EventMgr.RegisterEvent(TEventType.ReconnectResetLogic, Login, this);
        MessageMgr.RegisterMsg<GetPlayerHeadInfoAck>(this, OnGetPlayerHeadInfoAck);
        LChatMessageMgr.I.Init();
        LChatPinMessage.I.Init();
        LChatRoomMgr.I.Init();
    }

    /// <summary>Called when the platform has authorized the character, and after each reconnect to the game server.</summary>
    public void Login() => client.Login(LoginTimeout);

    internal void Login(Net.Xmpp.XmppAccount account) => client.Login(account, LoginTimeout);

    /// <summary>Whether the address is that of a room.</summary>
    public static bool HasMucRoomFormat(string? channelID) => ChatAddress.IsRoom(channelID);

    public IReadOnlyDictionary<string, SessionInfo> GetSessionList() => client.GetSessionList();

    public void DeleteSession(params string[] sessionIDs) => client.DeleteSession(sessionIDs);

    /// <returns>The id that identifies the message if it is refused.</returns>
    public string SendMessage(string to, MsgType messageType, PayloadValueBase payloadValue, Dictionary<string, object?> meta)
    {
        Statistic.I.MakeStatistic(SentMessages, 1);
        return client.SendMessage(to, messageType, payloadValue, MiniJSON.Serialize(meta));
    }

    /// <summary>Creates a message from the player without sending it.</summary>
    public ChatMessage CreateChatMessage(string to, MsgType messageType, PayloadValueBase payloadValue, Dictionary<string, object?> meta) =>
        client.CreateChatMessage(to, messageType, PayloadHelper.CreatePayload(payloadValue, MiniJSON.Serialize(meta)));

    public void EnterMucRoom(string roomID) => client.EnterMucRoom(roomID, "");

    public void LeaveMucRoom(string roomID) => client.LeaveMucRoom(roomID);

    /// <summary>Requests messages from the archive. They arrive as a page of history.</summary>
    /// <param name="ticks">UTC time.</param>
    /// <param name="isAfter">True for the messages after that time, oldest first; false for the latest ones before it.</param>
    public void GetHistoryMessageByTimeStamp(string with, long ticks, bool isAfter, int count) =>
        client.GetHistoryMessageByTimeStamp(with, new DateTime(ticks, DateTimeKind.Utc), isAfter, count);

    /// <summary>Always asks the server. The answer fires <see cref="TEventType.PlayerHeadInfoAck"/>.</summary>
    public void RequestPlayerHeadInfo(IEnumerable<long> playerIDs) =>
        MessageMgr.Send(new GetPlayerHeadInfoReq { targetID = [.. playerIDs] });

    public PlayerHeadInfo? GetPlayerHeadInfo(long playerID) => playerHeadInfo.GetValueOrDefault(playerID);

    public void ClearPlayerHeadInfo() => playerHeadInfo.Clear();

    protected override void OnSessionEnd() => client.Disconnect();

    internal void Update()
    {
        client.Update();
        LChatMessageMgr.I.UpdatePulls();
    }

    void OnGetPlayerHeadInfoAck(GetPlayerHeadInfoAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        foreach (var (id, head) in answer.heads) playerHeadInfo[id] = head;
        EventMgr.FireEvent(TEventType.PlayerHeadInfoAck, answer.heads);
    }

    void IChatClientHandler.OnLogin(bool success, string message) => OnLoginAnswered(success, message);

    void IChatClientHandler.OnReLogin(bool success, string message) => OnLoginAnswered(success, message);

    static void OnLoginAnswered(bool success, string message)
    {
        if (success)
            OnSignedIn();
        else
            D.Warning("chatOnLoginError: --" + message);
    }

    static void OnSignedIn()
    {
        // Enter the rooms first, since messages can't be sent to a room before that.
        LChatRoomMgr.I.OnLogin();
        EventMgr.FireEvent(TEventType.ChatOnLogin);
        EventMgr.FireEvent(TEventType.ChatOnReLogin);
    }

    void IChatClientHandler.OnDisconnect()
    {
        LChatRoomMgr.I.OnDisconnect();
        EventMgr.FireEvent(TEventType.ChatOnDisconnect);
    }

    void IChatClientHandler.OnSendMessageComplete(ChatMessage message) => EventMgr.FireEvent(TEventType.ChatMessageSendSuccess, message);

    void IChatClientHandler.OnSendMessageFailedWithError(ChatMessage message, System.Xml.Linq.XElement? error) =>
        LChatMessageMgr.I.OnRefused(message);

    void IChatClientHandler.OnReceiveMessage(ChatMessage message) => LChatMessageMgr.I.OnReceiveMessage(message);

    void IChatClientHandler.OnEnterMucRoom(string roomID, bool success, string errorMsg) => LChatRoomMgr.I.OnEnterMucRoom(roomID, success);

    void IChatClientHandler.OnReEnterMucRoom(string roomID, bool success, string errorMsg) =>
        LChatRoomMgr.I.OnReEnterMucRoom(roomID, success);

    void IChatClientHandler.OnLeaveMucRoom(string roomID, bool success, string errorMsg) => LChatRoomMgr.I.OnLeaveMucRoom(roomID);

    void IChatClientHandler.OnHistoryMessage(string with, ChatMessage[] messageList, bool success, string errorMsg)
    {
        if (!success) D.Warning("OnHistoryMessage fail! error msg is : {0}", errorMsg);
        LChatMessageMgr.I.OnHistoryMessage(with, messageList, success);
    }

    void IChatClientHandler.OnSessionUpdate(string[] sessionIDs) => EventMgr.FireEvent(TEventType.OnSessionUpdate, sessionIDs);

    void IChatClientHandler.OnSessionListUpdate() => EventMgr.FireEvent(TEventType.OnSessionListUpdate);

    void IChatClientHandler.OnSessionListInit(bool success, string message) => EventMgr.FireEvent(TEventType.OnSessionListInited);
}
