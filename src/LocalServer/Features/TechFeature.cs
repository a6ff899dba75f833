using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>Technologies and research. A row contains the bonus of its own level, but the price and time of the next one.</summary>
sealed class TechFeature(TableSet tables, AssetFeature assets, PropertyFeature properties, PowerFeature powers)
{
    /// <summary>Maximum number of technologies that can be researched at the same time.</summary>
    const int MaxQueues = 3;

    /// <summary>The state that is sent for every technology.</summary>
    const int Unlocked = 2;

    readonly ILookup<int, CR8Tech> rows = tables.All<CR8Tech>().ToLookup(row => row.Type);

    public GetTechInfoAck List(Player player, GetTechInfoReq request) => new() { cityTechs = Records(player), levelup = Running(player) };

    public ResearchCityTechAck Research(Player player, ResearchCityTechReq request)
    {
        int type = request.techTypeId;
        if (CurrentRow(player, type) is not { } row) return ErrCodeTechNotExist;
        if (CheckStep(player, row).Fails(out var err)) return err;
        if (!request.autoBuy && CheckQueue(player).Fails(out err)) return err;

        var bonus = properties.Of(player);
        long milliseconds = TableSet.ResearchTime(row.TimeCost * 1000L, bonus);
        List<Amount>? cost = request.autoBuy ? OutrightPrice(row, milliseconds) : [.. TableSet.ResearchCost(row, bonus)];
        if (cost == null) return ErrCodeAssetCfgErr;
        if (assets.TryPay(player, cost).Fails(out err)) return err;

        if (request.autoBuy || milliseconds < 1000)
        {
            LevelUp(player, type);
            return new() { tech = Record(player, type) };
        }

        long end = player.NowSeconds + milliseconds / 1000;
        ScheduleEnd(player, type, end);
        player.Raise(new ResearchBegun(type));
        return new() { tech = Record(player, type), endStamp = (ulong)end };
    }

    /// <summary>
    /// Returns the price in diamonds for the time and all resources, even those that the player has; null if something can't be bought.
    /// </summary>
    List<Amount>? OutrightPrice(CR8Tech row, long milliseconds)
    {
        List<int?> prices = [tables.TimePrice(milliseconds), .. row.UpgradeCost.Select(cost => tables.QuickBuyPrice(cost.Id, cost.Val))];
        return prices.Contains(null) ? null : [Amount.Diamonds(prices.Sum(price => (long)price!.Value))];
    }

    /// <summary>
    /// Researches several levels at once. Refused if any of them takes time, because the answer can't contain a duration. All levels in the
    /// table take time, so this is always refused.
    /// </summary>
    public void ResearchSeveral(Player player, ResearchCityTechsReq request)
    {
        int type = request.techTypeId;
        var open = rows[type].Where(row => row.Level >= player.Techs.LevelOf(type));
        var steps = open.OrderBy(row => row.Level).Take(request.times).ToList();
        var bonus = properties.Of(player);
        var cost = steps.SelectMany(row => TableSet.ResearchCost(row, bonus));
        if (CheckSteps(player, steps).Fails(out var err) || assets.TryPay(player, [.. cost]).Fails(out err))
        {
            player.Send(new ResearchCityTechsAck { errCode = err });
            return;
        }

        steps.ForEach(_ => LevelUp(player, type));
        player.Send(new ResearchCityTechsAck { tech = Record(player, type) });
        Notify(player);
    }

    ErrCode CheckSteps(Player player, List<CR8Tech> steps)
    {
        foreach (var row in steps)
        {
            if (CheckStep(player, row).Fails(out var refusal)) return refusal;
        }

        if (CheckQueue(player).Fails(out var err)) return err;
        if (steps is [] || steps.Exists(row => row.TimeCost > 0)) return ErrCodeTechCannotUpgrade;
        return ErrCodeSuccess;
    }

    public void SpeedUp(Player player, ResearchCityTechAccuReq request)
    {
        int type = (int)request.techTp;
        if (TrySpeedUp(player, type, request).Fails(out var err))
        {
            player.Send(new ResearchCityTechAccuAck { err = err, techTp = request.techTp });
            return;
        }

        player.Send(new ResearchCityTechAccuAck { techTp = request.techTp, endStamp = (ulong)player.Techs.Running[type] });
        player.Raise(new WaitShortened());
        player.RaiseDueEvents();
    }

