namespace UI;

/// <summary>Sends messages to all servers. Each costs a bottle, and the text stays in the input row until it has been paid for.</summary>
sealed class CrossServerSender(SceneObject button) : WindowPart<UIChat>(button)
{
    /// <summary>Item that pays for one message.</summary>
    const int MessageItemId = 4000000;

    /// <summary>Minimum time between two requests, in milliseconds.</summary>
    const long RequestInterval = 5000;

    /// <summary>Number of messages to all servers paid for on the day <see cref="countedDay"/>.</summary>
    int chatCount;

    /// <summary>A day number, as in <see cref="Today"/>.</summary>
    long countedDay;

    /// <summary>Earliest time for the next request, in milliseconds of server time.</summary>
    long nextRequestTime;

    /// <summary>Day number. Days end at midnight UTC, even while the chat stays open.</summary>
    static long Today => GameTime.Time / TimeSpan.MillisecondsPerDay;

    ChatInput Input => Window.Room.Input;

    /// <summary>Whether the channel is unlocked and its room known. If only the room is missing, requests it.</summary>
    public static bool EnsureReady()
    {
        if (!MenuOepnUtils.CheckFuncOpenState("CrossServeOpen", isShowFalseTips: true)) return false;

        bool hasRoom = LChatRoomMgr.I.SelfCrossServerChatRoomID != null;
        if (!hasRoom) LChatRoomMgr.I.GetCrossChatMsg(showMsg: true);
        return hasRoom;
    }

    protected override void OnLoad() => rootObj.OnClick(SendToAllServers, unless: () => Input.ReasonNotToSend);

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<CrossChatCountAck>(this, answer => Count(answer.chatCount));
        if (!MenuOepnUtils.CheckFuncOpenState("CrossServeOpen")) return;

        if (LChatRoomMgr.I.SelfCrossServerChatRoomID == null) LChatRoomMgr.I.GetCrossChatMsg(showMsg: false);
        MessageMgr.Send(new CrossChatCountReq());
    }

    void SendToAllServers()
    {
        // Don't charge for a message that can't be sent.
        string room = Window.CurrentChannel;
        if (!ChatInput.EnsureCanWrite(SendToAllServers) || !UIChatHelper.ChatMessageCheck(room)) return;

        // Both in seconds, rounded up.
        long untilNextRequest = (nextRequestTime - GameTime.Time + 999) / 1000;
        long cooldown = Math.Max(untilNextRequest, LChatMessageMgr.I.GetSendMessageLeftCD(room));
        if (cooldown > 0)
            FloatTips.FloatMsg(LocalizationMgr.Format("Chat_Input_CD_Time", cooldown));
        else if (countedDay == Today && chatCount >= MetaConfig.CrossChatFreeTimes)
            FloatTips.FloatKey("ErrCodeCrossChatCountLimit");
        else if (PlayerAssetsMgr.I.GetItemCountByID(MessageItemId) < 1)
            ItemStoreMgr.I.OpenGetPropPop(CH<CItem>.I(MessageItemId)!, 1);
        else
            Pay();
    }

    void Count(int sentToday)
    {
        chatCount = sentToday;
        countedDay = Today;
    }

    /// <summary>Pays for the text in the input row. It is then sent even if the player has left the chat in the meantime.</summary>
    void Pay()
    {
        Window.Room.CloseEmojis();
        string text = Input.Words;
        var shared = Input.Shared;
        nextRequestTime = GameTime.Time + RequestInterval;
        MessageMgr.Ask(new CrossChatReq(), answer =>
        {
            Count(answer.chatCount);
            if (answer.errCode == ErrCodeSuccess) SendPaid(text, shared);
        });
    }

    /// <param name="shared">A location or picture sent along with the text.</param>
    void SendPaid(string text, ShareDataBase? shared)
    {
        if (LChatRoomMgr.I.SelfCrossServerChatRoomID is not { } room) return;

        bool isSent = shared == null
            ? LChatMessageMgr.I.SendTextMessage(room, MsgType.PeerToGroup, text)
            : ChatSender.SendShared(room, shared);
        if (!isSent) return;

        Input.RemoveSentText(room, text);
        if (shared != null) Input.Attach(null);
    }
}
