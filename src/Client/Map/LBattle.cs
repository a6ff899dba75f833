namespace Logic;

/// <summary>Receives the fights on the map, and fires an event for each frame when it is due.</summary>
public sealed class LBattle : SessionIns<LBattle>
{
    const float ExitDelay = 2;

    readonly Queue<BattleFrameV2Ntf> battleFrames = [];
    int exitTimer;

    bool IsBattleOccurring => exitTimer != NTimer.TIMER_ID_NULL;

    public void Init()
    {
        MessageMgr.RegisterMsg<BattleFrameV2Ntf>(this, OnBattleFrameNtf);
        MessageMgr.RegisterMsg<BattleResultNtf>(this, OnBattleResultNtf);
        this.Forward<BattleResultAssetsNtf>(TEventType.BattleResultAssets);
    }

    /// <summary>Runs once per frame. Battle frames are processed in order, so one that isn't due yet delays those after it.</summary>
    public void Update(float deltaTime)
    {
        while (battleFrames.TryPeek(out var frame) && frame.timestamp <= GameTime.Time)
        {
            battleFrames.Dequeue();
            EventMgr.FireEvent(TEventType.BattleFrameNtf, frame);
        }
    }

    protected override void OnSessionEnd() => NTimer.Destroy(exitTimer);

    void OnBattleFrameNtf(BattleFrameV2Ntf frame)
    {
        if (!IsBattleOccurring) EventMgr.FireEvent(TEventType.EnterBattle);

        NTimer.Destroy(exitTimer);
        exitTimer = NTimer.CountDown(ExitDelay, () =>
        {
            exitTimer = NTimer.TIMER_ID_NULL;
            EventMgr.FireEvent(TEventType.ExitBattle);
        });
        battleFrames.Enqueue(frame);
    }

    void OnBattleResultNtf(BattleResultNtf result)
    {
        // If the result is due within a second, fire the event immediately, because the server's next message may remove the loser.
        long seconds = (result.timestamp - GameTime.Time) / 1000;
        if (seconds > 0)
            NTimer.CountDown(seconds, () => EventMgr.FireEvent(TEventType.BattleResult, result));
        else
            EventMgr.FireEvent(TEventType.BattleResult, result);
    }
}
