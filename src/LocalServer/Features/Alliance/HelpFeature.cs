using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>
/// Members help each other. Whoever is helped gains energy, and a full one buys fights at double speed. What neighbours ask for follows
/// from the clock; what players ask for is kept.
/// </summary>
sealed class HelpFeature(World world, NeighbourFeature neighbours, PeopleFeature people, AllianceBookFeature book,
    AllianceFeature alliances, AssetFeature assets)
{
    public const int EnergyRow = 11171004, CoinRow = 11151003;

    const int FirstEnergy = 400, CoinsForHelp = 5, PaidHelps = 20;
    const int FewestHelpers = 6, MostHelpers = 10, ShortestWait = 20, LongestWait = 40;

    /// <summary>In milliseconds: a neighbour asks once in each span, and waits for three of them.</summary>
    const long Span = 600_000, Open = 3 * Span;

    public UnionHelpListAck List(Player player, UnionHelpListReq request) => book.FindOf(player.Id) is { } alliance
        ? new() { infos = [.. OpenAsks(player, alliance)] }
        : new();

    public UnionHelpCountAck Count(Player player, UnionHelpCountReq request) => new()
    {
        count = player.Helping.Asked,
        helping = OwnAsk(player) != null,
    };

    public UnionHelpApplyAck Ask(Player player, UnionHelpApplyReq request)
    {
        if (book.FindOf(player.Id) == null) return new() { errCode = ErrCodePlayerNotInUnion, count = player.Helping.Asked };
        if (OwnAsk(player) != null) return new() { errCode = ErrCodeUnionHelpRepeated, count = player.Helping.Asked };
        if (player.Helping.Asked >= MetaConfig.AllianceHelpApplyTimes)
            return new() { errCode = ErrCodeUnionHelpApplyLimit, count = player.Helping.Asked };

        var alliance = book.Open(book.IdOf(player.Id))!;
        player.Helping.Asked++;
        var ask = new Ask { Id = player.NowMilliseconds * 10, PlayerId = player.Id, Time = player.NowMilliseconds };
        alliance.Asks.Add(ask);
        SendHelpers(player, alliance, ask);
        player.Raise(new HelpAsked());
        foreach (var other in Others(alliance, player)) other.Send(new UnionHelpNtf { info = ToInfo(ask) });
        return new() { count = player.Helping.Asked };
    }

    /// <summary>Each ask that the player hasn't helped with yet. The first of the day are paid.</summary>
    public UnionHelpAck Help(Player player, UnionHelpReq request)
    {
        if (book.FindOf(player.Id) is not { } alliance) return new();

        long[] open = [.. OpenAsks(player, alliance).Where(ask => ask.playerID != player.Id).Select(ask => ask.ID)];
        var helped = request.IDs.Distinct().Where(id => open.Contains(id)).ToList();
        foreach (long id in helped)
        {
            player.Helping.Helped.Add(id);
            player.Raise(new MemberHelped());
            if (book.Open(alliance.Id)!.Asks.Find(ask => ask.Id == id) is { } ask && world.TryFindPlayer(ask.PlayerId) is { } asker)
                Arrive(asker, alliance.Id, ask.Id, player.Id);
        }

        int paid = Math.Min(helped.Count, PaidHelps - player.Helping.Paid);
        if (paid > 0)
        {
            player.Helping.Paid += paid;
            assets.Grant(player, new Amount(AssetType.Vm, CoinRow, paid * CoinsForHelp));
        }

        // What ran out while it was on the player's list would stay there, with a button that does nothing.
        List<long> over = [.. request.IDs.Except(player.Helping.Helped)];
        if (over.Count > 0) player.Send(new UnionHelpDelNtf { ids = over });
        return new() { IDs = helped };
    }

    /// <summary>The energy grows again when the time at double speed is over.</summary>
    public CostSpeedUpPointAck SpeedUp(Player player, CostSpeedUpPointReq request)
    {
        if (book.IdOf(player.Id) == 0) return new() { errCode = ErrCodePlayerNotInUnion };

        long full = FullEnergy;
        var time = TimeSpan.FromSeconds(full / MetaConfig.AllianceHelpPointsPerSecond);
        return new() { errCode = assets.TryPayThenRest(player, new Amount(AssetType.Recover, EnergyRow, full), time) };
    }

    public void OnNeighbourHelps(Player player, NeighbourHelps help) => Arrive(player, help.AllianceId, help.AskId, help.NeighbourId);

    public void OnJoined(Player player, JoinedAlliance joining)
    {
        if (joining.IsFirst) assets.Set(player, new Amount(AssetType.Recover, EnergyRow, FirstEnergy));
        AwaitNeighbours(player);
    }

    public void OnLoggedIn(Player player, LoggedIn _) => AwaitNeighbours(player);

    /// <summary>The list empties, and time at double speed that was still left is over.</summary>
    public void OnLeft(Player player, LeftAlliance leaving)
    {
        if (book.Find(leaving.AllianceId) is { } alliance)
        {
            player.Send(new UnionHelpDelNtf { ids = [.. OpenAsks(player, alliance).Select(ask => ask.ID)] });
            foreach (var own in alliance.Asks.Where(ask => ask.PlayerId == player.Id).ToArray()) End(book.Open(alliance.Id)!, own);
        }
        assets.WakeUp(player, EnergyRow);
    }

    public void OnHelpWanted(Player player, HelpWanted _)
    {
        if (player.Session == null || book.FindOf(player.Id) is not { } alliance) return;

        long now = player.NowMilliseconds;
        long span = now / Span;

        // All of them, since the machine may have slept for hours.
        player.Send(List(player, new()));

        // The one of the span before may have run out only after the last time that somebody asked.
        long[] over = [.. new[] { span - Open / Span, span - Open / Span - 1 }.Select(past => NeighbourAsk(alliance, past))
            .OfType<UnionHelpInfo>().Where(old => old.timestamp + Open <= now).Select(old => old.ID)];
        if (over.Length > 0) player.Send(new UnionHelpDelNtf { ids = [.. over] });
        AwaitNeighbours(player);
    }

    long FullEnergy => world.Tables.Get<CRecover>(EnergyRow).MaxNaturalRecover;

    void AwaitNeighbours(Player player)
    {
        if (book.FindOf(player.Id) is not { } alliance) return;

        long now = player.NowMilliseconds;
        long[] changes =
        [
            .. Enumerable.Range(-1 - (int)(Open / Span), (int)(Open / Span) + 3).Select(span => NeighbourAsk(alliance, now / Span + span))
                .OfType<UnionHelpInfo>().SelectMany(ask => new[] { ask.timestamp, ask.timestamp + Open }).Where(time => time > now),
        ];

        // An alliance without neighbours, as each is at first, may have some by then.
        player.Schedule(new HelpWanted(), DateTimeOffset.FromUnixTimeMilliseconds(changes.DefaultIfEmpty(now + Span).Min()));
    }

    void SendHelpers(Player player, Alliance alliance, Ask ask)
    {
        long[] helpers = [.. alliance.Members.Select(member => member.Id).Where(id => neighbours.Find(id) != null)];
        player.Random.Shuffle(helpers);
        ask.Expected = Math.Min(helpers.Length, player.Random.Next(FewestHelpers, MostHelpers + 1));

        var time = player.Now;
        foreach (long helper in helpers.Take(ask.Expected))
        {
            time = time.AddSeconds(player.Random.Next(ShortestWait, LongestWait + 1));
            player.Schedule(new NeighbourHelps(alliance.Id, ask.Id, helper), time);
        }
        player.Schedule(new HelpEnds(alliance.Id, ask.Id), player.Now.AddMilliseconds(Open));
    }

    public void OnHelpEnds(Player player, HelpEnds ending)
    {
        if (book.Find(ending.AllianceId)?.Asks.Exists(ask => ask.Id == ending.AskId) != true) return;

        var alliance = book.Open(ending.AllianceId)!;
        End(alliance, alliance.Asks.Find(ask => ask.Id == ending.AskId)!);
    }

    /// <summary>Somebody's help reaches who has asked. The last neighbour ends it.</summary>
    void Arrive(Player asker, long allianceId, long askId, long helperId)
    {
        if (book.IdOf(asker.Id) != allianceId || book.Open(allianceId)!.Asks.Find(ask => ask.Id == askId) is not { } ask
            || ask.Helpers.Contains(helperId)) return;

        ask.Helpers.Add(helperId);
        long room = FullEnergy - asker.Assets[AssetType.Recover, EnergyRow];
        if (room > 0)
            assets.Grant(asker, new Amount(AssetType.Recover, EnergyRow, Math.Min(room, (long)MetaConfig.AllianceHelpAllyPoints)));
        asker.Send(new UnionHelpNoticeNtf { name = people.FindPerson(helperId)?.Name ?? "" });
        if (ask.Helpers.Count(id => neighbours.Find(id) != null) >= ask.Expected && ask.Expected > 0) End(book.Open(allianceId)!, ask);
    }

    void End(Alliance alliance, Ask ask)
    {
        alliance.Asks.Remove(ask);
        var asker = world.TryFindPlayer(ask.PlayerId);
        asker?.Send(new UnionHelpStatusNtf());
        foreach (var other in Others(alliance, asker)) other.Send(new UnionHelpDelNtf { ids = [ask.Id] });
    }

    IEnumerable<Player> Others(Alliance alliance, Player? player) => alliances.PresentIn(alliance).Where(other => other != player);

    Ask? OwnAsk(Player player) => book.FindOf(player.Id)?.Asks.Find(ask => ask.PlayerId == player.Id);

    IEnumerable<UnionHelpInfo> OpenAsks(Player player, Alliance alliance)
    {
        long now = player.NowMilliseconds;
        var asked =
            Enumerable.Range(0, (int)(Open / Span) + 1).Select(back => NeighbourAsk(alliance, now / Span - back)).OfType<UnionHelpInfo>()
            .Where(ask => ask.timestamp <= now && now < ask.timestamp + Open);
        var helped = player.Sections.Peek<Helping>().Helped;
        return asked.Concat(alliance.Asks.Select(ToInfo)).Where(ask => !helped.Contains(ask.ID));
    }

    /// <summary>Null when there is nobody to ask.</summary>
    UnionHelpInfo? NeighbourAsk(Alliance alliance, long span)
    {
        Neighbour[] members =
        [
            .. alliance.Members.Select(member => neighbours.Find(member.Id)).OfType<Neighbour>().OrderBy(member => member.Id),
        ];
        if (members is []) return null;

        var asker = members[(int)(members.Length * FixedDice.Roll("asks for help", alliance.Id, span))];
        long time = span * Span + (long)(Span * FixedDice.Roll("time of help", alliance.Id, span));
        return new() { ID = time * 10 + 1, playerID = asker.Id, head = asker.Head, timestamp = time };
    }

    UnionHelpInfo ToInfo(Ask ask) =>
        new() { ID = ask.Id, playerID = ask.PlayerId, head = people.FindPerson(ask.PlayerId)?.Info.head, timestamp = ask.Time };
}

