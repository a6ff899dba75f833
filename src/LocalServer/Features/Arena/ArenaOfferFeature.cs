namespace LocalServer;

/// <summary>Chooses opponents for a player, and determines their strength.</summary>
sealed class ArenaOfferFeature(
    World world, TableSet tables, PeopleFeature people, ArenaRankingFeature ranking, ArenaArmyFeature armies)
{
    /// <summary>
    /// The strength of the weaker and the stronger opponent at certain stages, as shares of the player's own strength, interpolated in
    /// between. A few per cent make all the difference: after changing armies or fights, run the "arena" benchmark, which shows how many of
    /// each are beaten.
    /// </summary>
    static readonly (int Stage, double Weaker, double Stronger)[] strengths =
    [
        (21, .95, 1.045),
        (40, 1.04, 1.14),
        (60, .985, 1.1),
    ];

    const int OpponentCount = 3;

    /// <summary>Opponents are drawn from this many neighbours whose power is closest to the player's.</summary>
    const int CandidateCount = 12;

    /// <summary>Other players are offered as opponents only if neither side is stronger by more than this factor.</summary>
    const double MaxStrengthRatio = 3;

    /// <summary>
    /// Returns a weaker neighbour, a stronger one, and an unknown one whose strength is between the two. Another player may take the place
    /// of one of the first two.
    /// </summary>
    public List<ArenaChallenger> For(Player player)
    {
        var strength = armies.StrengthOf(player);
        long[] before = [.. player.Arena.Offer.Select(one => one.rid)];
        var near = NeighboursNear(player).Where(neighbour => !before.Contains(neighbour.Id)).ToArray();
        player.Random.Shuffle(near);

        // The opponents should look like three different players, as far as the neighbours' heroes allow.
        var unlike = near.DistinctBy(neighbour => tables.Find<CR8Hero>(neighbour.Head.heroID)?.MutexId);
        var chosen = unlike.Union(near).Take(OpponentCount).OrderBy(neighbour => neighbour.PowerAt(world.Now).Total).ToArray();

        // The one in the middle is the unknown opponent, who comes last in the list.
        (chosen[1], chosen[2]) = (chosen[2], chosen[1]);

        List<ArenaChallenger> offer = [.. chosen.Zip(StrengthRatiosAt(player.Progress.Stage), Opponent)];
        OfferPlayer(player, strength, before, offer);
        return offer;

        ArenaChallenger Opponent(Neighbour neighbour, double share) =>
            CreateChallenger(people.FindPerson(neighbour.Id)!, ArmyFor(player, neighbour, strength * share));
    }

    /// <summary>
    /// Returns the army with which a person defends themselves. A neighbour who is on offer to the player keeps the army from the offer.
    /// One who has fought the player before is about as strong as the opponents on offer, so that the player can win a revenge.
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
        double[] offered = StrengthRatiosAt(viewer.Progress.Stage);
        double share = Math.Clamp(usualShare, offered.Min(), offered.Max());
        return ArmyFor(viewer, neighbour, own * share);
    }

    /// <summary>
    /// Returns the strength of the three opponents at a stage in the order of <see cref="ArenaChallengerTp"/>, as shares of the player's
    /// own. The unknown one is closer to the stronger one, and worth the most keys.
    /// </summary>
    public static double[] StrengthRatiosAt(int stage)
    {
        int next = Array.FindIndex(strengths, startIndex: 1, row => row.Stage >= stage);
        if (next < 0) next = strengths.Length - 1;

        var before = strengths[next - 1];
        var after = strengths[next];
        double progress = Math.Clamp((stage - before.Stage) / (double)(after.Stage - before.Stage), 0, 1);
        double weaker = double.Lerp(before.Weaker, after.Weaker, progress);
        double stronger = double.Lerp(before.Stronger, after.Stronger, progress);
        return [weaker, stronger, double.Lerp(weaker, stronger, .8)];
    }

    /// <summary>Returns the neighbours in this season whose power is closest to the player's.</summary>
    public IEnumerable<Neighbour> NeighboursNear(Player player)
    {
        // Use the time of the event, because a neighbour may have attacked while the server was down.
        var time = world.Time;
        double own = Math.Log(Math.Max(1, people.FindPerson(player.Id)!.Power));
        return ranking.NeighboursIn(ranking.SeasonAt(time))
            .OrderBy(neighbour => Math.Abs(Math.Log(neighbour.PowerAt(time).Total) - own))
            .Take(CandidateCount);
    }

    /// <summary>
    /// Returns the neighbour's army for a fight with this player. Cells, kinds of soldiers and number of heroes depend on the player's
    /// stage.
    /// </summary>
    public ArenaArmy ArmyFor(Player player, Neighbour neighbour, ArmyStrength strength) =>
        armies.Of(neighbour, strength, player.Progress.Stage, player.Techs.CastleLevel);

    /// <summary>
    /// Offers another player of this server in the slot that fits their strength. No player is offered twice in a row, so if there is only
    /// one such player, they appear every other time.
    /// </summary>
    void OfferPlayer(Player player, ArmyStrength strength, long[] before, List<ArenaChallenger> offer)
    {
        List<(Player Player, ArenaArmy Army, double StrengthRatio)> rivals = [];
        foreach (var other in world.Players)
        {
            if (other == player || !other.IsInArena || before.Contains(other.Id)) continue;

            var defence = armies.DefenceOf(other);
            double timesStronger = armies.StrengthOf(defence).Total / (double)Math.Max(1, strength.Total);
            if (timesStronger is > 1 / MaxStrengthRatio and < MaxStrengthRatio)
                rivals.Add((other, defence, timesStronger));
        }

        if (rivals is []) return;

        var rival = rivals[player.Random.Next(rivals.Count)];

        // The rival replaces the weaker or the stronger neighbour, whichever is closer to them in strength. At some stages, even the weaker
        // one is stronger than the player.
        double between = StrengthRatiosAt(player.Progress.Stage)[..2].Average();
        var kind = rival.StrengthRatio < between ? ArenaChallengerTp.ACT_WEAK : ArenaChallengerTp.ACT_STRONGER;
        offer[(int)kind] = CreateChallenger(people.FindPerson(rival.Player.Id)!, rival.Army);
    }

    ArenaChallenger CreateChallenger(Person person, ArenaArmy army) => new()
    {
        rid = person.Id,
        head = person.Info.head.Copy(),
        nationalFlag = person.Info.nationalFlag,
        uNickName = person.Info.unionNickName,
        score = (int)ranking.StandingsAt(world.Now).FirstOrDefault(entry => entry.Id == person.Id).Score,
        pos = [.. army.Cells],
        heros = army.Heroes,
        cityLevel = army.Castle,
    };
}
