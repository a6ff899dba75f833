using Game.Config;

namespace LocalServer;

/// <summary>The lucky wheel. The server draws a field, and the client turns the wheel to it.</summary>
sealed class WheelEventFeature(TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes)
    : EventOfKind(tables, calendar, assets, heroes)
{
    /// <summary>Rank of the fields whose reward can't be chosen.</summary>
    const int FixedPrize = 1;

    /// <summary>Number of spins if a request asks for several.</summary>
    const int MultiSpinCount = 5;

    /// <summary>
    /// In milliseconds. The client also requests refills automatically, with the same message as when the player buys one. A request this
    /// soon after the last refill is treated as automatic.
    /// </summary>
    const long RefillCooldown = 10_000;

    /// <summary>The client also requests a refill at midnight, by a clock that may be ahead of this one.</summary>
    static readonly TimeSpan clockTolerance = TimeSpan.FromSeconds(1);

    public override EventKind Kind => EventKind.Wheel;

    public ActvLuckyWheelLotteryAck? Spin(Player player, ActvLuckyWheelLotteryReq request)
    {
        if (Find(player, request.actvID) is not { } run) return new() { errCode = ErrCodeActvAlreadyEnd, actvID = request.actvID };
        if (!TryBeginPurchase(player, run)) return null;

        var wheel = WheelOf(player, run);
        int spins = request.repeatedLottery ? MultiSpinCount : 1;
        if (CheckSpins(run, wheel, spins).Fails(out var err) || TryPay(player, wheel, spins).Fails(out err))
            return new() { errCode = err, actvID = run.Id };

        var hit = Enumerable.Range(0, spins).Select(_ => Draw(player, run, wheel)).ToList();
        return new()
        {
            actvID = run.Id,
            grid = hit.ConvertAll(field => Describe(wheel, field)),
            rewards = [.. Assets.Grant(player, hit.Select(field => PrizeOf(wheel, field)))],
            firstFree = wheel.IsNextFree,
            firstBuy = wheel.IsFirstBuy,
            todayLotteryCount = wheel.SpinsToday,
            totalCount = wheel.Spins,
        };
    }

    public ActvLuckyWheelChangeAwardAck Choose(Player player, ActvLuckyWheelChangeAwardReq request)
    {
        if (Find(player, request.actvID) is not { } run) return Refusal(ErrCodeActvAlreadyEnd);
        if (Fields(run).FirstOrDefault(field => field.Id == request.cfgID) is not { } field)
            return Refusal(ErrCodeActvLuckyWheelGirdCfgIDNotExist);
        if (field.Rank == FixedPrize) return Refusal(ErrCodeActvLuckyWheelGirdTypeError);
        if (request.index < 0 || request.index >= field.Reward.Count) return Refusal(ErrCodeActvLuckyWheelGirdIndexInvalid);

        var wheel = WheelOf(player, run);
        wheel.Choices[field.Id] = request.index;
        return new() { actvID = request.actvID, grid = Describe(wheel, field) };

        ActvLuckyWheelChangeAwardAck Refusal(ErrCode err) => new() { actvID = request.actvID, errCode = err };
    }

    public ActvLuckyWheelGainStageAwardAck Claim(Player player, ActvLuckyWheelGainStageAwardReq request)
    {
        var err = Claim(player, request.actvID, request.level, out var granted);
        return new() { errCode = err, actvID = request.actvID, level = request.level, rewards = granted };
    }

    /// <summary>Refills all fields. This is free if the wheel is used up or a new day has begun; otherwise it has a price.</summary>
    public ActvLuckyWheelManualRefreshAck Fill(Player player, ActvLuckyWheelManualRefreshReq request)
    {
        if (Find(player, request.actvID) is not { } run)
            return new() { errCode = ErrCodeActvNotFound, actvID = request.actvID };

        var wheel = WheelOf(player, run);
        bool isDue = player.Day > wheel.FilledOn || Fields(run).All(field => RemainingOf(wheel, field) == 0);
        bool mayBeClientsOwn =
            player.NowMilliseconds - wheel.FilledAt < RefillCooldown || player.EndOfDay - player.Now < clockTolerance;

        // The wheel may have been refilled at midnight, while the player was still being asked to confirm.
        bool isFull = wheel.Hits.Count == 0;
        if (!isDue && (isFull || mayBeClientsOwn)) return new() { actvID = run.Id, data = Record(player, run) };

        if (!isDue && Assets.TryPay(player, MetaConfig.Wheel_of_Fortune_Refresh[0]).Fails(out var err))
            return new() { errCode = err, actvID = run.Id };

        wheel.Fill(player);
        return new() { actvID = run.Id, data = Record(player, run) };
    }

    public override void Visit(Player player, EventRun run) => WheelOf(player, run);

    public override IEnumerable<EventPrize> Waiting(Player player, EventRun run, int day)
    {
        int spins = player.Wheels.Of(run).Spins;
        return Stages(run)
            .Where(stage => stage.Times <= spins && !ProgressOf(player, run).Claimed.Contains(stage.Level))
            .Select(stage => new EventPrize(stage.Level, GoodsOf(stage.Reward)));
    }

    public override void Close(Player player, EventRun run) => player.Wheels.Runs.Remove(run.Id);

    public override IMessage Describe(Player player, EventRun run) => new ActvLuckyWheelNtf { data = Record(player, run) };

    static int RemainingOf(Wheel wheel, CActvWheelofFortune field) => Math.Max(0, field.MaxTimes - wheel.Hits.GetValueOrDefault(field.Id));

    static Amount PrizeOf(Wheel wheel, CActvWheelofFortune field) => field.Reward[wheel.Choices.GetValueOrDefault(field.Id)];

    static WheelGrid Describe(Wheel wheel, CActvWheelofFortune field) => new()
    {
        cfgID = field.Id,
        hitCount = wheel.Hits.GetValueOrDefault(field.Id),
        index = wheel.Choices.GetValueOrDefault(field.Id, field.Rank == FixedPrize ? 0 : -1),
    };

    /// <summary>Returns the player's wheel. It is filled on first use, and gets a free spin on each new day.</summary>
    Wheel WheelOf(Player player, EventRun run)
    {
        var wheel = player.Wheels.Of(run);
        if (wheel.FilledAt == 0) wheel.Fill(player);
        wheel.AdvanceTo(player.Day);
        return wheel;
    }

    ActvLuckyWheelData Record(Player player, EventRun run)
    {
        var wheel = WheelOf(player, run);
        var claimed = ProgressOf(player, run).Claimed;
        return new()
        {
            actvID = run.Id,
            gridMap = [.. Fields(run).Select(field => Describe(wheel, field))],
            stage = new WheelStage
            {
                totalCount = wheel.Spins,
                gainedMap = Stages(run).ToDictionary(stage => stage.Level, stage => claimed.Contains(stage.Level)),
            },
            firstFree = wheel.IsNextFree,
            firstBuy = wheel.IsFirstBuy,
            nextRefreshTimestamp = DateTimeOffset.UnixEpoch.AddDays(wheel.FilledOn + 1).ToUnixTimeMilliseconds(),
            todayTotteryCount = wheel.SpinsToday,
        };
    }

    ErrCode CheckSpins(EventRun run, Wheel wheel, int spins)
    {
        if (wheel.SpinsToday + spins > (int)MetaConfig.Wheel_of_Fortune_Max_Time)
            return ErrCodeActvLuckyWheelTodayMaxNumLimited;
        if (Fields(run).Any(field => field.Rank != FixedPrize && !wheel.Choices.ContainsKey(field.Id)))
            return ErrCodeActvLuckyWheelStageCanNotLottery;
        if (Fields(run).Sum(field => RemainingOf(wheel, field)) < spins)
            return ErrCodeActvLuckyWheelStageCanNotLottery;
        return ErrCodeSuccess;
    }

    /// <summary>One single spin a day is free, and the next one is cheaper.</summary>
    ErrCode TryPay(Player player, Wheel wheel, int spins)
    {
        var priceOfOne = MetaConfig.Wheel_of_Fortune_Use[0];
        var priceOfMany = MetaConfig.Wheel_of_Fortune_Use[1];
        if (spins > 1) return Assets.TryPay(player, priceOfMany);

        if (wheel.IsNextFree)
        {
            wheel.IsNextFree = false;
            return ErrCodeSuccess;
        }

        var price = wheel.IsFirstBuy ? MetaConfig.Wheel_of_Fortune_Use_First[0] : priceOfOne;
        if (Assets.TryPay(player, price).Fails(out var err)) return err;

        wheel.IsFirstBuy = false;
        return ErrCodeSuccess;
    }

    /// <summary>Draws a field. Those that are used up are skipped.</summary>
    CActvWheelofFortune Draw(Player player, EventRun run, Wheel wheel)
    {
        var left = Fields(run).Where(field => RemainingOf(wheel, field) > 0).ToList();
        var weights = left.ConvertAll(field => field.Probability);
        var hit = left[WeightedDraw.Choose(weights, player.Random.Next(weights.Sum()))];

        wheel.Hits.Increase(hit.Id);
        wheel.Spins++;
        wheel.SpinsToday++;
        return hit;
    }

    IEnumerable<CActvWheelofFortune> Fields(EventRun run) =>
        Tables.All<CActvWheelofFortune>().Where(field => field.ContentId == run.Row.ContentId);

    IEnumerable<CActvWheelofFortuneStage> Stages(EventRun run) =>
        Tables.All<CActvWheelofFortuneStage>().Where(stage => stage.ContentId == run.Row.ContentId);
}

