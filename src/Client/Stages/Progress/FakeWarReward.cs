namespace Game.Level;

/// <summary>When the idle reward was last claimed, and where it grows.</summary>
public sealed class FakeWarReward
{
    /// <summary>An hour, counted in whole seconds.</summary>
    const long BubbleAfterMilliseconds = 3_600_999;

    /// <summary>In milliseconds of server time; null until the server has said.</summary>
    public long? FakeWarTime { get; private set; }

    /// <summary>The reward doesn't grow any more until it is claimed.</summary>
    public bool IsFull => GameTime.Time - FakeWarTime >= 1000 * SecondsToFull;

    /// <summary>The gold that has gathered by now.</summary>
    public long Gold
    {
        get
        {
            long seconds = Math.Clamp((GameTime.Time - FakeWarTime ?? 0) / 1000, 0, SecondsToFull);
            return YieldOf(TableSet.Current.Stage(LevelGameData.I.CurrGameLevel).Drop1, seconds);
        }
    }

    static long SecondsToFull => TableSet.IdleTime(Bonus(GameConfig.PROP_OFFLINE_MAX));

    /// <summary>What the player gathers in that time.</summary>
    /// <param name="rate">That of his stage for one currency.</param>
    public static long YieldOf(int rate, long seconds) => TableSet.IdleYield(rate, seconds, Bonus(GameConfig.PROP_OFFLINE_ADD));

    /// <summary>The first stage after this one that gathers more gold than the stage before it.</summary>
    public static CLevel? getNextLevel(int lv)
    {
        var stages = CH<CLevel>.RawList().Skip(lv).ToList();
        return stages.Zip(stages.Skip(1)).FirstOrDefault(pair => pair.Second.Drop1 > pair.First.Drop1).Second;
    }

    /// <summary>Called at each login: asks for the player's time.</summary>
    public void InitFakeWarReward()
    {
        FakeWarTime = null;
        MessageMgr.RegisterMsg<AutoCollectInfoAck>(this, OnAutoCollectInfoAck);
        MessageMgr.RegisterMsg<AutoCollectGetAck>(this, OnAutoCollectGetAck);
        MessageMgr.Send(new AutoCollectInfoReq());
    }

    public bool IsCanShowMainCityHookBubble() => GameTime.Time - FakeWarTime > BubbleAfterMilliseconds;

    static double Bonus(int property) => PlayerPropGameData.Bonus(property) / PlayerPropGameData.FloatRatio;

    /// <summary>Shows the reward that was claimed, over any screen, even over a fight.</summary>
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
