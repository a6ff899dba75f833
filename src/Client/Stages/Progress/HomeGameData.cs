namespace Game.Data;

/// <summary>Health of the home that is defended on the merge field. Losing a level costs one point, and points recover with time.</summary>
public sealed class HomeGameData : SessionIns<HomeGameData>
{
    int health;

    /// <summary>Depends on a switch for the player's server. While it is off, the home always has full health.</summary>
    public static bool IsDamageEnabled => LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Ad_egg_recovery);

    public int HomeHp
    {
        get => health;
        set
        {
            bool isFirstLoss = health == MaxHealth && value < MaxHealth;
            if (isFirstLoss) RecoverTime = GameTime.Time;

            health = value;
            RefreshHealth();
        }
    }

    /// <summary>Server time from which the recovery of the next point is measured.</summary>
    public long RecoverTime { get; set; }

    static int MaxHealth => MetaConfig.DEAD_Num;
    static long MillisecondsPerPoint => (long)(MetaConfig.DEAD_Time * 1000);

    /// <summary>Starts the recovery of lost points.</summary>
    public void StartHomeTimer()
    {
        Report();
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => RecoverSince(RecoverTime));
    }

    public void StopHomeTimer() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    /// <summary>Resets the battle tab's button to its full size.</summary>
    public void CloseTimer() => UIMainPopup.I?.ShowBuildBtn();

    /// <summary>Applies the values from the server, and adds the points that have recovered since then.</summary>
    public void CalculateHomeHp(GetEggAck ack)
    {
        if (ack.errCode != ErrCodeSuccess) return;

        health = ack.blood;
        RecoverTime = ack.time;
        bool isRefreshed = RecoverSince(ack.time);
        if (!isRefreshed) RefreshHealth();
    }

    protected override void OnSessionEnd() => StopHomeTimer();

    /// <summary>Updates the display of the home. The recovery continues while any points are missing.</summary>
    void RefreshHealth()
    {
        if (!IsDamageEnabled)
        {
            health = MaxHealth;
            MapManager.I.ShowEggHp(health);
            return;
        }

        MapManager.I.ShowEggHp(health);
        MapManager.I.ShowEgg(isCracked: health < 1);
        if (health < MaxHealth) StartHomeTimer();
        if (health == MaxHealth) StopHomeTimer();
        if (health > 0 && health <= MaxHealth) CloseTimer();
    }

    /// <returns>Whether enough time has passed for a point. The display is then up to date, even if none was missing.</returns>
    bool RecoverSince(long time)
    {
        long points = (GameTime.Time - time) / MillisecondsPerPoint;
        if (points > 0) Recover(points, time + points * MillisecondsPerPoint);
        return points > 0;
    }

    void Recover(long points, long time)
    {
        if (health < MaxHealth)
        {
            health = (int)Math.Min(health + points, MaxHealth);
            Report();
        }

        RecoverTime = health < MaxHealth ? time : GameTime.Time;
        RefreshHealth();
    }

    void Report() => MessageMgr.Send(new SyncEggReq { blood = health });
}
