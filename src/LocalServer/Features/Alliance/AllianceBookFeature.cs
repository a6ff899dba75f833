namespace LocalServer;

/// <summary>
/// Finds alliances and their members. The neighbours' alliances are generated on each call until they are first opened for changes; from
/// then on, they are saved.
/// </summary>
sealed class AllianceBookFeature(World world, NeighbourFeature neighbours)
{
    /// <summary>Indexes of the neighbours' alliances that differ from the others.</summary>
    const int RequestOnly = 6, LeaderGone = 8, Strongest = 9;

    /// <summary>Maximum number of neighbours in each rank below the leader, from rank 4 down.</summary>
    static readonly int[] membersPerRank = [5, 6, 8, 10];

    /// <summary>Initial technology levels of the neighbours' alliances, by technology group.</summary>
    static readonly (int Group, int Level)[] initialTechs = [(1, 3), (2, 2), (3, 1)];

    /// <summary>For reading only.</summary>
    AllianceBook Book => world.Alliances.Peek<AllianceBook>();

    /// <summary>The neighbours' alliances that still exist.</summary>
    IEnumerable<AllianceCard> NeighbourAlliances => neighbours.Alliances.Where(card => !Book.Closed.Contains(card.Id));

    /// <summary>The neighbours' own alliances that have members, but no players among them.</summary>
    public IEnumerable<AllianceCard> AlliancesWithoutPlayers =>
        NeighbourAlliances.Where(card => NeighboursIn(Find(card.Id)).Any() && !HasPlayers(card.Id));

    public IEnumerable<long> Ids => NeighbourAlliances.Select(card => card.Id).Union(Book.Alliances.Keys);

    /// <summary>All alliances, for reading only.</summary>
    public IEnumerable<Alliance> All => Ids.Select(Find).OfType<Alliance>();

    /// <summary>Returns the id of the alliance that a player or neighbour belongs to; 0 if there is none.</summary>
    public long AllianceIdOf(long personId) =>
        Book.Seats.TryGetValue(personId, out long id) ? id : neighbours.Find(personId)?.Alliance?.Id ?? 0;

    public AllianceCard? CardOf(long id) =>
        Book.Alliances.TryGetValue(id, out var alliance) ? alliance.ToCard() : NeighbourAlliances.FirstOrDefault(card => card.Id == id);

    /// <summary>Returns an alliance for reading only; null if the id is unknown.</summary>
    public Alliance? Find(long id)
    {
        if (Book.Alliances.TryGetValue(id, out var alliance)) return alliance;

        return NeighbourAlliances.FirstOrDefault(card => card.Id == id) is { } card ? GenerateAlliance(card) : null;
    }

    public Alliance? AllianceOf(long personId) => Find(AllianceIdOf(personId));

    /// <summary>Returns an alliance for changing it. From then on it is saved. Null if the id is unknown.</summary>
    public Alliance? Open(long id)
    {
        var book = world.Alliances.Get<AllianceBook>();
        if (!book.Alliances.ContainsKey(id) && Find(id) is { } found) book.Alliances[id] = found;
        return book.Alliances.GetValueOrDefault(id);
    }

    /// <summary>Returns a person's alliance for changing it; null if they have none.</summary>
    public Alliance? OpenAllianceOf(long personId) => Open(AllianceIdOf(personId));

    public Alliance Found(string tag, string name)
    {
        var book = world.Alliances.Get<AllianceBook>();
        var alliance = new Alliance { Id = ++book.LastFounded, Tag = tag, Name = name, LivedUntil = Now };
        book.Alliances[alliance.Id] = alliance;
        return alliance;
    }

    /// <summary>Makes a person a member, and withdraws all their invitations and requests to join.</summary>
    /// <returns>The other alliances that they had asked to join.</returns>
    public IReadOnlyList<Alliance> Seat(Alliance alliance, long personId, int rank = 1)
    {
        alliance.Members.Add(new Member { Id = personId, Rank = rank, Since = world.Moment });
        var book = world.Alliances.Get<AllianceBook>();
        book.Seats[personId] = alliance.Id;

        foreach (var other in book.Alliances.Values) other.Invited.Remove(personId);
        return [.. book.Alliances.Values.Where(other => other.Requests.Remove(personId) && other != alliance)];
    }

