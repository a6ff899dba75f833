namespace UI;

// A word to the other servers costs a bottle. The words wait in the row until it is paid.
public sealed partial class UIChat
{
    const int BottlePost = 4000000;

    /// <summary>In server milliseconds: one request must be answered before the next.</summary>
    const long BetweenRequests = 5000;

    int chatCount;
    long countedOn, sendTime;

    /// <summary>They go to the other servers, whatever the player looks at when the answer comes.</summary>
    string paidWords = "";

    /// <summary>Days end at midnight UTC, also while the chat stays open.</summary>
    static long Today => GameTime.Time / (long)TimeSpan.MillisecondsPerDay;

    void BindCrossServer() => input.rootObj.Child("btn_send_world").OnClick(SendToAllServers);

    void SendToAllServers()
    {
        // Nobody pays for words that can't go out.
        if (!input.IsReady(SendToAllServers) || !UIChatHelper.ChatMessageCheck(CurrentChannel)) return;

        long wait = Math.Max((sendTime - GameTime.Time + 999) / 1000, LChatMessageMgr.I.GetSendMessageLeftCD(CurrentChannel));
        if (wait > 0)
            FloatTips.FloatMsg(LocalizationMgr.Format("Chat_Input_CD_Time", wait));
        else if (countedOn == Today && chatCount >= MetaConfig.CrossChatFreeTimes)
            FloatTips.FloatKey("ErrCodeCrossChatCountLimit");
        else if (PlayerAssetsMgr.I.GetItemCountByID(BottlePost) < 1)
            ItemStoreMgr.I.OpenGetPropPop(CH<CItem>.I(BottlePost)!, 1);
        else
            Pay();
    }

    void HearCrossServer()
    {
        MessageMgr.RegisterMsg<CrossChatCountAck>(this, answer => Count(answer.chatCount));
        MessageMgr.RegisterMsg<CrossChatAck>(this, answer =>
        {
            Count(answer.chatCount);
            if (answer.errCode == ErrCode.ErrCodeSuccess) SendPaidWords();
        });
    }

    void Count(int sentToday) => (chatCount, countedOn) = (sentToday, Today);

    void Pay()
    {
        emojis.Toggle(false);
        paidWords = input.Words;
        sendTime = GameTime.Time + BetweenRequests;
        MessageMgr.Send(new CrossChatReq());
    }

    void SendPaidWords()
    {
        if (LChatRoomMgr.I.SelfCrossServerChatRoomID is { } room
            && LChatMessageMgr.I.SendTextMessage(room, MsgType.PeerToGroup, paidWords))
            input.Empty(room, paidWords);
    }
}
