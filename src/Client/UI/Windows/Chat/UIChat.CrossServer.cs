namespace UI;

// A word to the other servers costs a bottle. The words wait in the row until it is paid.
public sealed partial class UIChat
{
    const int BottlePost = 4000000;

    /// <summary>In server milliseconds: one request must be answered before the next.</summary>
    const long BetweenRequests = 5000;

    int chatCount;
    long sendTime;

    void BindCrossServer() => input.rootObj.Child("btn_send_world").OnClick(() =>
    {
        if (!input.IsReady()) return;

        if (sendTime >= GameTime.Time)
            FloatTips.FloatMsg(LocalizationMgr.Format("Chat_Input_CD_Time", (sendTime - GameTime.Time + 999) / 1000));
        else if (chatCount >= MetaConfig.CrossChatFreeTimes)
            FloatTips.FloatKey("ErrCodeCrossChatCountLimit");
        else if (PlayerAssetsMgr.I.GetItemCountByID(BottlePost) < 1)
            ItemStoreMgr.I.OpenGetPropPop(CH<CItem>.I(BottlePost)!, 1);
        else
            Pay();
    });

    void HearCrossServer()
    {
        MessageMgr.RegisterMsg<CrossChatCountAck>(this, answer => chatCount = answer.chatCount);
        MessageMgr.RegisterMsg<CrossChatAck>(this, answer =>
        {
            chatCount = answer.chatCount;
            if (answer.errCode == ErrCode.ErrCodeSuccess) input.Send();
        });
    }

    void Pay()
    {
        sendTime = GameTime.Time + BetweenRequests;
        MessageMgr.Send(new CrossChatReq());
    }
}
