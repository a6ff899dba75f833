namespace Logic;

// The reserve, with the batch that is being trained.
public sealed partial class LEvolution
{
    const double Minute = 60_000;

    /// <summary>The reserve at the server's last word.</summary>
    long lastRedifNum;

    /// <summary>How many of the batch had joined the reserve by then.</summary>
    long processCount;

    /// <summary>Milliseconds of the server's clock; 0 while nobody is trained.</summary>
    public long produceFinishTime { get; private set; }

    public int produceNum { get; private set; }

    /// <summary>Milliseconds for one soldier, with the player's speed.</summary>
    public static double TimeOfOne => TableSet.Current.TrainingTime(1, PlayerPropGameData.Bonus);

    public long TimeLeft => Math.Max(0, produceFinishTime - GameTime.Time);

    /// <summary>Whether nobody is being trained. The barracks call the player then, whatever he has in store.</summary>
    public bool IsIdle => TimeLeft == 0;

    /// <summary>How far the batch is: 0 at its start, 1 at its end.</summary>
    public float Progress => 1 - (float)(TimeLeft / (TimeOfOne * produceNum));

    /// <summary>The soldiers of the batch who are ready.</summary>
    public int Trained => Math.Max(0, produceNum - (int)Math.Ceiling(TimeLeft / TimeOfOne));

    /// <summary>The reserve with those who have joined it since the server's last word.</summary>
    public long redifNum => produceFinishTime == 0 ? lastRedifNum : lastRedifNum + Math.Max(0, Joined - processCount);

    /// <summary>How many of the batch are in the reserve. Whoever is ready joins it with the next full minute, or the last.</summary>
    long Joined
    {
        get
        {
            if (IsIdle) return produceNum;

            double trainedFor = TimeOfOne * produceNum - TimeLeft;
            double fullMinutes = Math.Floor(trainedFor / Minute);
            return (long)(fullMinutes * Minute / TimeOfOne);
        }
    }

    public static List<CValTypId_isi> CostOf(int soldiers) =>
        CH<CReserveProduction>.I(1)!.RecruitmentCost.ConvertAll(cell =>
            new CValTypId_isi { Typ = cell.Typ, Id = cell.Id, Val = cell.Val * soldiers });

    void HearOfReserve()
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
