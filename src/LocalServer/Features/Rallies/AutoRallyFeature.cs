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

    /// <summary>How often the player looks for another rally.</summary>
    static readonly TimeSpan turn = TimeSpan.FromSeconds(30);

    /// <summary>After a longer gap the server must have been down.</summary>
    static readonly TimeSpan longestGap = TimeSpan.FromMinutes(5);

    /// <summary>While the server was down, one rally counts for each such time.</summary>
    static readonly TimeSpan timeOfOne = TimeSpan.FromMinutes(15);

    /// <summary>The share of those that was won.</summary>
    const double ShareWon = .9;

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
        if (isOn) player.Schedule(new AutoRallyTurn(), player.Now + turn);
        return new() { status = StatusOf(player) };
    }

    public void OnTurn(Player player, AutoRallyTurn _)
    {
        CatchUp(player);
        if (player.AutoRally.Until <= player.NowMilliseconds) return;

        player.Schedule(new AutoRallyTurn(), player.Now + turn);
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

    /// <summary>Nobody could march while the server was down.</summary>
    void CatchUp(Player player)
    {
        var auto = player.AutoRally;
        long end = Math.Min(player.NowMilliseconds, auto.Until);
        var gap = TimeSpan.FromMilliseconds(end - auto.SettledAt);
        auto.SettledAt = player.NowMilliseconds;

        // The alliance's lords rally against golems alone.
        if (gap < longestGap || book.IdOf(player.Id) == 0 || !IsWanted(player, GolemRow)) return;

        int joined = (int)(gap / timeOfOne);
        int won = Enumerable.Range(0, joined).Count(_ => player.Random.NextDouble() < ShareWon);
        int level = TableSet.RallyLevelAt(player.Progress.Stage);
        if (won > 0) player.World.At(end, () => prizes.Pay(player, GolemRow, level, won));
    }
}

/// <summary>Time to look for another rally.</summary>
sealed record AutoRallyTurn : PlayerEvent;

/// <summary>Times are milliseconds.</summary>
sealed class AutoRally
{
    /// <summary>Values of <see cref="Cfg.NpcType"/>.</summary>
    public List<int> Types { get; set; } = [];

    public long Until { get; set; }

    /// <summary>What happened until then has been worked out.</summary>
    public long SettledAt { get; set; }
}

static class AutoRallySection
{
    extension(Player player)
    {
        public AutoRally AutoRally => player.Section<AutoRally>();
    }
}
