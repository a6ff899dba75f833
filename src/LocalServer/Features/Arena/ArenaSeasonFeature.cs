using System.Text.Json.Serialization;
using Game.Config;

namespace LocalServer;

/// <summary>
/// The arena's schedule: admits players, renews the free fights at midnight, lets neighbours attack, sends the rewards, and starts the next
/// season. All but the first are timed events, so they are caught up on after the server was down.
/// </summary>
sealed class ArenaSeasonFeature(
    World world, TableSet tables, MailFeature mail, PeopleFeature people, ArenaRankingFeature ranking, ArenaArmyFeature armies,
    ArenaOfferFeature offers, ArenaPrizeFeature prizes, ArenaFeature arena)
{
    /// <summary>How far back missed attacks are caught up on, apart from the first one.</summary>
    static readonly TimeSpan memory = TimeSpan.FromDays(3);

    public void OnLoggedIn(Player player, LoggedIn _)
    {
        if (!player.IsInArena)
            AdmitPlayer(player);
        else
            arena.Notify(player);
    }

    public void OnStageWon(Player player, StageWon _) => AdmitPlayer(player);

    public void OnDayOver(Player player, ArenaDayOver day)
    {
        var midnight = day.End;
        player.Arena.FreeFightsUsed = 0;
        player.Send(new ArenaChallengeTimesNtf());
        player.Schedule(new ArenaDayOver(day.Number + 1), midnight.AddDays(1));

        // The last day ends during the break between two seasons. Its reward has already been sent with that of the season.
        var lastMoment = midnight.AddTicks(-1);
        if (ranking.SeasonAt(lastMoment).IsRunningAt(lastMoment))
            SendPrize(player, tables.All<CArenaDailyReward>(), lastMoment);
    }

    /// <summary>Sends the reward of the season, and with it that of the last day.</summary>
    public void OnSeasonOver(Player player, ArenaSeasonOver season)
    {
        var end = season.End;
        var next = season.End.AddSeconds(MetaConfig.Arena_Season_Waiting_Period);
        SendPrize(player, tables.All<CArenaDailyReward>(), end);
        SendPrize(player, tables.All<CArenaSeasonReward>(), end);
        player.Schedule(new ArenaSeasonBegins(), next);
    }

    public void OnSeasonBegins(Player player, ArenaSeasonBegins _)
    {
        prizes.SendUnclaimed(player);

        // A player who was away for weeks joins the current season.
        Begin(player, ranking.SeasonAt(player.Now));
        arena.Notify(player);
    }

    /// <summary>Lets a neighbour attack the player's defence.</summary>
    public void OnAttacked(Player player, ArenaAttacked attack)
    {
        var time = DateTimeOffset.FromUnixTimeMilliseconds(attack.Time);
        var earliest = player.Now - memory;
        ScheduleAttack(player, time > earliest ? time : earliest);
        if (!ranking.SeasonAt(time).IsRunningAt(time)) return;

        var attackers = offers.NeighboursNear(player).ToArray();
        var attacker = attackers[(int)(attackers.Length * FixedDice.Roll("arena attacker", player.Id, attack.Time))];
        arena.RecordDefence(player, people.FindPerson(attacker.Id)!, DefenceHolds(player, attack.Time), time);
    }

    /// <summary>Decides the outcome of an attack by a neighbour with 85 to 110 % of the player's strength.</summary>
    /// <param name="time">In milliseconds.</param>
    bool DefenceHolds(Player player, long time)
    {
        double attack = (.85 + .25 * FixedDice.Roll("arena attack", player.Id, time)) * armies.StrengthOf(player).Total;
        long defence = Math.Max(1, armies.StrengthOf(armies.DefenceOf(player)).Total);

        // With this value, a side that is 5 % stronger wins seven times out of eight.
        const double steepness = 40;
        double chance = 1 / (1 + Math.Exp(-steepness * Math.Log(defence / attack)));
        return FixedDice.Roll("arena luck", player.Id, time) < chance;
    }

    void AdmitPlayer(Player player)
    {
        if (player.IsInArena || !player.IsOpen(ArenaSection.Key)) return;

        world.Shared.Get<ArenaCalendar>().Open(player.Now);
        player.Schedule(new ArenaDayOver(player.Day), ArenaDayOver.EndOf(player.Day));
        ScheduleAttack(player, player.Now);
        Begin(player, ranking.SeasonAt(player.Now));
        arena.Notify(player);
    }

    /// <summary>
    /// Starts a season for the player. A fight that was paid for in the last one can still be fought or refunded; an abandoned one is
    /// dropped.
    /// </summary>
    static void Begin(Player player, ArenaSeason season)
    {
        bool isAbandoned = player.Session == null && player.Arena.Running is { HasBegun: true };
        player.Sections.Replace(new Arena { Season = season.Number, Running = isAbandoned ? null : player.Arena.Running });
        player.Schedule(new ArenaSeasonOver(season.End.ToUnixTimeMilliseconds()), season.End);
    }

    /// <summary>Schedules the next attack. There are about three a day, at unpredictable times.</summary>
    static void ScheduleAttack(Player player, DateTimeOffset after)
    {
        const double minHours = 5, maxHours = 12;
        double hours = minHours + (maxHours - minHours) * FixedDice.Roll("arena hours", player.Id, after.ToUnixTimeMilliseconds());
        var time = after.AddHours(hours);
        player.Schedule(new ArenaAttacked(time.ToUnixTimeMilliseconds()), time);
    }

    /// <summary>
    /// Whether the player can earn a reward. Points from defences are enough, but not if the player hasn't been online since the season
    /// began.
    /// </summary>
    static bool IsParticipant(Player player, ArenaSeason season)
    {
        bool hasCome = player.Session != null || player.AllianceLife.LastSeen >= season.Start.ToUnixTimeMilliseconds();
        return player.Arena.HasFought || hasCome && player.Arena.Score > 0;
    }

    /// <summary>Sends the reward for the player's rank at the given time.</summary>
    void SendPrize<T>(Player player, IReadOnlyList<T> bands, DateTimeOffset time) where T : TBaseConfigEx, IPrizeBand
    {
        if (!IsParticipant(player, ranking.SeasonAt(time))) return;

        int score = player.Arena.Score;
        int place = ranking.RankOf(player.Id, score, time);
        var band = bands.First(row => row.Rank.IncludesRank(place));
        mail.Send(player, band.MailCfgId, [place, score], [.. tables.Get<CReward>(band.Reward).View]);
    }
}

/// <summary>A server day has ended. Days are numbered as in <see cref="Player.Day"/>.</summary>
sealed record ArenaDayOver(long Number) : PlayerEvent
{
    [JsonIgnore]
    public DateTimeOffset End => EndOf(Number);

    public static DateTimeOffset EndOf(long day) => DateTimeOffset.UnixEpoch.AddDays(day + 1);
}

/// <param name="Time">In milliseconds.</param>
sealed record ArenaSeasonOver(long Time) : PlayerEvent
{
    [JsonIgnore]
    public DateTimeOffset End => DateTimeOffset.FromUnixTimeMilliseconds(Time);
}

sealed record ArenaSeasonBegins : PlayerEvent;

/// <param name="Time">In milliseconds.</param>
sealed record ArenaAttacked(long Time) : PlayerEvent;
