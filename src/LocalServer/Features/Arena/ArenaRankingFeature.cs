namespace LocalServer;

/// <summary>The arena's ranking, with the players and a hundred neighbours whose points are derived from the time.</summary>
sealed class ArenaRankingFeature(World world, NeighbourFeature neighbours)
{
    const int ContestantCount = 100;
    const int FirstStage = 21;

    /// <summary>Points that a diligent player reaches in a season.</summary>
    const double ActiveScore = 500;

    (int Season, Neighbour[] Neighbours) contestants = (-1, []);

    public ArenaSeason SeasonAt(DateTimeOffset time) => world.Shared.Peek<ArenaCalendar>().At(time);

    /// <summary>
    /// Returns the neighbours who take part in a season, preferably those who have reached the stage that unlocks the arena.
    /// </summary>
    public IReadOnlyList<Neighbour> NeighboursIn(ArenaSeason season)
    {
        if (contestants.Season != season.Number)
        {
            var order = neighbours.All
                .OrderByDescending(neighbour => Math.Min(neighbour.StageAt(season.Start), FirstStage))
                .ThenBy(neighbour => neighbour.Dice("arena", season.Number));
            contestants = (season.Number, [.. order.Take(ContestantCount)]);
        }

        return contestants.Neighbours;
    }

    /// <summary>Returns everyone's points. Those of neighbours no longer change in the break after a season.</summary>
    public IEnumerable<(long Id, long Score)> StandingsAt(DateTimeOffset time)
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

    /// <summary>Returns the rank that a person has, or would have, with this number of points.</summary>
    public int RankOf(long id, long score, DateTimeOffset time)
    {
        var own = (score, TieBreakerOf(id, score), -id);
        return 1 + StandingsAt(time).Count(other => other.Id != id && IsAhead(other.Id, other.Score));

        bool IsAhead(long otherId, long otherScore) => (otherScore, TieBreakerOf(otherId, otherScore), -otherId).CompareTo(own) > 0;
    }

    public void OnRanking(Player player, Ranking ranking)
    {
        if (ranking.Type != RankTypePlayerArena || !player.IsInArena) return;

        foreach (var (id, score) in StandingsAt(world.Now)) ranking.Enter(id, score, TieBreakerOf(id, score));
    }

    /// <summary>
    /// Breaks ties. A player without points ranks behind all neighbours; otherwise they would lead at the start of a season, when nobody
    /// has any points.
    /// </summary>
    long TieBreakerOf(long id, long score) => score == 0 && world.FindPlayer(id) != null ? -1 : 0;
}