    ErrCode TrySpeedUp(Player player, int type, ResearchCityTechAccuReq request)
    {
        if (!player.Techs.Running.TryGetValue(type, out long end)) return ErrCodeQueueHaveFinished;
        return request.useDiamond ? BuyRemainder(player, type, end) : UseMinutes(player, type, end, request.seconds);
    }

    ErrCode BuyRemainder(Player player, int type, long end)
    {
        long milliseconds = end * 1000 - player.NowMilliseconds;
        if (tables.TimePrice(milliseconds) is not { } price) return ErrCodeAssetCfgErr;
        if (assets.TryPay(player, Amount.Diamonds(price)).Fails(out var err)) return err;

        ScheduleEnd(player, type, player.NowSeconds);
        return ErrCodeSuccess;
    }

    /// <summary>
    /// Uses the player's speed-up minutes to shorten research by this many seconds, rounded up to whole minutes.
    /// </summary>
    ErrCode UseMinutes(Player player, int type, long end, long seconds)
    {
        long left = end - player.NowSeconds;
        long minutes = (Math.Min(seconds, left) + 59) / 60;
        if (minutes < 1) return ErrCodeWrongParam;
        if (assets.TryPay(player, new Amount(AssetType.Vm, TableSet.SpeedUpId, minutes)).Fails(out var err)) return err;

        ScheduleEnd(player, type, Math.Max(player.NowSeconds, end - minutes * 60));
        return ErrCodeSuccess;
    }

    public ClickTechAck MarkSeen(Player player, ClickTechReq request)
    {
        if (!rows.Contains(request.techTypeId)) return ErrCodeTechNotExist;

        player.Techs.Seen.Add(request.techTypeId);
        return new();
    }

    /// <summary>
    /// For the console: sets all levels. The function gets the type and current level of each technology and returns its new level, which
    /// is limited to those in the table.
    /// </summary>
    public void SetLevels(Player player, Func<int, int, int> levelOf)
    {
        foreach (var kind in rows)
        {
            int now = player.Techs.LevelOf(kind.Key);
            int lowest = Math.Min(now, kind.Min(row => row.Level));
            int highest = kind.Max(row => row.Level);
            int level = Math.Clamp(levelOf(kind.Key, now), lowest, highest);
            if (level == now) continue;

            player.Cancel(new ResearchTimeOver(kind.Key));
            player.Techs.Running.Remove(kind.Key);
            player.Techs.Levels[kind.Key] = level - 1;
            LevelUp(player, kind.Key);
        }

        Notify(player);
    }

    public void OnTimeOver(Player player, ResearchTimeOver over)
    {
        player.Techs.Running.Remove(over.Type);

        // This has to be sent first, because the client then raises the level by one itself.
        player.Send(new TechLevelUpTimeOverNtf { techTp = over.Type });
        LevelUp(player, over.Type);
        Notify(player);
    }

    public void OnDescribing(Player player, Describing describing) => describing.Info.unifyInfo.cityLevel = player.Techs.CastleLevel;

