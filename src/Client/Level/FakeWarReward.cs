namespace Game.Level;

/// <summary>When the idle reward was last claimed.</summary>
[Later("City")]
public sealed class FakeWarReward
{
    const long BubbleAfterMilliseconds = 3_600_999;

    /// <summary>Null until the server has said.</summary>
    long? fakeWarTime;

    public void InitFakeWarReward() => MessageMgr.RegisterMsg<AutoCollectInfoAck>(this, OnAutoCollectInfoAck);

    public bool IsCanShowMainCityHookBubble() => GameTime.Time - fakeWarTime > BubbleAfterMilliseconds;

    void OnAutoCollectInfoAck(AutoCollectInfoAck answer)
    {
        fakeWarTime = answer.lastGetTime;
        EventMgr.FireEvent(TEventType.OnGetHookReward);
    }
}
