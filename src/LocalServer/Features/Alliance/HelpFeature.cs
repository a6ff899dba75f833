using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>
/// Lets members help each other. Being helped gives a player energy, and full energy buys a period of fights at double speed. Neighbours'
/// requests for help are derived from the time; those of players are saved.
/// </summary>
sealed class HelpFeature(
    World world, NeighbourFeature neighbours, PeopleFeature people, AllianceBookFeature book, AllianceFeature alliances,
    AssetFeature assets)
{
    public const int EnergyRow = 11171004;

    /// <summary>The energy that players start with when they join an alliance for the first time.</summary>
    const int StartingEnergy = 400;

    /// <summary>How many times per day a player is paid for helping.</summary>
    const int MaxPaidHelps = 20;

    const int CoinsForHelp = 5;

    /// <summary>How many neighbours help a player, or fewer if the alliance doesn't have enough.</summary>
    const int MinHelpers = 6, MaxHelpers = 10;

    /// <summary>In seconds: how long it takes until the next neighbour helps.</summary>
    const int MinDelay = 20, MaxDelay = 40;

    /// <summary>In milliseconds: one neighbour asks for help in each span.</summary>
    const long RequestInterval = 10 * TimeSpan.MillisecondsPerMinute;

    /// <summary>For how many spans a request for help stays open at most.</summary>
    const int OpenIntervals = 3;

    /// <summary>In milliseconds: how long a request for help stays open at most.</summary>
    const long Open = OpenIntervals * RequestInterval;

    /// <summary>The current span, plus the earlier ones whose requests may still be open.</summary>
    const int VisibleIntervals = OpenIntervals + 1;

    public UnionHelpListAck List(Player player, UnionHelpListReq request) => book.AllianceOf(player.Id) is { } alliance
        ? new() { infos = [.. OpenHelpRequests(player, alliance)] }
        : new();

    public UnionHelpCountAck Count(Player player, UnionHelpCountReq request) => new()
    {
        count = player.Helping.Asked,
        helping = OwnHelpRequest(player) != null,
    };

    public UnionHelpApplyAck Ask(Player player, UnionHelpApplyReq request)
    {
        var err = CheckHelpRequest(player);
        if (err == ErrCodeSuccess) AddHelpRequest(player);
        return new() { errCode = err, count = player.Helping.Asked };
    }

    ErrCode CheckHelpRequest(Player player)
    {
        if (book.AllianceOf(player.Id) == null) return ErrCodePlayerNotInUnion;
        if (OwnHelpRequest(player) != null) return ErrCodeUnionHelpRepeated;
        if (player.Helping.Asked >= MetaConfig.AllianceHelpApplyTimes) return ErrCodeUnionHelpApplyLimit;
        return ErrCodeSuccess;
    }

    void AddHelpRequest(Player player)
    {
        var alliance = book.OpenAllianceOf(player.Id)!;
        var ask = new Ask { Id = player.NowMilliseconds * 10, PlayerId = player.Id, Time = player.NowMilliseconds };
        player.Helping.Asked++;
        alliance.Asks.Add(ask);
        SendHelpers(player, alliance, ask);
        player.Raise(new HelpRequested());
        foreach (var other in Others(alliance, player)) other.Send(new UnionHelpNtf { info = ToInfo(ask) });
    }

    /// <summary>Helps once with each of these requests. The player is paid for the first ones of the day.</summary>
    public UnionHelpAck Help(Player player, UnionHelpReq request)
    {
        if (book.AllianceOf(player.Id) is not { } alliance) return new();

        var ofOthers = OpenHelpRequests(player, alliance).Where(ask => ask.playerID != player.Id);
        List<long> helped = [.. request.IDs.Intersect(ofOthers.Select(ask => ask.ID))];
        foreach (long id in helped) HelpWith(player, alliance.Id, id);
        RewardHelps(player, helped.Count);

        // Remove requests that are no longer open from the player's list.
        List<long> over = [.. request.IDs.Except(player.Helping.Helped)];
        if (over.Count > 0) player.Send(new UnionHelpDelNtf { ids = over });
        return new() { IDs = helped };
    }

    void HelpWith(Player player, long allianceId, long askId)
    {
        player.Helping.Helped.Add(askId);
        player.Raise(new MemberHelped());

        var ask = book.Open(allianceId)!.Asks.Find(open => open.Id == askId);
        if (ask != null && world.TryFindPlayer(ask.PlayerId) is { } asker)
            ReceiveHelp(asker, allianceId, askId, player.Id);
    }

    void RewardHelps(Player player, int helps)
    {
        int paid = Math.Min(helps, MaxPaidHelps - player.Helping.Paid);
        if (paid <= 0) return;

        player.Helping.Paid += paid;
        assets.Grant(player, new Amount(AssetType.Vm, CfgConst.AllianceCoinId, paid * CoinsForHelp));
    }

    /// <summary>Spends the full energy on a period of double speed. The energy regenerates after that.</summary>
    public CostSpeedUpPointAck SpeedUp(Player player, CostSpeedUpPointReq request)
    {
        if (book.AllianceIdOf(player.Id) == 0) return ErrCodePlayerNotInUnion;

        long full = FullEnergy;
        var time = TimeSpan.FromSeconds(full / MetaConfig.AllianceHelpPointsPerSecond);
        return new() { errCode = assets.TryPayAndPauseGrowth(player, Energy(full), time) };
    }

    public void OnNeighbourHelps(Player player, NeighbourHelps help) => ReceiveHelp(player, help.AllianceId, help.AskId, help.NeighbourId);

    public void OnHelpEnds(Player player, HelpEnds ending)
    {
        if (book.Find(ending.AllianceId)?.Asks.Exists(ask => ask.Id == ending.AskId) != true) return;

        var alliance = book.Open(ending.AllianceId)!;
        End(alliance, alliance.Asks.Find(ask => ask.Id == ending.AskId)!);
    }

    public void OnJoined(Player player, JoinedAlliance joining)
    {
        if (joining.IsFirst) assets.Set(player, Energy(StartingEnergy));
        ScheduleNextChange(player);
    }

    public void OnLoggedIn(Player player, LoggedIn _) => ScheduleNextChange(player);

    /// <summary>Empties the player's list, and ends their own request and any remaining time at double speed.</summary>
    public void OnLeft(Player player, LeftAlliance leaving)
    {
        if (book.Find(leaving.AllianceId) is { } alliance)
        {
            player.Send(new UnionHelpDelNtf { ids = [.. OpenHelpRequests(player, alliance).Select(ask => ask.ID)] });

            Ask[] own = [.. alliance.Asks.Where(ask => ask.PlayerId == player.Id)];
            foreach (var ask in own) End(book.Open(alliance.Id)!, ask);
        }

        assets.ResumeGrowth(player, EnergyRow);
    }

    public void OnHelpWanted(Player player, HelpWanted _)
    {
        if (player.Session == null || book.AllianceOf(player.Id) is not { } alliance) return;

        // Send the whole list, because the computer may have been asleep for hours.
        player.Send(List(player, new()));

        // A request expires in the third span after its own. Check one more span, since this event may come slightly late.
        long now = player.NowMilliseconds;
        var last = NeighbourHelpRequests(alliance, now / RequestInterval - OpenIntervals, count: 2);
        List<long> over = [.. last.Where(ask => EndOf(ask) <= now).Select(ask => ask.ID)];
        if (over.Count > 0) player.Send(new UnionHelpDelNtf { ids = over });
        ScheduleNextChange(player);
    }

    static Amount Energy(long value) => new(AssetType.Recover, EnergyRow, value);

    long FullEnergy => world.Tables.Get<CRecover>(EnergyRow).MaxNaturalRecover;

    void ScheduleNextChange(Player player)
    {
        if (book.AllianceOf(player.Id) is not { } alliance) return;

        long now = player.NowMilliseconds;
        long nextSpan = now / RequestInterval + 1;
        var changes = NeighbourHelpRequests(alliance, nextSpan, VisibleIntervals + 1)
            .SelectMany(ask => new[] { ask.timestamp, EndOf(ask) })
            .Where(time => time > now);

        // An alliance without neighbours may have some by then.
        player.Schedule(new HelpWanted(), changes.DefaultIfEmpty(now + RequestInterval).Min());
    }

    void SendHelpers(Player player, Alliance alliance, Ask ask)
    {
        long[] helpers = [.. book.NeighboursIn(alliance).Select(member => member.Id)];
        player.Random.Shuffle(helpers);
        ask.Expected = Math.Min(helpers.Length, player.Random.Next(MinHelpers, MaxHelpers + 1));

        var time = player.Now;
        foreach (long helper in helpers.Take(ask.Expected))
        {
            time = time.AddSeconds(player.Random.Next(MinDelay, MaxDelay + 1));
            player.Schedule(new NeighbourHelps(alliance.Id, ask.Id, helper), time);
        }

        player.Schedule(new HelpEnds(alliance.Id, ask.Id), player.Now.AddMilliseconds(Open));
    }

    /// <summary>Gives the asker the energy for one person's help. The help of the last neighbour closes the request.</summary>
    void ReceiveHelp(Player asker, long allianceId, long askId, long helperId)
    {
        if (book.AllianceIdOf(asker.Id) != allianceId) return;

        var alliance = book.Open(allianceId)!;
        var ask = alliance.Asks.Find(open => open.Id == askId);
        if (ask == null || ask.Helpers.Contains(helperId)) return;

        ask.Helpers.Add(helperId);
        long room = FullEnergy - asker.Assets[AssetType.Recover, EnergyRow];
        if (room > 0) assets.Grant(asker, Energy(Math.Min(room, (long)MetaConfig.AllianceHelpAllyPoints)));
        asker.Send(new UnionHelpNoticeNtf { name = people.FindPerson(helperId)?.Name ?? "" });

        if (ask.Expected > 0 && ask.Helpers.Count(neighbours.Has) >= ask.Expected) End(alliance, ask);
    }

    void End(Alliance alliance, Ask ask)
    {
        alliance.Asks.Remove(ask);
        var asker = world.TryFindPlayer(ask.PlayerId);
        asker?.Send(new UnionHelpStatusNtf());
        if (asker != null && ask.Helpers is []) UncountHelpRequest(asker);
        foreach (var other in Others(alliance, asker)) other.Send(new UnionHelpDelNtf { ids = [ask.Id] });
    }

    /// <summary>A request that nobody has answered, as in an alliance that is still empty, doesn't count towards the daily limit.</summary>
    void UncountHelpRequest(Player asker)
    {
        // The count may already have been reset at midnight.
        asker.Helping.Asked = Math.Max(0, asker.Helping.Asked - 1);
        asker.Send(Count(asker, new()));
    }

    IEnumerable<Player> Others(Alliance alliance, Player? player) => alliances.OnlinePlayersIn(alliance).Where(other => other != player);

    Ask? OwnHelpRequest(Player player) => book.AllianceOf(player.Id)?.Asks.Find(ask => ask.PlayerId == player.Id);

    IEnumerable<UnionHelpInfo> OpenHelpRequests(Player player, Alliance alliance)
    {
        long now = player.NowMilliseconds;
        var ofNeighbours = NeighbourHelpRequests(alliance, now / RequestInterval, VisibleIntervals)
            .Where(ask => ask.timestamp <= now && now < EndOf(ask));
        var ofPlayers = alliance.Asks.Select(ToInfo);
        var helped = player.Sections.Peek<Helping>().Helped;
        return ofNeighbours.Concat(ofPlayers).Where(ask => !helped.Contains(ask.ID));
    }

    static long EndOf(UnionHelpInfo ask) => ask.timestamp + Open;

    /// <summary>Returns the neighbours' requests of several spans, from the latest backwards.</summary>
    IEnumerable<UnionHelpInfo> NeighbourHelpRequests(Alliance alliance, long latest, int count) =>
        Enumerable.Range(0, count).Select(back => NeighbourHelpRequest(alliance, latest - back)).OfType<UnionHelpInfo>();

    /// <summary>Returns the request of a span; null if the alliance had no neighbours then.</summary>
    UnionHelpInfo? NeighbourHelpRequest(Alliance alliance, long span)
    {
        long time = span * RequestInterval + (long)(RequestInterval * FixedDice.Roll("time of help", alliance.Id, span));
        var members = book.NeighboursAt(alliance, time);
        if (members is []) return null;

        // Neighbours take turns.
        var asker = members[(int)(span % members.Count)];
        return new() { ID = time * 10 + 1, playerID = asker.Id, head = asker.Head, timestamp = time };
    }

    UnionHelpInfo ToInfo(Ask ask)
    {
        var head = people.FindPerson(ask.PlayerId)?.Info.head;
        return new() { ID = ask.Id, playerID = ask.PlayerId, head = head, timestamp = ask.Time };
    }
}

