namespace Game.Data;

// The lucky wheel. The stored notice is updated from the answers.
public sealed partial class ActivityGameData
{
    public int GetActvLuckyWheelAccuTimesById(long actvId) => GetActvLuckyWheelById(actvId)?.data.stage.totalCount ?? 0;

    /// <summary>How many spins the wheel has left before it must be filled again.</summary>
    public int GetActvLuckyWheelLeftTimesById(long actvId) =>
        GetActvLuckyWheelById(actvId)?.data.gridMap.Sum(grid => Math.Max(0, RemainingHits(grid))) ?? 0;

    /// <summary>How many fields are used up.</summary>
    public int GetActvLuckyWheelFinishTimesAreaCount(long actvId) =>
        GetActvLuckyWheelById(actvId)?.data.gridMap.Count(grid => RemainingHits(grid) < 1) ?? 0;

    /// <summary>Whether each reward for the total number of spins was claimed, by level.</summary>
    public IReadOnlyDictionary<int, bool> GetActvLuckyWheelGetAccuRewardData(long actvId) =>
        GetActvLuckyWheelById(actvId)?.data.stage.gainedMap ?? [];

    /// <summary>Number of rewards for the total number of spins that can be claimed.</summary>
    public int GetActvLuckyWheelClaimableCount(long actvId)
    {
        int spins = GetActvLuckyWheelAccuTimesById(actvId);
        var claimed = GetActvLuckyWheelGetAccuRewardData(actvId);
        return CH<CActvWheelofFortuneStage>.RawList().Count(stage => stage.Times <= spins && !claimed.GetValueOrDefault(stage.Level));
    }

    public void DoActvLuckyWheelLotteryReq(long actvId, bool repeatedLottery) =>
        MessageMgr.Send(new ActvLuckyWheelLotteryReq { actvID = actvId, repeatedLottery = repeatedLottery });

    public void DoActvLuckyWheelChangeAwardReq(long actvId, int cfgId, int index) =>
        MessageMgr.Send(new ActvLuckyWheelChangeAwardReq { actvID = actvId, cfgID = cfgId, index = index });

    public void DoActvLuckyWheelGainStageAwardReq(long actvId, int level) =>
        MessageMgr.SendOnce(new ActvLuckyWheelGainStageAwardReq { actvID = actvId, level = level });

    public void DoActvLuckyWheelManualRefreshReq(long actvId) => MessageMgr.Send(new ActvLuckyWheelManualRefreshReq { actvID = actvId });

    static int RemainingHits(WheelGrid grid) => (CH<CActvWheelofFortune>.I(grid.cfgID)?.MaxTimes ?? 0) - grid.hitCount;

    static void Replace(ActvLuckyWheelData wheel, WheelGrid grid)
    {
        int place = wheel.gridMap.FindIndex(existing => existing.cfgID == grid.cfgID);
        if (place >= 0) wheel.gridMap[place] = grid;
    }

    void SubscribeToWheel()
    {
        MessageMgr.RegisterMsg<ActvLuckyWheelLotteryAck>(this, OnSpin);
        MessageMgr.RegisterMsg<ActvLuckyWheelChangeAwardAck>(this, OnPrizeChanged);
        MessageMgr.RegisterMsg<ActvLuckyWheelGainStageAwardAck>(this, OnSpinRewardClaimed);
        MessageMgr.RegisterMsg<ActvLuckyWheelManualRefreshAck>(this, OnRefilled);
    }

    /// <summary>Called when the server has answered a spin. Refusals are announced too, to stop the wheel.</summary>
    void OnSpin(ActvLuckyWheelLotteryAck answer)
    {
        if (answer.errCode == ErrCodeSuccess && GetActvLuckyWheelById(answer.actvID)?.data is { } wheel)
        {
            wheel.firstBuy = answer.firstBuy;
            wheel.firstFree = answer.firstFree;
            wheel.stage.totalCount = answer.totalCount;
            wheel.todayTotteryCount = answer.todayLotteryCount;
            foreach (var grid in answer.grid) Replace(wheel, grid);
            EventMgr.FireEvent(TEventType.RefreshActvRedPoint);
        }

        EventMgr.FireEvent(TEventType.ActvLuckyWheelLotteryAck, answer);
    }

    void OnPrizeChanged(ActvLuckyWheelChangeAwardAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        if (GetActvLuckyWheelById(answer.actvID) is { } wheel) Replace(wheel.data, answer.grid);
        EventMgr.FireEvent(TEventType.ActvLuckyWheelChangeAwardAck, answer);
    }

    void OnSpinRewardClaimed(ActvLuckyWheelGainStageAwardAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        GetActvLuckyWheelById(answer.actvID)?.data.stage.gainedMap[answer.level] = true;
        EventMgr.FireEvent(TEventType.ActvLuckyWheelGainStageAwardAck, answer);
        EventMgr.FireEvent(TEventType.RefreshActvRedPoint);
    }

    void OnRefilled(ActvLuckyWheelManualRefreshAck answer)
    {
        if (answer.errCode != ErrCodeSuccess) return;

        GetActvLuckyWheelById(answer.actvID)?.data = answer.data;
        EventMgr.FireEvent(TEventType.ActvLuckyWheelManualRefreshAck, answer);
    }
}
