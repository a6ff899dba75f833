using Game.Config;

namespace LocalServer;

/// <summary>
/// Guards of dragon nests can be worn down by one after another. Each attack pays, so many times a day, and when a guard falls those who have hurt
/// it most get more. They come, and monsters that somebody has summoned, when an alliance has won a rally.
/// </summary>
sealed class GuardFeature(World world, TableSet tables, WildFeature wild, MailFeature mail, MapViewFeature map)
{
    const int FirstGuard = 13330006, Guards = 4, FirstSummoned = 13330010, Summoned = 3;

    static readonly TimeSpan stayOfGuard = TimeSpan.FromHours(24);
    public static readonly TimeSpan StayOfSummoned = TimeSpan.FromHours(2);

    /// <summary>One of each a day for each player who rallies.</summary>
    public void OnWon(Player player, RallyWon _)
    {
        if (player.City.Place is not { } home || player.GuardGains.LastCome == player.Day) return;

        player.GuardGains.LastCome = player.Day;
        int level = TableSet.RallyLevelAt(player.Progress.Stage);
        wild.Place(home, 45, FirstGuard + player.Random.Next(Guards), level, stayOfGuard);
        wild.Place(home, 35, FirstSummoned + player.Random.Next(Summoned), level, StayOfSummoned);
        map.Tell();
    }

    /// <param name="shares">Who has taken which share of what it had.</param>
    /// <param name="time">In milliseconds.</param>
    public void Hurt(WildThing guard, FightOutcome outcome, IReadOnlyList<(Player Player, double Share)> shares, long time)
    {
        int power = wild.PowerOf(guard, time);
        var damage = world.Shared.Get<GuardDamage>().Of(guard);
        foreach (var (player, share) in shares)
        {
            damage.ByPlayer[player.Id] = damage.ByPlayer.GetValueOrDefault(player.Id) + Math.Max(1, (long)(share * power));
            PayAttack(player, guard);
        }

        if (outcome.AttackerWins)
        {
            wild.Remove(guard);
            PayPlaces(guard, damage);
        }
        else
        {
            int full = tables.MonsterPower(guard.Row, guard.Level);
            int lost = full - power + (int)(outcome.DefenderLoss * power);

            // After a draw it just about stands.
            wild.Keep(guard with { Visitor = null, Lost = Math.Min(lost, full - 1), HurtAt = time });
        }
        map.Tell();
    }

    public void OnRanking(Player player, Ranking ranking)
    {
        if (ranking.Type != RankType.RankTypeCcityGuard || !world.Shared.Peek<GuardDamage>().Guards.TryGetValue(ranking.Owner, out var damage)) return;

        foreach (var (id, score) in damage.ByPlayer) ranking.Enter(id, score);
    }

    void PayAttack(Player player, WildThing guard)
    {
        var gains = player.GuardGains;
        if (gains.Day != player.Day) (gains.Day, gains.Paid) = (player.Day, 0);
        if (gains.Paid >= MetaConfig.Monster_Kill_Reward_Daily_Limit) return;

        gains.Paid++;
        Pay(player, guard, (int)MetaConfig.Monster_Kill_Reward);
    }

    void PayPlaces(WildThing guard, GuardWounds damage)
    {
        var bands = tables.All<CNestGuardRewardGrad>().Where(band => band.Level == guard.Level).ToArray();
        foreach (var (place, (id, _)) in damage.ByPlayer.OrderByDescending(entry => entry.Value).Index())
        {
            var band = Array.Find(bands, band => place + 1 >= band.Rank[0] && place + 1 <= band.Rank[1]);
            if (band != null && world.TryFindPlayer(id) is { } player) Pay(player, guard, band.Reward);
        }
        world.Shared.Get<GuardDamage>().Guards.Remove(guard.Id);
    }

    void Pay(Player player, WildThing guard, int reward)
    {
        var things = tables.Get<CReward>(reward).View.Select(thing => (Amount)thing);
        mail.Send(player, ReportTemplate.RallyChests, [LetterArg.Text(tables.Get<CR8NpcTroopClass>(guard.Row).LcName.Txt)], things);
    }
}

/// <summary>Who has hurt the guards that still stand, by their ids on the map.</summary>
sealed class GuardDamage
{
    public Dictionary<long, GuardWounds> Guards { get; } = [];

    public GuardWounds Of(WildThing guard) => Guards.TryGetValue(guard.Id, out var wounds) ? wounds : Guards[guard.Id] = new();
}

sealed class GuardWounds
{
    public Dictionary<long, long> ByPlayer { get; } = [];
}

/// <summary>What a player has earned from guards today, and when one came last. Days as the server counts them.</summary>
sealed class GuardGains
{
    public long Day { get; set; }
    public int Paid { get; set; }
    public long LastCome { get; set; }
}

static class GuardSection
{
    extension(Player player)
    {
        public GuardGains GuardGains => player.Section<GuardGains>();
    }
}
