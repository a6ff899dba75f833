using Cfg;

namespace LocalServer;

/// <summary>
/// Trains soldiers in batches for the reserve, from which line-ups are filled. Training continues while the player is offline.
/// </summary>
sealed class BarracksFeature(TableSet tables, AssetFeature assets, PropertyFeature properties)
{
    /// <summary>In milliseconds.</summary>
    const long Minute = TimeSpan.MillisecondsPerMinute;

    /// <summary>How often the client is notified of the number of soldiers trained.</summary>
    static readonly TimeSpan step = TimeSpan.FromMinutes(1);

    CReserveProduction Price => tables.Get<CReserveProduction>(1);

    public SlgCampProduceInfoAck Describe(Player player, SlgCampProduceInfoReq request) => new() { info = Record(player) };

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        if (player.City.Place != null || player.IsOpen("City_Castle")) Notify(player);
    }

    public void OnReserveChanged(Player player, ReserveChanged _) => Notify(player);

    /// <summary>Continues a batch at the new speed, as the client does. This affects the soldiers who aren't ready yet.</summary>
    public void OnPropertiesChanged(Player player, PropertiesChanged _)
    {
        if (!player.Barracks.IsRunning || !player.Barracks.ChangeSpeed(SpeedOf(player), player.World.Moment))
            return;

        Notify(player);
        ScheduleStep(player);
    }

    /// <summary>Trains soldiers. Getting them immediately costs diamonds for the time and for any missing resources.</summary>
    public SlgCampProduceAck Train(Player player, SlgCampProduceReq request)
    {
        if (CheckOrder(player, request).Fails(out var err) || assets.TryPay(player, CostOf(player, request)).Fails(out err))
            return new() { err = err, info = Record(player) };

        if (request.UseDiamond)
            player.Lineups.Reserve += request.Count;
        else
            player.Barracks.Start(request.Count, player.NowMilliseconds, DurationOf(player, request.Count), SpeedOf(player));
        ScheduleStep(player);
        player.Raise(new TrainingOrdered());
        return new() { info = Record(player) };
    }

    public SlgCampProduceAccuAck SpeedUp(Player player, SlgCampProduceAccuReq request)
    {
        var batch = player.Barracks;
        if (!batch.IsRunning) return new() { err = ErrCodeQueueHaveFinished, info = Record(player) };
        if (request.Seconds < 1) return new() { err = ErrCodeWrongParam, info = Record(player) };

        long left = batch.FinishAt - player.NowMilliseconds;
        long saved = Math.Min(left, request.Seconds * 1000L);
        long begunMinutes = (saved + Minute - 1) / Minute;
        var price = request.UseDiamond
            ? Amount.Diamonds(tables.TimePrice(left)!.Value)
            : new Amount(AssetType.Vm, TableSet.SpeedUpId, begunMinutes);

        var err = assets.TryPay(player, price);
        if (err == ErrCodeSuccess)
        {
            batch.Shorten(request.UseDiamond ? left : saved);
            player.Raise(new WaitShortened());
        }

        AddTrainedSoldiers(player);
        return new() { err = err, info = Record(player) };
    }

    /// <summary>Cancels the training. Soldiers who are ready stay, and the cost of the others is refunded.</summary>
    public SlgCampProduceCancelAck Cancel(Player player, SlgCampProduceCancelReq request)
    {
        AddTrainedSoldiers(player);
        var batch = player.Barracks;
        if (!batch.IsRunning) return new() { err = ErrCodeQueueHaveFinished, info = Record(player) };

        int left = batch.Size - batch.Counted;
        batch.End();
        assets.Grant(player, Price.RecruitmentCost.Times(left));
        return new() { info = Record(player) };
    }

    public void OnStep(Player player, SoldiersTrained _)
    {
        bool wasRunning = player.Barracks.IsRunning;
        AddTrainedSoldiers(player);
        if (wasRunning && !player.Barracks.IsRunning) player.Remind(SelfProcessTp.SelfProc_SlgCamp);

        Notify(player);
        ScheduleStep(player);
    }

    void Notify(Player player) => player.Send(new SlgCampProduceInfoNtf { info = Record(player) });

    ErrCode CheckOrder(Player player, SlgCampProduceReq request)
    {
        if (!player.IsOpen("City_Castle")) return ErrCodeConditionFailed;
        if (player.Barracks.IsRunning || request.Count < 1 || request.Count > MaxBatchSize(player)) return ErrCodeWrongParam;
        return ErrCodeSuccess;
    }

    int MaxBatchSize(Player player) => TableSet.MaxBatchSize(properties.Of(player));

    long DurationOf(Player player, int count) => (long)tables.TrainingTime(count, properties.Of(player));

    double SpeedOf(Player player) => TableSet.TrainingSpeed(properties.Of(player));

    List<Amount> CostOf(Player player, SlgCampProduceReq request)
    {
        List<Amount> cost = [.. Price.RecruitmentCost.Times(request.Count)];
        return request.UseDiamond ? assets.InstantCost(player, cost, DurationOf(player, request.Count))! : cost;
    }

    /// <summary>Adds the soldiers trained since the last call to the reserve. The client also counts them by itself.</summary>
    internal static void AddTrainedSoldiers(Player player)
    {
        var batch = player.Barracks;
        player.Lineups.Reserve += batch.Count(player.NowMilliseconds);
        if (batch.Counted == batch.Size) batch.End();
    }

    static void ScheduleStep(Player player)
    {
        if (!player.Barracks.IsRunning) return;

        var finish = DateTimeOffset.FromUnixTimeMilliseconds(player.Barracks.FinishAt);
        player.Schedule(new SoldiersTrained(), finish < player.Now + step ? finish : player.Now + step);
    }

    static HeroSlgCampData Record(Player player)
    {
        AddTrainedSoldiers(player);
        var batch = player.Barracks;
        return new()
        {
            // In seconds, rounded up.
            FinishTime = (batch.FinishAt + 999) / 1000,
            Process = batch.Size,
            ProcessCount = batch.Counted,
            CurCount = player.Lineups.Reserve,
        };
    }
}