    public void RemoveMember(Alliance alliance, long personId)
    {
        if (alliance.Find(personId) is { } member)
        {
            alliance.Members.Remove(member);
            alliance.Former.RemoveAll(former => former.Until < world.Moment - BoardFeature.HistoryDuration);
            alliance.Former.Add(new(personId, member.Since, world.Moment));
        }

        alliance.RemoveFromOffice(personId);
        world.Alliances.Get<AllianceBook>().Seats[personId] = 0;
    }

    public void Close(Alliance alliance)
    {
        foreach (var member in alliance.Members.ToArray()) RemoveMember(alliance, member.Id);
        var book = world.Alliances.Get<AllianceBook>();
        book.Alliances.Remove(alliance.Id);
        book.Closed.Add(alliance.Id);
    }

    /// <summary>Returns the players among the members, online or not.</summary>
    public IEnumerable<Player> PlayersIn(Alliance alliance) => alliance.Members
        .Where(member => !neighbours.Has(member.Id))
        .Select(member => world.TryFindPlayer(member.Id))
        .OfType<Player>();

    /// <summary>Whether there are players among the members. An alliance that isn't saved has none.</summary>
    public bool HasPlayers(long id) => Book.Alliances.TryGetValue(id, out var alliance) && PlayersIn(alliance).Any();

    /// <summary>Returns the neighbours among the members; none if the alliance no longer exists.</summary>
    public IEnumerable<Neighbour> NeighboursIn(Alliance? alliance) =>
        (alliance?.Members ?? []).Select(member => neighbours.Find(member.Id)).OfType<Neighbour>();

    /// <summary>
    /// Returns the neighbours who were members at the given time, in the order of their ids. Those who have left since are included,
    /// because what they wrote remains. Members with an <see cref="Member.AwaySince"/> aren't.
    /// </summary>
    public IReadOnlyList<Neighbour> NeighboursAt(Alliance alliance, long time)
    {
        var present = alliance.Members.Where(member => member.AwaySince == 0 && member.Since <= time).Select(member => member.Id);
        var former = alliance.Former.Where(member => member.Since <= time && member.Until > time).Select(member => member.Id);
        return [.. present.Union(former).Select(neighbours.Find).OfType<Neighbour>().OrderBy(neighbour => neighbour.Id)];
    }

    /// <summary>
    /// Players among the members whose characters no longer exist. One that can't be read but is listed in an account isn't included.
    /// </summary>
    public IEnumerable<long> LostMembers => Book.Alliances.Values
        .SelectMany(alliance => alliance.Members)
        .Select(member => member.Id)
        .Where(id => !neighbours.Has(id) && world.TryFindPlayer(id) == null && world.Accounts.OwnerOf(id) == null);

    long Now => world.NowMilliseconds;

    /// <summary>Generates an alliance from its original neighbours. Those with higher numbers get higher ranks.</summary>
    Alliance GenerateAlliance(AllianceCard card)
    {
        int place = (int)(card.Id - NeighbourFeature.FirstAllianceId);
        var alliance = new Alliance
        {
            Id = card.Id,
            Tag = card.Tag,
            Name = card.Name,
            Flag = card.Flag,
            Language = card.Language,
            Manifesto = card.Manifesto,
            IsOnRequest = place is RequestOnly or Strongest,
            CastleNeeded = place == Strongest ? 10 : 1,
            Techs = initialTechs.ToDictionary(tech => tech.Group, tech => new AllianceTech { Level = tech.Level }),

            // Start the simulation a day ago, so that the first player to join finds gifts.
            LivedUntil = Now - TimeSpan.MillisecondsPerDay,
        };

        var byStrength = neighbours.Of(card.Id).OrderByDescending(member => member.Number).ToArray();
        var below = membersPerRank.SelectMany((count, step) => Enumerable.Repeat(Member.LeaderRank - 1 - step, count));
        int[] ranks = [Member.LeaderRank, .. below];
        alliance.Members.AddRange(byStrength.Select((neighbour, index) => new Member { Id = neighbour.Id, Rank = ranks[index] }));
        if (place == LeaderGone) alliance.Members[0].AwaySince = NineOClock(world.Now.AddDays(-1));
        return alliance;
    }

    /// <summary>Returns 9:00 UTC on the given day, in milliseconds.</summary>
    static long NineOClock(DateTimeOffset day) =>
        new DateTimeOffset(day.UtcDateTime.Date.AddHours(9), TimeSpan.Zero).ToUnixTimeMilliseconds();
}