/// <summary>A player's open ask for help.</summary>
sealed class Ask
{
    public long Id { get; set; }
    public long PlayerId { get; set; }
    public long Time { get; set; }

    /// <summary>So many neighbours will help.</summary>
    public int Expected { get; set; }

    public List<long> Helpers { get; set; } = [];
}

/// <summary>What the player has asked for today, and whom he has helped.</summary>
sealed class Helping
{
    const int LongestMemory = 60;

    long day;

    public int Asked { get; set; }

    /// <summary>Helps of today that brought coins.</summary>
    public int Paid { get; set; }

    public List<long> Helped { get; set; } = [];

    public Helping At(Player player)
    {
        if (day != player.Day) (day, Asked, Paid) = (player.Day, 0, 0);
        if (Helped.Count > LongestMemory) Helped.RemoveRange(0, Helped.Count - LongestMemory);
        return this;
    }
}

static class HelpingSection
{
    extension(Player player)
    {
        public Helping Helping => player.Section<Helping>().At(player);
    }
}

/// <summary>The player has asked the alliance for help.</summary>
sealed record HelpAsked : PlayerEvent;

/// <summary>A neighbour answers the player's ask.</summary>
sealed record NeighbourHelps(long AllianceId, long AskId, long NeighbourId) : PlayerEvent;

/// <summary>Nobody has answered the player's ask for a long time.</summary>
sealed record HelpEnds(long AllianceId, long AskId) : PlayerEvent;

/// <summary>A neighbour of the player's alliance asks for help about now, or has waited long enough.</summary>
sealed record HelpWanted : PlayerEvent;

/// <summary>The player has helped another member.</summary>
sealed record MemberHelped : PlayerEvent;