/// <summary>A player's open request for help.</summary>
sealed class Ask
{
    /// <summary>Ends in 0. The ids of neighbours' requests end in 1, so they can't collide with a player's.</summary>
    public long Id { get; set; }

    public long PlayerId { get; set; }
    public long Time { get; set; }

    /// <summary>How many neighbours help altogether.</summary>
    public int Expected { get; set; }

    public List<long> Helpers { get; set; } = [];
}

/// <summary>How often the player has asked for help today, and which requests they have helped with.</summary>
sealed class Helping
{
    const int MaxRemembered = 60;

    long day;

    public int Asked { get; set; }

    /// <summary>How often the player was paid for helping today.</summary>
    public int Paid { get; set; }

    public List<long> Helped { get; set; } = [];

    /// <summary>Returns this object after resetting the counts if a new day has begun.</summary>
    public Helping ForToday(Player player)
    {
        if (day != player.Day)
        {
            day = player.Day;
            Asked = 0;
            Paid = 0;
        }

        if (Helped.Count > MaxRemembered) Helped.RemoveRange(0, Helped.Count - MaxRemembered);
        return this;
    }
}

static class HelpingSection
{
    extension(Player player)
    {
        public Helping Helping => player.Section<Helping>().ForToday(player);
    }
}

/// <summary>The player has asked their alliance for help.</summary>
sealed record HelpRequested : PlayerEvent;

/// <summary>A neighbour answers the player's request for help.</summary>
sealed record NeighbourHelps(long AllianceId, long AskId, long NeighbourId) : PlayerEvent;

/// <summary>The player's request for help expires now if it is still open.</summary>
sealed record HelpEnds(long AllianceId, long AskId) : PlayerEvent;

/// <summary>A neighbour's request for help in the player's alliance may have opened or expired.</summary>
sealed record HelpWanted : PlayerEvent;

/// <summary>The player has helped another member.</summary>
sealed record MemberHelped : PlayerEvent;
