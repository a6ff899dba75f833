namespace LocalServer;

/// <summary>Chooses opponents for a player, and says how strong they come.</summary>
sealed class ArenaOfferFeature(
    World world, TableSet tables, PeopleFeature people, ArenaRankingFeature ranking, ArenaArmyFeature armies)
{
    /// <summary>
    /// How strong the weaker and the stronger opponent are from some stages on, as shares of the player's own strength. Between the stages
    /// they change evenly. A few percent decide: after a change of armies or fights run the benchmark "arena", which says how many of each
    /// fall.
    /// </summary>
    static readonly (int Stage, double Weaker, double Stronger)[] strengths =
    [
        (21, .95, 1.045),
        (40, 1.04, 1.14),
        (60, .985, 1.1),
    ];

    const int Opponents = 3;

    /// <summary>Opponents are drawn from this many neighbours who are about as strong as the player.</summary>
    const int Near = 12;

    /// <summary>Other players come only if the fight isn't hopeless for either.</summary>
    const double MostTimesStronger = 3;

    /// <summary>A weaker one, a stronger one, and one whom nobody knows: he is between them.</summary>
    public List<ArenaChallenger> For(Player player)
    {
        var strength = armies.StrengthOf(player);
        long[] before = [.. player.Arena.Offer.Select(one => one.rid)];
        var near = NeighboursNear(player).Where(neighbour => !before.Contains(neighbour.Id)).ToArray();
        player.Random.Shuffle(near);

        // The opponents should look like three different players.
        var unlike = near.DistinctBy(neighbour => tables.Find<CR8Hero>(neighbour.Head.heroID)?.MutexId).Take(Opponents);
        var chosen = unlike.OrderBy(neighbour => neighbour.PowerAt(world.Now).Total).ToArray();

        // The one in the middle is the unknown one, who comes last.
        (chosen[1], chosen[2]) = (chosen[2], chosen[1]);

        List<ArenaChallenger> offer = [.. chosen.Zip(SharesAt(player.Progress.Stage), Opponent)];
        InvitePlayer(player, strength, before, offer);
        return offer;

        ArenaChallenger Opponent(Neighbour neighbour, double share) =>
            Challenger(people.FindPerson(neighbour.Id)!, ArmyFor(player, neighbour, strength * share));
    }

    /// <summary>
    /// How somebody defends himself. An opponent whom the player was offered stands as he was offered, and whoever has beaten him comes no
    /// stronger than the strongest of those: a revenge can be had.
    /// </summary>
    public ArenaArmy DefenceOf(Player viewer, Person person)
    {
        if (person.Player is { } other) return armies.DefenceOf(other);
        if (viewer.Arena.Offer.Find(one => one.rid == person.Id) is { } opponent)
            return new([.. opponent.pos], opponent.heros, opponent.cityLevel);

        var neighbour = person.Neighbour!;
        var power = neighbour.PowerAt(world.Now);
        var usual = new ArmyStrength(power.Soldiers, power.Heroes);
        bool haveMet = viewer.Arena.Records.Exists(record => record.Target == person.Id);
        if (!haveMet) return armies.Of(neighbour, usual, neighbour.StageAt(world.Now), neighbour.CastleAt(world.Now));

        var own = armies.StrengthOf(viewer);
        double usualShare = usual.Total / (double)Math.Max(1, own.Total);
        double[] offered = SharesAt(viewer.Progress.Stage);
        double share = Math.Clamp(usualShare, offered.Min(), offered.Max());
        return ArmyFor(viewer, neighbour, own * share);
    }

    /// <summary>
    /// How strong the three opponents are at a stage, as shares of the player's own strength, in the order of
    /// <see cref="ArenaChallengerTp"/>. The unknown one is nearer to the stronger, and brings the most keys.
    /// </summary>
    public static double[] SharesAt(int stage)
    {
        int next = Array.FindIndex(strengths, startIndex: 1, row => row.Stage >= stage);
        if (next < 0) next = strengths.Length - 1;

        var before = strengths[next - 1];
        var after = strengths[next];
        double way = Math.Clamp((stage - before.Stage) / (double)(after.Stage - before.Stage), 0, 1);
        double weaker = double.Lerp(before.Weaker, after.Weaker, way);
        double stronger = double.Lerp(before.Stronger, after.Stronger, way);
        return [weaker, stronger, double.Lerp(weaker, stronger, .8)];
    }

    /// <summary>The neighbours of this season whose power is nearest to the player's.</summary>
    public IEnumerable<Neighbour> NeighboursNear(Player player)
    {
        // One of them may have attacked while the server was down.
        var time = world.Time;
        double own = Math.Log(Math.Max(1, people.FindPerson(player.Id)!.Power));
        return ranking.NeighboursIn(ranking.SeasonAt(time))
            .OrderBy(neighbour => Math.Abs(Math.Log(neighbour.PowerAt(time).Total) - own))
            .Take(Near);
    }

    /// <summary>The neighbour's army for a fight with this player. It has only what somebody at the player's stage could have.</summary>
    public ArenaArmy ArmyFor(Player player, Neighbour neighbour, ArmyStrength strength) =>
        armies.Of(neighbour, strength, player.Progress.Stage, player.Techs.CastleLevel);

    /// <summary>
    /// Offers another player of this server, in the place that fits his strength. Nobody comes twice in a row, so a single one comes every
    /// other time.
    /// </summary>
    void InvitePlayer(Player player, ArmyStrength strength, long[] before, List<ArenaChallenger> offer)
    {
        List<(Player Player, ArenaArmy Army, double TimesStronger)> rivals = [];
        foreach (var other in world.Players)
        {
            if (other == player || !other.IsInArena || before.Contains(other.Id)) continue;

            var defence = armies.DefenceOf(other);
            double timesStronger = armies.StrengthOf(defence).Total / (double)Math.Max(1, strength.Total);
            if (timesStronger is > 1 / MostTimesStronger and < MostTimesStronger)
                rivals.Add((other, defence, timesStronger));
        }

        if (rivals is []) return;

        var rival = rivals[player.Random.Next(rivals.Count)];

        // He replaces the neighbour who is nearer to him in strength. At some stages even the weaker one is stronger than the player.
        double between = SharesAt(player.Progress.Stage)[..2].Average();
        var kind = rival.TimesStronger < between ? ArenaChallengerTp.ACT_WEAK : ArenaChallengerTp.ACT_STRONGER;
        offer[(int)kind] = Challenger(people.FindPerson(rival.Player.Id)!, rival.Army);
    }

    ArenaChallenger Challenger(Person person, ArenaArmy army) => new()
    {
        rid = person.Id,
        head = person.Info.head.Copy(),
        nationalFlag = person.Info.nationalFlag,
        uNickName = person.Info.unionNickName,
        score = (int)ranking.TableAt(world.Now).FirstOrDefault(entry => entry.Id == person.Id).Score,
        pos = [.. army.Cells],
        heros = army.Heroes,
        cityLevel = army.Castle,
    };
}
