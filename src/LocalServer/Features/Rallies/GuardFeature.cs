using Game.Config;

namespace LocalServer;

/// <summary>
/// The guards of dragon nests, which players can wear down in several attacks. A number of attacks per day is rewarded, and when a guard
/// falls, those who have damaged it most get more.
/// </summary>
sealed class GuardFeature(World world, TableSet tables, WildFeature wild, MailFeature mail, MapViewFeature map)
{
    /// <summary>First row of the guards, and how many there are.</summary>
    const int FirstGuard = 13330006, Guards = 4;

    /// <summary>First row of the monsters that can be summoned, and how many there are.</summary>
    const int FirstSummoned = 13330010, SummonedCount = 3;

    const int ReportModule = 17132018;

    /// <summary>Number of top players listed in a letter.</summary>
    const int MaxListed = 10;

    static readonly TimeSpan guardLifetime = TimeSpan.FromHours(24);
    public static readonly TimeSpan SummonedLifetime = TimeSpan.FromHours(2);

    /// <summary>Places a guard and a monster near the city of each player who has won a rally, once a day.</summary>
    public void OnWon(Player player, RallyWon _)
    {
        if (player.City.Place is not { } home || player.GuardGains.LastCome == player.Day) return;

        player.GuardGains.LastCome = player.Day;
        int level = TableSet.RallyLevelAt(player.Progress.Stage);
        wild.Place(home, units: 45, FirstGuard + player.Random.Next(Guards), level, guardLifetime);
        wild.Place(home, units: 35, FirstSummoned + player.Random.Next(SummonedCount), level, SummonedLifetime);
        map.SendUpdates();
    }

    /// <param name="shares">The players who have fought, with the share of the guard's remaining power that each has taken.</param>
    /// <param name="time">In milliseconds.</param>
    public void Hurt(WildThing guard, FightOutcome outcome, IReadOnlyList<(Player Player, double Share)> shares, long time)
    {
        int power = wild.PowerOf(guard, time);
        var damage = world.Shared.Get<GuardDamage>().Of(guard);
        List<GuardBlow> blows = [];
        foreach (var (player, share) in shares)
        {
            long lost = Math.Max(1, (long)(share * power));
            bool isPaid = CountAttack(player);
            blows.Add(new(player, lost, isPaid));
            damage.ByPlayer.Increase(player.Id, lost);
        }

        if (outcome.AttackerWins)
        {
            wild.Remove(guard);
            SendFallLetters(guard, damage, blows);
            world.Shared.Get<GuardDamage>().Guards.Remove(guard.Id);
            foreach (var (player, _) in shares) player.Raise(new MonsterBeaten());
        }
        else
        {
            foreach (var blow in blows)
                SendLetter(blow.Player, ReportTemplate.GuardHurt, guard, blow, ranking: null, PrizesOf(blow));
            Weaken(guard, power, outcome.DefenderLoss, time);
        }

        map.SendUpdates();
    }

    /// <param name="power">The guard's power before the fight.</param>
    /// <param name="loss">Share of it that was lost.</param>
    void Weaken(WildThing guard, int power, double loss, long time)
    {
        int full = tables.MonsterPower(guard.Row, guard.Level);
        int lost = full - power + (int)(loss * power);

        // After a draw, the guard only just survives.
        wild.Keep(guard with { Visitor = null, Lost = Math.Min(lost, full - 1), HurtAt = time });
    }

    public void OnRanking(Player player, Ranking ranking)
    {
        if (ranking.Type != RankTypeCcityGuard) return;
        if (!world.Shared.Peek<GuardDamage>().Guards.TryGetValue(ranking.Owner, out var damage)) return;

        foreach (var (id, score) in damage.ByPlayer) ranking.Enter(id, score);
    }

    /// <returns>Whether the attack is still rewarded today.</returns>
    static bool CountAttack(Player player)
    {
        var gains = player.GuardGains;
        gains.Paid = gains.PaidOn(player.Day) + 1;
        gains.Day = player.Day;
        return gains.Paid <= MetaConfig.Monster_Kill_Reward_Daily_Limit;
    }

    /// <summary>
    /// Sends everyone who has damaged the guard a single letter, with the rewards for their rank and, if they took part in it, for the last
    /// attack.
    /// </summary>
    void SendFallLetters(WildThing guard, GuardWounds damage, List<GuardBlow> blows)
    {
        List<(Player Player, NestGuardRankPlayer Place)> fighters = [];
        foreach (var (id, lost) in damage.ByPlayer.OrderByDescending(entry => entry.Value).ThenBy(entry => entry.Key))
        {
            if (world.TryFindPlayer(id) is { } player)
                fighters.Add((player, new() { rank = fighters.Count + 1, head = player.Head.Copy(), val = lost }));
        }

        foreach (var (player, place) in fighters)
        {
            var prizes = tables.GuardBandOf(guard.Level, place.rank) is { } band ? RewardOf(band.Reward) : [];
            if (blows.Find(blow => blow.Player == player) is { } own) prizes = prizes.Concat(PrizesOf(own));

            var ranking = new NestGuardRankModule { top10 = [.. fighters.Take(MaxListed).Select(fighter => fighter.Place)], self = place };
            SendLetter(player, ReportTemplate.NestGuard, guard, blows[0], ranking, prizes);
        }
    }

    /// <param name="last">The attack that the letter is about.</param>
    /// <param name="ranking">Null while the guard is still standing.</param>
    void SendLetter(Player reader, int template, WildThing guard, GuardBlow last, NestGuardRankModule? ranking, IEnumerable<Amount> prizes)
    {
        var story = new NestGuardModule
        {
            killer = new() { killer = last.Player.Head.Copy(), val = last.Damage, overTimes = !last.IsPaid },
            rank = ranking!,
            lv = guard.Level,
        };
        var name = LetterArg.Text(tables.Get<CR8NpcTroopClass>(guard.Row).LcName.Txt);
        mail.Send(reader, template, [name], prizes, report: new MailModule { mailModuleCfgID = ReportModule, NestGuard = story });
    }

    IEnumerable<Amount> PrizesOf(GuardBlow blow) => blow.IsPaid ? RewardOf(MetaConfig.Monster_Kill_Reward) : [];

    IEnumerable<Amount> RewardOf(int reward) => [.. tables.Get<CReward>(reward).View];
}

/// <summary>The damage that a player has done to a guard in one attack.</summary>
/// <param name="IsPaid">False if the player has already had all rewards of the day.</param>
sealed record GuardBlow(Player Player, long Damage, bool IsPaid);

/// <summary>Who has damaged guards that haven't been beaten yet, by the guard's id on the map.</summary>
sealed class GuardDamage
{
    public Dictionary<long, GuardWounds> Guards { get; } = [];

    public GuardWounds Of(WildThing guard) => Guards.GetOrAdd(guard.Id);
}

sealed class GuardWounds
{
    public Dictionary<long, long> ByPlayer { get; } = [];
}

/// <summary>How often the player attacked guards on <see cref="Day"/>, and on which day a guard last appeared for them.</summary>
sealed class GuardGains
{
    public long Day { get; set; }
    public int Paid { get; set; }
    public long LastCome { get; set; }

    public int PaidOn(long day) => Day == day ? Paid : 0;
}

static class GuardSection
{
    extension(Player player)
    {
        public GuardGains GuardGains => player.Section<GuardGains>();
    }
}
