namespace Game.Level;

/// <summary>Calculates the idle reward, which accumulates from the time when it was last claimed.</summary>
public sealed class FakeWarReward
{
    /// <summary>An hour, counted in whole seconds.</summary>
    const long BubbleDelay = 3_600_999;

    /// <summary>When the reward was last claimed, in milliseconds of server time. Null until the server has sent it.</summary>
    public long? FakeWarTime { get; private set; }

    /// <summary>Whether the reward has reached its maximum, and doesn't increase until it is claimed.</summary>
    public bool IsFull => GameTime.Time - FakeWarTime >= 1000 * SecondsToFull;

    /// <summary>Gold that has accumulated so far.</summary>
    public long Gold
    {
        get
        {
            long seconds = Math.Clamp((GameTime.Time - FakeWarTime ?? 0) / 1000, 0, SecondsToFull);
            return YieldOf(TableSet.Current.Stage(LevelGameData.I.CurrGameLevel).Drop1, seconds);
        }
    }

    static long SecondsToFull => TableSet.IdleTime(Bonus(GameConfig.PROP_OFFLINE_MAX));

    /// <summary>Returns the amount that accumulates in that time.</summary>
    /// <param name="rate">The rate of the player's stage for one currency.</param>
    public static long YieldOf(int rate, long seconds) => TableSet.IdleYield(rate, seconds, Bonus(GameConfig.PROP_OFFLINE_ADD));

    /// <summary>Returns the next stage at which the rate for gold increases; null if there is none.</summary>
    public static CLevel? getNextLevel(int lv)
    {
        var stages = CH<CLevel>.RawList().Skip(lv).ToList();
        return stages.Zip(stages.Skip(1)).FirstOrDefault(pair => pair.Second.Drop1 > pair.First.Drop1).Second;
    }

    /// <summary>Requests the time when the reward was last claimed.</summary>
    public void InitFakeWarReward()
    {
        FakeWarTime = null;
        MessageMgr.RegisterMsg<AutoCollectInfoAck>(this, OnAutoCollectInfoAck);
        MessageMgr.RegisterMsg<AutoCollectGetAck>(this, OnAutoCollectGetAck);
        MessageMgr.Send(new AutoCollectInfoReq());
    }

    public bool IsCanShowMainCityHookBubble() => GameTime.Time - FakeWarTime > BubbleDelay;

    static double Bonus(int property) => PlayerPropGameData.Bonus(property) / PlayerPropGameData.FloatRatio;

    /// <summary>Shows the reward that was claimed.</summary>
    static void OnAutoCollectGetAck(AutoCollectGetAck answer)
    {
        if (answer is not { errCode: ErrCodeSuccess, awards: [_, ..] }) return;

        PopupManager.I.ShowPanel<UIGetRewardList>(
            new UIGetRewardListData { flyAssets = true, isMergeReward = true, rewards = answer.awards });
        BILog.UserEvent("CollectHangUpReward", new JsonBIObj("rewards", string.Join(", ", answer.awards)), isModuleBI: false);
    }

    void OnAutoCollectInfoAck(AutoCollectInfoAck answer)
    {
        FakeWarTime = answer.lastGetTime;
        EventMgr.FireEvent(TEventType.OnGetHookReward);
    }
}
