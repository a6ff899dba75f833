namespace Game.Data;

/// <summary>The health of the home that the merge field defends. A lost level costs a point, and points come back one by one.</summary>
public sealed class HomeGameData : SessionIns<HomeGameData>
{
    int health;

    /// <summary>While the server's switch is off, the home is always whole.</summary>
    public static bool IsCounted => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Ad_egg_recovery);

    public int HomeHp
    {
        get => health;
        set
        {
            bool isFirstLoss = health == Most && value < Most;
            if (isFirstLoss) RecoverTime = GameTime.Time;

            health = value;
            Settle();
        }
    }

    /// <summary>The time of the server's clock from which the next point is counted.</summary>
    public long RecoverTime { get; set; }

    static int Most => MetaConfig.DEAD_Num;
    static long MillisecondsPerPoint => (long)(MetaConfig.DEAD_Time * 1000);

    /// <summary>Brings points back by the server's clock, since that of the game stands still while the computer sleeps.</summary>
    public void StartHomeTimer()
    {
        Report();
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => RecoverSince(RecoverTime));
    }

    public void StopHomeTimer() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    /// <summary>Gives the battle tab's button its full size again.</summary>
    public void CloseTimer() => UIMainPopup.I?.ShowBuildBtn();

    /// <summary>Takes the server's record, and adds what has come back since.</summary>
    public void CalculateHomeHp(GetEggAck ack)
    {
        if (ack.errCode != ErrCodeSuccess) return;

        health = ack.blood;
        RecoverTime = ack.time;
        bool hasRecovered = RecoverSince(ack.time);
        if (!hasRecovered) Settle();
    }

    protected override void OnSessionEnd() => StopHomeTimer();

    /// <summary>Shows the home as it is, and lets points come back while any are missing.</summary>
    void Settle()
    {
        if (!IsCounted)
        {
            health = Most;
            MapManager.I.ShowEggHp(health);
            return;
        }

        MapManager.I.ShowEggHp(health);
        MapManager.I.ShowEgg(isCracked: health < 1);
        if (health < Most) StartHomeTimer();
        if (health == Most) StopHomeTimer();
        if (health > 0 && health <= Most) CloseTimer();
    }

    /// <returns>False when no point has come back yet.</returns>
    bool RecoverSince(long time)
    {
        long points = (GameTime.Time - time) / MillisecondsPerPoint;
        if (points > 0) Recover(points, time + points * MillisecondsPerPoint);
        return points > 0;
    }

    void Recover(long points, long time)
    {
        if (health < Most)
        {
            health = (int)Math.Min(health + points, Most);
            Report();
        }

        RecoverTime = health < Most ? time : GameTime.Time;
        Settle();
    }

    void Report() => MessageMgr.Send(new SyncEggReq { blood = health });
}