    public void OnSummingPower(Player player, SummingPower sum) =>
        sum.Add(PowerConst.SCIENCE_POWER, CurrentRows(player).Sum(row => row.PowerUp));

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        foreach (var row in CurrentRows(player))
        {
            foreach (var (property, value) in row.AddBuffProperty.Zip(row.AddBuffPropertyValue))
                sum.Add(property, value);
        }
    }

    ErrCode CheckStep(Player player, CR8Tech row)
    {
        var techs = player.Techs;
        if (row.Level >= row.MaxLv) return ErrCodeResearchReachedMaxLevel;
        if (techs.Running.ContainsKey(row.Type)) return ErrCodeTechIsUpgrading;
        if (player.Progress.Stage < row.Limit) return ErrCodeTechUpgradeLimit;
        if (row.Type == TechType.Castle && player.Progress.Era < RowOf(row.Type, row.Level + 1)?.ChapterId)
            return ErrCodeResearchConditionFailed;
        if (techs.CastleLevel < tables.Find<CBuildSeat>(row.Type)?.MainTownLevel)
            return ErrCodeTechMainTownLevel;

        var conditions = row.TechCondition.Select(tables.Find<CR8Tech>).OfType<CR8Tech>();
        if (conditions.Any(needed => techs.LevelOf(needed.Type) < needed.Level))
            return ErrCodeTechPreconditionLimit;
        return ErrCodeSuccess;
    }

    /// <summary>Checks whether another technology can be researched now. Levels that are bought outright don't need this.</summary>
    ErrCode CheckQueue(Player player)
    {
        int open = Enumerable.Range(1, MaxQueues).Select(queue => $"Unlock_build_Queue{queue}")
            .Count(key => player.IsOpen(key) && HasVipLevel(player, key));
        if (player.Techs.Running.Count >= open) return ErrCodeTechResearchNumLimit;
        return ErrCodeSuccess;
    }

    /// <summary>Whether the player has the VIP level that a queue needs. It is the value in the unlock rule of the queue.</summary>
    bool HasVipLevel(Player player, string key)
    {
        int level = tables.VipLevel(player.Vip.Points)?.Level ?? 0;
        return level >= tables.UnlockRule(key)!.Val;
    }

    static void ScheduleEnd(Player player, int type, long endSecond)
    {
        player.Techs.Running[type] = endSecond;
        player.Schedule(new ResearchTimeOver(type), DateTimeOffset.FromUnixTimeSeconds(endSecond));
    }

    void LevelUp(Player player, int type)
    {
        int level = player.Techs.LevelOf(type) + 1;
        player.Techs.Levels[type] = level;
        properties.Refresh(player);
        powers.Refresh(player);
        player.Raise(new ResearchDone(type, level));
    }

    void Notify(Player player) => player.Send(new TechInfoNtf { cityTechs = Records(player), levelup = Running(player) });

    CR8Tech? CurrentRow(Player player, int type) => RowOf(type, player.Techs.LevelOf(type));

    CR8Tech? RowOf(int type, int level) => rows[type].FirstOrDefault(row => row.Level == level);

    IEnumerable<CR8Tech> CurrentRows(Player player) => rows.Select(line => CurrentRow(player, line.Key)).OfType<CR8Tech>();

    List<Technology> Records(Player player) => [.. rows.Select(line => Record(player, line.Key))];

    public Technology Record(Player player, int type) => new()
    {
        cfgID = CurrentRow(player, type)?.Id ?? 0,
        type = type,
        level = player.Techs.LevelOf(type),
        state = Unlocked,
        clicked = player.Techs.Seen.Contains(type),
        lapping = player.Refinements.Refined.Contains(type),
    };

    static List<TechLevelUp> Running(Player player) =>
        [.. player.Techs.Running.Select(research => new TechLevelUp { techTp = research.Key, endStamp = (ulong)research.Value })];
}

/// <summary>The player has started to research a technology, which takes some time.</summary>
sealed record ResearchBegun(int Type) : PlayerEvent;

/// <summary>The player has sped up research or training.</summary>
sealed record WaitShortened : PlayerEvent;

sealed record ResearchTimeOver(int Type) : PlayerEvent;

/// <summary>A technology has reached this level.</summary>
sealed record ResearchDone(int Type, int Level) : PlayerEvent;

sealed class Techs
{
    /// <summary>Levels by type. Any technology that isn't included is at level 1.</summary>
    public Dictionary<int, int> Levels { get; } = [];

    /// <summary>When the research of each technology ends, by type, in the order in which it was started. Unix time in seconds.</summary>
    public OrderedDictionary<int, long> Running { get; } = [];

    public HashSet<int> Seen { get; } = [TechType.Castle];
    public int CastleLevel => LevelOf(TechType.Castle);

    public int LevelOf(int type) => Levels.GetValueOrDefault(type, 1);
}

static class TechSection
{
    extension(Player player)
    {
        public Techs Techs => player.Section<Techs>();
    }
}
