namespace UI;

/// <summary>Sends words to all servers. That costs a bottle, and they wait in the row until it is paid.</summary>
sealed class ChatBottlePost(SceneObject button) : WindowPart<UIChat>(button)
{
    /// <summary>The item that one message takes.</summary>
    const int BottlePost = 4000000;

    /// <summary>In server milliseconds: one request must be answered before the next.</summary>
    const long BetweenRequests = 5000;

    /// <summary>How many messages have gone out to all servers on the day <see cref="countedOn"/>.</summary>
    int chatCount;

    /// <summary>A day, as <see cref="Today"/> counts them.</summary>
    long countedOn;

    /// <summary>When the next request may be sent.</summary>
    long sendTime;

    /// <summary>Days end at midnight UTC, even while the chat stays open.</summary>
    static long Today => GameTime.Time / TimeSpan.MillisecondsPerDay;

    ChatInput Input => Window.Room.Input;

    /// <summary>The channel is unlocked and its room known. If not, the game says so, and asks for the room.</summary>
    public static bool IsReadyOrAsk()
    {
        if (!MenuOepnUtils.CheckFuncOpenState("CrossServeOpen", isShowFalseTips: true)) return false;

        bool hasRoom = LChatRoomMgr.I.SelfCrossServerChatRoomID != null;
        if (!hasRoom) LChatRoomMgr.I.GetCrossChatMsg(showMsg: true);
        return hasRoom;
    }

    protected override void OnLoad() => rootObj.OnClick(SendToAllServers, unless: () => Input.ReasonAgainstSending);

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<CrossChatCountAck>(this, answer => Count(answer.chatCount));
        if (!MenuOepnUtils.CheckFuncOpenState("CrossServeOpen")) return;

        if (LChatRoomMgr.I.SelfCrossServerChatRoomID == null) LChatRoomMgr.I.GetCrossChatMsg(showMsg: false);
        MessageMgr.Send(new CrossChatCountReq());
    }

    void SendToAllServers()
    {
        // Nobody pays for words that can't go out.
        string room = Window.CurrentChannel;
        if (!ChatInput.MayWrite(SendToAllServers) || !UIChatHelper.ChatMessageCheck(room)) return;

        // Both in seconds, the first of them rounded up.
        long untilNextRequest = (sendTime - GameTime.Time + 999) / 1000;
        long wait = Math.Max(untilNextRequest, LChatMessageMgr.I.GetSendMessageLeftCD(room));
        if (wait > 0)
            FloatTips.FloatMsg(LocalizationMgr.Format("Chat_Input_CD_Time", wait));
        else if (countedOn == Today && chatCount >= MetaConfig.CrossChatFreeTimes)
            FloatTips.FloatKey("ErrCodeCrossChatCountLimit");
        else if (PlayerAssetsMgr.I.GetItemCountByID(BottlePost) < 1)
            ItemStoreMgr.I.OpenGetPropPop(CH<CItem>.I(BottlePost)!, 1);
        else
            Pay();
    }

    void Count(int sentToday)
    {
        chatCount = sentToday;
        countedOn = Today;
    }

    /// <summary>Pays for what stands in the row. Then it goes out, even when the player has left the chat meanwhile.</summary>
    void Pay()
    {
        Window.Room.CloseEmojis();
        string words = Input.Words;
        var shared = Input.Shared;
        sendTime = GameTime.Time + BetweenRequests;
        MessageMgr.Ask(new CrossChatReq(), answer =>
        {
            Count(answer.chatCount);
            if (answer.errCode == ErrCodeSuccess) SendPaid(words, shared);
        });
    }

    /// <param name="shared">A place or a picture that goes with the words.</param>
    void SendPaid(string words, ShareDataBase? shared)
    {
        if (LChatRoomMgr.I.SelfCrossServerChatRoomID is not { } room) return;

        bool isSent = shared == null
            ? LChatMessageMgr.I.SendTextMessage(room, MsgType.PeerToGroup, words)
            : ChatPost.SendShared(room, shared);
        if (!isSent) return;

        Input.ForgetSent(room, words);
        if (shared != null) Input.Hold(null);
    }
}
