namespace LocalServer;

/// <summary>The arena's table: the players, and a hundred neighbours whose points follow from the clock.</summary>
sealed class ArenaRankingFeature(World world, NeighbourFeature neighbours)
{
    const int Contestants = 100;
    const int FirstStage = 21;

    /// <summary>What a diligent player reaches in a season.</summary>
    const double ActiveScore = 500;

    (int Season, Neighbour[] Neighbours) contestants = (-1, []);

    public ArenaSeason SeasonAt(DateTimeOffset time) => world.Shared.Peek<ArenaCalendar>().At(time);

    /// <summary>The neighbours who take part in a season. Those who have come as far as the arena go first.</summary>
    public IReadOnlyList<Neighbour> NeighboursIn(ArenaSeason season)
    {
        if (contestants.Season != season.Number)
        {
            var order = neighbours.All
                .OrderByDescending(neighbour => Math.Min(neighbour.StageAt(season.Start), FirstStage))
                .ThenBy(neighbour => neighbour.Dice("arena", season.Number));
            contestants = (season.Number, [.. order.Take(Contestants)]);
        }

        return contestants.Neighbours;
    }

    /// <summary>Everybody's points. After the end of a season they stay as they are.</summary>
    public IEnumerable<(long Id, long Score)> TableAt(DateTimeOffset time)
    {
        var season = SeasonAt(time);
        var moment = time < season.End ? time : season.End;
        var contest = new Contest($"season of the arena {season.Number}", season.Start, ArenaSeason.Days, ActiveScore);

        var ofNeighbours = NeighboursIn(season).Select(neighbour => (neighbour.Id, neighbour.ScoreAt(contest, moment)));
        var ofPlayers = world.Players
            .Select(player => (player.Id, Arena: player.Sections.Peek<Arena>()))
            .Where(entry => entry.Arena.Season >= 0)
            .Select(entry => (entry.Id, (long)entry.Arena.Score));
        return ofPlayers.Concat(ofNeighbours);
    }

    /// <summary>The place that somebody has, or would have, with that many points.</summary>
    public int PlaceOf(long id, long score, DateTimeOffset time)
    {
        var own = (score, TieOf(id, score), -id);
        return 1 + TableAt(time).Count(other => other.Id != id && IsAhead(other.Id, other.Score));

        bool IsAhead(long otherId, long otherScore) => (otherScore, TieOf(otherId, otherScore), -otherId).CompareTo(own) > 0;
    }

    public void OnRanking(Player player, Ranking ranking)
    {
        if (ranking.Type != RankTypePlayerArena || !player.IsInArena) return;

        foreach (var (id, score) in TableAt(world.Now)) ranking.Enter(id, score, TieOf(id, score));
    }

    /// <summary>
    /// Decides between equals. A player without points stands behind all neighbours: when a season begins nobody has any, and he hasn't won
    /// it.
    /// </summary>
    long TieOf(long id, long score) => score == 0 && world.FindPlayer(id) != null ? -1 : 0;
}
