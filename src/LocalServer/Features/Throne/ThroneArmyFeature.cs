namespace LocalServer;

/// <summary>
/// The neighbours who come to the battle for the throne. Their armies belong to the three strongest alliances without players, and
/// sometimes to the players' own.
/// </summary>
sealed class ThroneArmyFeature(World world, ThroneClockFeature clock, NeighbourFeature neighbours, AllianceBookFeature book)
{
    /// <summary>Number of armies in a battle.</summary>
    const int ArmyCount = 14;

    /// <summary>Number of alliances that send them.</summary>
    const int RivalCount = 3;

    /// <summary>Maximum number of neighbours in an army.</summary>
    const int MaxLords = 3;

    /// <summary>Share of armies that come from the players' alliances.</summary>
    const double FriendlyShare = .12;

    /// <summary>In milliseconds: time from the beginning of the battle to the first army.</summary>
    const long FirstArmyDelay = 90_000;

    /// <summary>In milliseconds: time from one army to the next.</summary>
    const long ArmyInterval = 240_000;

    /// <summary>Average strength of a neighbour, as a share of the soldiers' usual power at the most advanced player's stage.</summary>
    const double Strength = .1, LateStrength = .14;

    /// <summary>Between these stages, <see cref="Strength"/> grows to <see cref="LateStrength"/>.</summary>
    const int EarlyStage = 40, LateStage = 50;

    /// <summary>Returns when an army comes to a battle, in milliseconds; null after the last one.</summary>
    public long? TimeOf(int round, int number) =>
        number < ArmyCount ? clock.BattleOf(round) + FirstArmyDelay + number * ArmyInterval : null;

    /// <summary>Returns the neighbours in an army, which may be empty.</summary>
    /// <param name="number">Index of the army in its battle.</param>
    public IReadOnlyList<GarrisonLord> Army(int round, int number)
    {
        var alliances = world.Players.Select(player => book.AllianceIdOf(player.Id)).Where(id => id != 0);
        long[] withPlayers = [.. alliances.Distinct().Order()];
        bool areFriends = withPlayers.Length > 0 && FixedDice.Roll("throne friends", round, number) < FriendlyShare;
        long[] sides = areFriends ? withPlayers : RivalsOf(withPlayers);
        if (sides.Length == 0) return [];

        long allianceId = sides[(int)(FixedDice.Roll("throne side", round, number) * sides.Length)];
        int count = 1 + (int)(MaxLords * FixedDice.Roll("throne army", round, number));
        return Gather(allianceId, count, round, number);
    }

    /// <summary>Returns the neighbours who defend the throne for its owners from the beginning of the battle.</summary>
    public IReadOnlyList<GarrisonLord> Garrison(long ownerId, int round) => Gather(ownerId, count: 2, round, number: ArmyCount);

    long[] RivalsOf(long[] withPlayers) =>
    [
        .. neighbours.Alliances.Select(card => card.Id)
            .Where(id => !withPlayers.Contains(id) && book.CardOf(id) != null)
            .OrderByDescending(id => neighbours.Of(id).Sum(lord => lord.PowerAt(world.Now).Total))
            .Take(RivalCount),
    ];

    IReadOnlyList<GarrisonLord> Gather(long allianceId, int count, int round, int number)
    {
        var lords = book.NeighboursIn(book.Find(allianceId));
        return [.. lords.OrderBy(lord => lord.Dice($"throne army {number}", round)).Take(count).Select(CreateLord)];

        GarrisonLord CreateLord(Neighbour lord)
        {
            // From 60 % to 140 % of the average.
            double share = .6 + .8 * lord.Dice($"throne strength {number}", round);
            return new(lord.Id, (long)(AverageStrength * share));
        }
    }

    /// <summary>Average strength of a neighbour.</summary>
    double AverageStrength
    {
        get
        {
            int stage = world.Players.Select(player => player.Progress.Stage).DefaultIfEmpty(1).Max();
            double late = Math.Clamp((stage - EarlyStage) / (double)(LateStage - EarlyStage), 0, 1);
            return double.Lerp(Strength, LateStrength, late) * Neighbour.AveragePower(Math.Min(stage, Neighbour.LastStage)).Soldiers;
        }
    }
}
