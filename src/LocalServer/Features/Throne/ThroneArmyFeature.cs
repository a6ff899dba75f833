namespace LocalServer;

/// <summary>
/// The neighbours who come to the battle for the throne: armies of the three strongest alliances that have no players, and now and then
/// friends of the players. They are as strong as the players' own line-ups, so that somebody of that level can help to beat them.
/// </summary>
sealed class ThroneArmyFeature(World world, ThroneClockFeature clock, NeighbourFeature neighbours, AllianceBookFeature book)
{
    /// <summary>How many come to a battle.</summary>
    const int Armies = 14;

    /// <summary>How many alliances send them.</summary>
    const int Rivals = 3;

    /// <summary>How many neighbours an army has at most.</summary>
    const int MostLords = 3;

    /// <summary>The share of the armies that come as friends.</summary>
    const double OfFriends = .12;

    /// <summary>In milliseconds, from the beginning of the battle to the first army.</summary>
    const long FirstAfter = 90_000;

    /// <summary>In milliseconds, from one army to the next.</summary>
    const long Between = 240_000;

    /// <summary>
    /// What one neighbour brings, as a share of the power that all soldiers of the foremost player usually have. His best line-up for the
    /// map is worth as much. Later his other line-ups become strong, too, and so does each army.
    /// </summary>
    const double Strength = .1, LateStrength = .14;

    /// <summary>Between these stages <see cref="Strength"/> grows to <see cref="LateStrength"/>.</summary>
    const int EarlyStage = 40, LateStage = 50;

    /// <summary>When that army of a battle comes, in milliseconds; null after the last.</summary>
    public long? TimeOf(int round, int number) => number < Armies ? clock.BattleOf(round) + FirstAfter + number * Between : null;

    /// <summary>The neighbours of one army; none when there is no alliance to send them.</summary>
    /// <param name="number">The army's place in its battle, from 0.</param>
    public IReadOnlyList<GarrisonLord> Army(int round, int number)
    {
        var alliances = world.Players.Select(player => book.IdOf(player.Id)).Where(id => id != 0);
        long[] withPlayers = [.. alliances.Distinct().Order()];
        bool areFriends = withPlayers.Length > 0 && FixedDice.Roll("throne friends", round, number) < OfFriends;
        long[] sides = areFriends ? withPlayers : RivalsOf(withPlayers);
        if (sides.Length == 0) return [];

        long allianceId = sides[(int)(FixedDice.Roll("throne side", round, number) * sides.Length)];
        int count = 1 + (int)(MostLords * FixedDice.Roll("throne army", round, number));
        return Gather(allianceId, count, round, number);
    }

    /// <summary>The throne's owners defend it from the first minute. The dice count it as one more army.</summary>
    public IReadOnlyList<GarrisonLord> Garrison(long ownerId, int round) => Gather(ownerId, count: 2, round, number: Armies);

    long[] RivalsOf(long[] withPlayers) =>
    [
        .. neighbours.Alliances.Select(card => card.Id)
            .Where(id => !withPlayers.Contains(id) && book.CardOf(id) != null)
            .OrderByDescending(id => neighbours.Of(id).Sum(lord => lord.PowerAt(world.Now).Total))
            .Take(Rivals),
    ];

    IReadOnlyList<GarrisonLord> Gather(long allianceId, int count, int round, int number)
    {
        var lords = book.NeighboursIn(book.Find(allianceId));
        return [.. lords.OrderBy(lord => lord.Dice($"throne army {number}", round)).Take(count).Select(Arm)];

        GarrisonLord Arm(Neighbour lord)
        {
            // From .6 to 1.4 of what is usual.
            double share = .6 + .8 * lord.Dice($"throne strength {number}", round);
            return new(lord.Id, (long)(UsualStrength * share));
        }
    }

    /// <summary>What one neighbour brings on average.</summary>
    double UsualStrength
    {
        get
        {
            int stage = world.Players.Select(player => player.Progress.Stage).DefaultIfEmpty(1).Max();
            double late = Math.Clamp((stage - EarlyStage) / (double)(LateStage - EarlyStage), 0, 1);
            return double.Lerp(Strength, LateStrength, late) * Neighbour.UsualPower(Math.Min(stage, Neighbour.LastStage)).Soldiers;
        }
    }
}