/// <summary>Another minute of training has passed, or the batch is finished.</summary>
sealed record SoldiersTrained : PlayerEvent;

/// <summary>The player has ordered soldiers, either immediately or by training.</summary>
sealed record TrainingOrdered : PlayerEvent;

/// <summary>The batch in training. Times are in milliseconds.</summary>
sealed class Barracks
{
    /// <summary>0 if no soldiers are being trained.</summary>
    public long FinishAt { get; private set; }

    public long Duration { get; private set; }
    public int Size { get; private set; }

    /// <summary>How many soldiers of the batch have already joined the reserve.</summary>
    public int Counted { get; private set; }

    /// <summary>Training speed for the rest of the batch: 1 without any bonus, 0 in saves of earlier versions.</summary>
    public double Speed { get; private set; }

    public bool IsRunning => FinishAt > 0;

    public void Start(int size, long now, long duration, double speed)
    {
        Size = size;
        Counted = 0;
        Duration = duration;
        FinishAt = now + duration;
        Speed = speed;
    }

    /// <summary>Continues the batch at a new speed. Returns whether this changes when it is finished.</summary>
    public bool ChangeSpeed(double speed, long now)
    {
        double change = Speed == 0 ? 1 : Speed / speed;
        Speed = speed;
        if (change == 1 || FinishAt <= now) return false;

        FinishAt = now + (long)((FinishAt - now) * change);
        Duration = (long)(Duration * change);
        return true;
    }

    public void Shorten(long time) => FinishAt -= time;

    public void End()
    {
        Size = 0;
        Counted = 0;
        Duration = 0;
        FinishAt = 0;
    }

    /// <summary>Counts the soldiers who are ready, and returns how many of them are new.</summary>
    public int Count(long now)
    {
        if (!IsRunning) return 0;

        // If the clock was set back, no soldiers are taken away, and the batch takes no longer than its full duration.
        FinishAt = Math.Min(FinishAt, now + Duration);
        int ready = (int)(Size * (Duration - Math.Max(0, FinishAt - now)) / Duration);
        int fresh = Math.Max(0, ready - Counted);
        Counted += fresh;
        return fresh;
    }
}

static class BarracksSection
{
    extension(Player player)
    {
        public Barracks Barracks => player.Section<Barracks>();
    }
}
