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
    const int GolemRow = Cfg.NpcTroopClass.RuinMonster;

    /// <summary>The share of rallies that count as won when the time of an outage is worked out.</summary>
    const double ShareWon = .9;

    /// <summary>How often the line-up looks for another rally.</summary>
    static readonly TimeSpan searchInterval = TimeSpan.FromSeconds(30);

    /// <summary>When no search has come for this long, the server was down.</summary>
    static readonly TimeSpan shortestOutage = TimeSpan.FromMinutes(5);

    /// <summary>How much of an outage counts as one rally.</summary>
    static readonly TimeSpan outagePerRally = TimeSpan.FromMinutes(15);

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
        if (player.AutoRally.Until <= player.NowMilliseconds) return;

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

    /// <summary>Pays for the rallies that the line-up would have joined while the server was down.</summary>
    void CatchUp(Player player)
    {
        var auto = player.AutoRally;
        long end = Math.Min(player.NowMilliseconds, auto.Until);
        var gap = TimeSpan.FromMilliseconds(end - auto.SettledAt);
        auto.SettledAt = player.NowMilliseconds;

        // The alliance's lords rally against golems alone.
        if (gap < shortestOutage || book.IdOf(player.Id) == 0 || !IsWanted(player, GolemRow)) return;

        int joined = (int)(gap / outagePerRally);
        int won = Enumerable.Range(0, joined).Count(_ => player.Random.NextDouble() < ShareWon);
        int level = TableSet.RallyLevelAt(player.Progress.Stage);
        if (won > 0) player.World.At(end, () => prizes.Pay(player, GolemRow, level, won));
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
