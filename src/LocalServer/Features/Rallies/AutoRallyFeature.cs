using Game.Config;

namespace LocalServer;

/// <summary>
/// For some hours the player's strongest line-up joins the rallies of his alliance by itself. What it would have done while the server was
/// down is worked out when that is up again.
/// </summary>
sealed class AutoRallyFeature(
    TableSet tables, RallyFeature rallies, RallyPrizeFeature prizes, LineupFeature lineups, LineupStrengthFeature strength,
    MarchFeature marches, AllianceBookFeature book)
{
    /// <summary>The share of rallies that count as won when the time of an outage is worked out.</summary>
    const double ShareWon = .9;

    /// <summary>In milliseconds, about: after this a line-up is home from a rally and joins the next.</summary>
    const long Outing = 7 * TimeSpan.MillisecondsPerMinute;

    /// <summary>In milliseconds. When no search has come for this long, the server was down.</summary>
    const long ShortestOutage = 5 * TimeSpan.MillisecondsPerMinute;

    /// <summary>How often the line-up looks for another rally.</summary>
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

    /// <param name="row">The row of a band of monsters.</param>
    bool IsWanted(Player player, int row) => player.AutoRally.Types.Contains(tables.Get<CR8NpcTroopClass>(row).Class);

    int? StrongestAtHome(Player player)
    {
        var free = player.Lineups.All.Index().Where(entry => lineups.CheckMarch(player, entry.Index) == ErrCodeSuccess).ToArray();
        return free is [] ? null : free.MaxBy(entry => strength.PowerOf(player, entry.Item, player.NowMilliseconds)).Index;
    }

    /// <summary>In milliseconds. A day that ends during the outage is worked out alone: each has its own prizes and tasks.</summary>
    static long EndOfOutage(Player player)
    {
        long lastOfDay = player.EndOfDay.ToUnixTimeMilliseconds() - 1;
        if (lastOfDay <= player.World.Moment) lastOfDay += TimeSpan.MillisecondsPerDay;
        return Math.Min(lastOfDay, Math.Min(player.NowMilliseconds, player.AutoRally.Until));
    }

    /// <summary>
    /// Pays for the rallies that the line-ups would have joined while the server was down, so that nobody leaves the game open for them.
    /// </summary>
    void CatchUp(Player player)
    {
        var auto = player.AutoRally;
        long now = player.World.Moment;
        long gap = Math.Min(now, auto.Until) - auto.SettledAt;
        auto.SettledAt = now;

        // Only the alliance's lords have rallied meanwhile, all against the same monster.
        const int monster = NeighbourRallyFeature.Monster;
        if (gap < ShortestOutage || book.IdOf(player.Id) == 0 || !IsWanted(player, monster)) return;

        // Two line-ups take turns, and miss none.
        bool isAlone = player.Lineups.All.Count(troop => troop.HeroIds is [_, ..]) < 2;
        int joined = (int)(gap / (isAlone ? Outing : NeighbourRallyFeature.Span));
        if (joined < 1) return;

        // All that counts while the server is up counts here, too.
        player.Raise(new DeedDone(Deed.Marches, joined));
        player.Raise(new RallyFought(joined));
        int won = Enumerable.Range(0, joined).Count(_ => player.Random.NextDouble() < ShareWon);
        for (int victory = 0; victory < won; victory++) player.Raise(new MonsterBeaten());
        if (won > 0) prizes.Pay(player, monster, TableSet.RallyLevelAt(player.Progress.Stage), won);
    }
}

/// <summary>Time to look for another rally.</summary>
sealed record AutoRallyTurn : PlayerEvent;

/// <summary>What the player has chosen for his automatic rallies. Times are milliseconds.</summary>
sealed class AutoRally
{
    /// <summary>Values of <see cref="Cfg.NpcType"/>.</summary>
    public List<int> Types { get; set; } = [];

    public long Until { get; set; }

    /// <summary>The time up to which rallies have been joined or worked out.</summary>
    public long SettledAt { get; set; }
}

static class AutoRallySection
{
    extension(Player player)
    {
        public AutoRally AutoRally => player.Section<AutoRally>();
    }
}
