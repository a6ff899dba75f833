namespace LocalServer;

/// <summary>
/// The neighbours: 300 lords, most of them in ten alliances. Their progress follows that of the players, up to three days behind.
/// </summary>
sealed class NeighbourFeature
{
    public const long FirstId = 1_000_001, FirstAllianceId = 1_001;

    const int FreeLordEvery = 5;

    /// <summary>The alliances, on average from weak to strong. See <see cref="AllianceCard"/> for the numbers of languages.</summary>
    static readonly (string Tag, string Name, int Members, int Language, string Manifesto)[] alliances =
    [
        ("LMP", "Lamplighters", 24, 1, "New here? So were we. Ask anything, somebody is always up."),
        ("KITE", "Kite Flyers", 26, 1, "No stress, no shouting. Help when you're on, have fun when you're not."),
        ("OAK", "Old Oaks", 22, 3, "Gemütlich, aber jeden Tag da. Wer hilft, dem wird geholfen."),
        ("FOX", "Paper Foxes", 28, 1, "Small feet, big plans. Rallies in the evening."),
        ("SUN", "Sunday Market", 20, 4, "On partage, on rit, on avance. Bienvenue !"),
        ("TEA", "月下茶馆", 25, 2, "喝茶聊天，顺便打仗。每天帮一帮就好。"),
        ("SALT", "Salt and Stone", 23, 1, "We write back to everyone who asks to join. Give us a minute."),
        ("BELL", "Bell and Anchor", 27, 7, "Donate daily, research never sleeps."),
        ("TID", "Tidewatch", 21, 1, "Our leader went to sea. We keep the lights on."),
        ("RVN", "Raven Hill", 24, 3, "Stark, ruhig, pünktlich. Burg 10 und ein freundliches Wort genügen."),
    ];

    readonly World world;
    readonly ILookup<long, Neighbour> byAlliance;

    public NeighbourFeature(World world, TableSet tables)
    {
        this.world = world;
        Alliances = [.. alliances.Select((row, index) =>
            new AllianceCard(FirstAllianceId + index, row.Tag, row.Name, FlagOf(index), row.Language) { Manifesto = row.Manifesto })];
        All = CreateNeighbours(tables);
        byAlliance = All.Where(neighbour => neighbour.Alliance != null).ToLookup(neighbour => neighbour.Alliance!.Id);
    }

    /// <summary>All neighbours in the order of their ids, starting with the weak ones.</summary>
    public IReadOnlyList<Neighbour> All { get; }

    public IReadOnlyList<AllianceCard> Alliances { get; }

    /// <summary>Returns a neighbour; null if the id belongs to a player or to nobody.</summary>
    public Neighbour? Find(long id) => id >= FirstId && id < FirstId + All.Count ? All[(int)(id - FirstId)] : null;

    public bool Has(long id) => Find(id) != null;

    public IEnumerable<Neighbour> Of(long allianceId) => byAlliance[allianceId];

    /// <summary>Returns the alliance whose original neighbours are closest to this stage, on average.</summary>
    public AllianceCard AllianceFor(int stage) => Alliances.MinBy(alliance => DistanceTo(alliance.Id, stage))!;

    /// <summary>
    /// Returns how many stages an alliance's original neighbours are ahead of a player or behind them, on average. An alliance without any
    /// counts as far away.
    /// </summary>
    public double DistanceTo(long allianceId, int stage)
    {
        var stages = Of(allianceId).Select(member => (double)member.StageAt(world.Now));
        return Math.Abs(stages.DefaultIfEmpty(double.MaxValue).Average() - stage);
    }

    public void OnStageWon(Player player, StageWon _) => RecordProgress(player);

    /// <summary>
    /// An older character, or one that started at a later stage, may already have won more stages than any player before.
    /// </summary>
    public void OnLoggedIn(Player player, LoggedIn _) => RecordProgress(player);

    /// <summary>Records these stages as won so long ago that all neighbours have followed.</summary>
    public void CatchUpNeighbours(int stagesWon) =>
        world.Shared.Get<PlayersRoad>().Reach(stagesWon, world.Now.AddDays(-Neighbour.MaxDaysBehind));

    /// <summary>For reading only: changes aren't saved.</summary>
    PlayersRoad Road => world.Shared.Peek<PlayersRoad>();

    void RecordProgress(Player player) => world.Shared.Get<PlayersRoad>().Reach(player.Progress.Stage - 1, player.Now);

    List<Neighbour> CreateNeighbours(TableSet tables)
    {
        var names = NeighbourNames.All;
        var looks = new NeighbourLooks(tables);

        // Mix neighbours of different strengths, but keep the alliances roughly in order from weak to strong.
        var joining = Enumerable.Range(0, names.Count)
            .Where(number => number % FreeLordEvery != 0)
            .OrderBy(number => number + 100 * FixedDice.Roll("alliance", number));
        var seats = alliances.SelectMany((row, district) => Enumerable.Range(0, row.Members).Select(member => (district, member)));
        var seatOf = joining.Zip(seats).ToDictionary();

        return [.. names.Select((name, number) =>
        {
            bool isMember = seatOf.TryGetValue(number, out var seat);
            double place = (number + .5) / names.Count;
            return new Neighbour(number, place, () => Road)
            {
                Head = looks.Of(name, number, place),
                Alliance = isMember ? Alliances[seat.district] : null,
                Home = isMember
                    ? NeighbourLand.PositionInVillage(seat.district, seat.member)
                    : NeighbourLand.Between(number / FreeLordEvery),
            };
        })];
    }

    static uint FlagOf(int alliance)
    {
        const int cloths = 8, signs = 13, colours = 8;
        return (uint)(alliance % cloths << 24 | alliance * 5 % signs << 8 | alliance * 3 % colours);
    }
}