/// <summary>A player's wheel in one run of the event.</summary>
sealed class Wheel
{
    /// <summary>How often each field was hit since the last refill.</summary>
    public Dictionary<int, int> Hits { get; } = [];

    /// <summary>The index of the chosen reward, for each field where the player has chosen one.</summary>
    public Dictionary<int, int> Choices { get; } = [];

    public int Spins { get; set; }
    public int SpinsToday { get; set; }
    public bool IsNextFree { get; set; }
    public bool IsFirstBuy { get; set; }

    /// <summary>The server day to which today's counts belong.</summary>
    public long Day { get; set; }

    /// <summary>The server day of the last refill.</summary>
    public long FilledOn { get; set; }

    /// <summary>When the wheel was last refilled, in milliseconds; 0 if it never was.</summary>
    public long FilledAt { get; set; }

    public void Fill(Player player)
    {
        Hits.Clear();
        FilledOn = player.Day;
        FilledAt = player.NowMilliseconds;
    }

    /// <summary>Starts a new day, with a free spin and a cheaper one.</summary>
    public void AdvanceTo(long day)
    {
        if (day == Day) return;

        Day = day;
        SpinsToday = 0;
        IsNextFree = true;
        IsFirstBuy = true;
    }
}

sealed class Wheels
{
    public Dictionary<long, Wheel> Runs { get; } = [];

    public Wheel Of(EventRun run) => Runs.GetOrAdd(run.Id);
}

static class WheelSection
{
    extension(Player player)
    {
        public Wheels Wheels => player.Section<Wheels>();
    }
}
