using Game.Config;

namespace LocalServer;

/// <summary>
/// For some hours, the player's line-ups join the alliance's rallies automatically, strongest first. What they would have done while the
/// server was down is worked out when it is running again.
/// </summary>
sealed class AutoRallyFeature(
    TableSet tables, RallyFeature rallies, RallyPrizeFeature prizes, LineupFeature lineups, LineupStrengthFeature strength,
    MarchFeature marches, AllianceBookFeature book)
{
    /// <summary>Share of rallies that count as won when a downtime is caught up on.</summary>
    const double WinRate = .9;

    /// <summary>In milliseconds: roughly how long it takes until a line-up is back from a rally and joins the next.</summary>
    const long Outing = 7 * TimeSpan.MillisecondsPerMinute;

    /// <summary>In milliseconds. If there was no search for this long, the server was down.</summary>
    const long MinOutage = 5 * TimeSpan.MillisecondsPerMinute;

    /// <summary>Time between two searches for a rally.</summary>
    static readonly TimeSpan searchInterval = TimeSpan.FromSeconds(30);

    public RallyAutoPanelAck Show(Player player, RallyAutoPanelReq request) => new() { status = StatusOf(player) };

    public RallyAutoUpdateAck Change(Player player, RallyAutoUpdateReq request)
    {
        CatchUp(player);
        var auto = player.AutoRally;
        auto.Types = [.. request.targetTypes.Distinct().Where(MetaConfig.OfflineRallyType.Contains)];

        bool isOn = request.enable && auto.Types is not [] && player.IsOpen("UnlockUnionRally");
        long duration = (long)TimeSpan.FromHours(MetaConfig.AutomaticRallyEffectiveTime).TotalMilliseconds;
        auto.Until = isOn ? player.NowMilliseconds + duration : 0;
        auto.SettledAt = player.NowMilliseconds;
        if (isOn) player.Schedule(new AutoRallyTurn(), player.Now + searchInterval);
        return new() { status = StatusOf(player) };
    }

    public void OnTurn(Player player, AutoRallyTurn _)
    {
        CatchUp(player);
        if (player.AutoRally.Until <= player.World.Moment) return;

        if (player.World.IsCatchingUp)
        {
            player.Schedule(new AutoRallyTurn(), EndOfOutage(player));
            return;
        }

        player.Schedule(new AutoRallyTurn(), player.Now + searchInterval);
        if (StrongestAtHome(player) is not { } index) return;

        var found = rallies.OpenFor(player, player.Lineups.All[index])
            .FirstOrDefault(rally => rally.Monster is { } monster && IsWanted(player, monster.Row));
        if (found != null)
            marches.TrySetOut(player, new() { action = MarchActJoinRally, targetID = found.Id, lineupIndex = index });
    }

    static RallyAutoStatus StatusOf(Player player)
    {
        var auto = player.AutoRally;
        return new()
        {
            rank = 1,
            targetTypes = [.. auto.Types],
            endingTime = auto.Until,
            enable = auto.Until > player.NowMilliseconds,
            countRemain = (int)MetaConfig.RallyJoinMaxTimes - player.RallyGains.PaidOn(player.Day),
        };
    }

    /// <param name="row">Row of a band of monsters.</param>
    bool IsWanted(Player player, int row) => player.AutoRally.Types.Contains(tables.Get<CR8NpcTroopClass>(row).Class);

    int? StrongestAtHome(Player player)
    {
        var free = player.Lineups.All.Index().Where(entry => lineups.CheckMarch(player, entry.Index) == ErrCodeSuccess).ToArray();
        return free is [] ? null : free.MaxBy(entry => strength.PowerOf(player, entry.Item, player.NowMilliseconds)).Index;
    }

    /// <summary>
    /// Returns the end of the next part of a downtime, in milliseconds. Each day is handled separately, because it has its own rewards and
    /// tasks.
    /// </summary>
    static long EndOfOutage(Player player)
    {
        long lastOfDay = player.EndOfDay.ToUnixTimeMilliseconds() - 1;
        if (lastOfDay <= player.World.Moment) lastOfDay += TimeSpan.MillisecondsPerDay;
        return Math.Min(lastOfDay, Math.Min(player.NowMilliseconds, player.AutoRally.Until));
    }

    /// <summary>
    /// Pays for the rallies that the line-ups would have joined while the server was down, so that players don't have to leave the game
    /// running for them.
    /// </summary>
    void CatchUp(Player player)
    {
        var auto = player.AutoRally;
        long now = player.World.Moment;
        long gap = Math.Min(now, auto.Until) - auto.SettledAt;
        auto.SettledAt = now;

        // In the meantime, only neighbours in the alliance have started rallies, all against the same monster.
        const int monster = NeighbourRallyFeature.Monster;
        if (gap < MinOutage || book.AllianceIdOf(player.Id) == 0 || !IsWanted(player, monster)) return;

        // Two line-ups can take turns, and don't miss any rally.
        bool isAlone = player.Lineups.All.Count(troop => troop.HeroIds is [_, ..]) < 2;
        int joined = (int)(gap / (isAlone ? Outing : NeighbourRallyFeature.RallyInterval));
        if (joined < 1) return;

        // Tasks count these rallies like any others.
        player.Raise(new DeedDone(Deed.Marches, joined));
        player.Raise(new RallyFought(joined));
        int won = Enumerable.Range(0, joined).Count(_ => player.Random.NextDouble() < WinRate);
        for (int victory = 0; victory < won; victory++) player.Raise(new MonsterBeaten());
        if (won > 0) prizes.Pay(player, monster, TableSet.RallyLevelAt(player.Progress.Stage), won);
    }
}

/// <summary>It is time to look for another rally.</summary>
sealed record AutoRallyTurn : PlayerEvent;

/// <summary>The player's settings for automatic rallies. Times are in milliseconds.</summary>
sealed class AutoRally
{
    /// <summary>Values of <see cref="Cfg.NpcType"/>.</summary>
    public List<int> Types { get; set; } = [];

    public long Until { get; set; }

    /// <summary>The time up to which rallies have been joined or caught up on.</summary>
    public long SettledAt { get; set; }
}

static class AutoRallySection
{
    extension(Player player)
    {
        public AutoRally AutoRally => player.Section<AutoRally>();
    }
}
