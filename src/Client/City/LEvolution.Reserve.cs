namespace Logic;

// The reserve, with the batch that is being trained.
public sealed partial class LEvolution
{
    const double MillisecondsPerMinute = 60_000;

    /// <summary>Size of the reserve as last reported by the server.</summary>
    long lastRedifNum;

    /// <summary>Number of soldiers in the batch who had joined the reserve at the time of that report.</summary>
    long processCount;

    /// <summary>Server time in milliseconds at which the batch is finished; 0 or in the past if nobody is being trained.</summary>
    public long produceFinishTime { get; private set; }

    public int produceNum { get; private set; }

    /// <summary>Milliseconds to train a soldier, including the player's bonus.</summary>
    public static double TimePerSoldier => TableSet.Current.TrainingTime(1, PlayerPropGameData.Bonus);

    public long TimeLeft => Math.Max(0, produceFinishTime - GameTime.Time);

    /// <summary>Whether nobody is being trained.</summary>
    public bool IsIdle => TimeLeft == 0;

    /// <summary>Progress of the batch, from 0 to 1.</summary>
    public float Progress => 1 - (float)(TimeLeft / (TimePerSoldier * produceNum));

    /// <summary>Number of soldiers in the batch whose training is finished.</summary>
    public int TrainedCount => Math.Max(0, produceNum - (int)Math.Ceiling(TimeLeft / TimePerSoldier));

    /// <summary>Size of the reserve, including soldiers who have joined it since the server's last report.</summary>
    public long redifNum => produceFinishTime == 0 ? lastRedifNum : lastRedifNum + Math.Max(0, JoinedCount - processCount);

    /// <summary>Number of soldiers in the batch who count as part of the reserve. Rises at each full minute, and at the end.</summary>
    long JoinedCount
    {
        get
        {
            if (IsIdle) return produceNum;

            double trainedFor = TimePerSoldier * produceNum - TimeLeft;
            double fullMinutes = Math.Floor(trainedFor / MillisecondsPerMinute);
            return (long)(fullMinutes * MillisecondsPerMinute / TimePerSoldier);
        }
    }

    public static List<CValTypId_isi> CostOf(int soldiers) =>
        CH<CReserveProduction>.I(1)!.RecruitmentCost.ConvertAll(cell =>
            new CValTypId_isi { Typ = cell.Typ, Id = cell.Id, Val = cell.Val * soldiers });

    void SubscribeToReserve()
    {
        MessageMgr.RegisterMsg<SlgCampProduceInfoNtf>(this, notice => UpdateProduceInfo(notice.info));
        MessageMgr.RegisterMsg<SlgCampProduceInfoAck>(this, answer => OnAnswer(answer.err, answer.info));
        MessageMgr.RegisterMsg<SlgCampProduceCancelAck>(this, answer => OnAnswer(answer.err, answer.info));
        MessageMgr.RegisterMsg<SlgCampProduceAck>(this, answer =>
        {
            OnAnswer(answer.err, answer.info);
            if (answer.err == ErrCodeSuccess) EventMgr.FireEvent(TEventType.SlgCampProduceAck);
        });
        MessageMgr.RegisterMsg<SlgCampProduceAccuAck>(this, answer =>
        {
            OnAnswer(answer.err, answer.info);
            if (answer.err == ErrCodeSuccess) EventMgr.FireEvent(TEventType.SlgCampProduceAccuAck);
        });
    }

    void OnAnswer(ErrCode err, HeroSlgCampData? info)
    {
        if (err == ErrCodeSuccess) UpdateProduceInfo(info);
    }

    void UpdateProduceInfo(HeroSlgCampData? info)
    {
        if (info == null) return;

        long before = redifNum;
        produceFinishTime = info.FinishTime * 1000;
        produceNum = (int)info.Process;
        lastRedifNum = info.CurCount;
        processCount = info.ProcessCount;
        EventMgr.FireEvent(TEventType.SlgCampProduceNumChange, redifNum, before);
        EventMgr.FireEvent(TEventType.UpdateProduceInfo);
    }
}
