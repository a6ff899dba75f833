using Game.Config;

namespace LocalServer;

/// <summary>Rankings of players and neighbours in events, and the rewards for them.</summary>
sealed class EventRaceFeature(
    World world, TableSet tables, NeighbourFeature neighbours, RankingFeature rankings, PowerFeature powers, MailFeature mail)
{
    const int RankLetter = 17111652;

    /// <summary>Returns everyone with points, best first: all neighbours, and the players who take part in the run.</summary>
    public List<RacePlace> Standings(EventRun run, Func<Player, long> scoreOf, Func<Neighbour, DateTimeOffset, long> scoreOfNeighbour)
    {
        var time = world.Now < run.End ? world.Now : run.End;
        var ofPlayers = world.Players
            .Where(player => player.Sections.Peek<EventBook>().HasJoined(run))
            .Select(player => new RacePlace(player.Id, scoreOf(player), powers.Total(player)));
        var ofNeighbours = neighbours.All.Select(neighbour =>
            new RacePlace(neighbour.Id, scoreOfNeighbour(neighbour, time), neighbour.PowerAt(time).Total));
        return
        [
            .. ofPlayers.Concat(ofNeighbours)
                .Where(one => one.Score > 0)
                .OrderByDescending(one => one.Score)
                .ThenByDescending(one => one.Power)
                .ThenBy(one => one.Id),
        ];
    }

    /// <summary>Returns the player's rank, from 1; 0 for a player without points.</summary>
    public static int RankOf(Player player, List<RacePlace> places) => places.FindIndex(one => one.Id == player.Id) + 1;

    public List<RankItem> Shown(IEnumerable<RacePlace> places, int maxCount) =>
        [.. places.Take(maxCount).Select((one, index) => rankings.Describe(one.Id, one.Score, index + 1))];

    public List<ActvRankReward> Prizes(int content) => [.. Steps(content).Select(step => new ActvRankReward
    {
        fromRank = step.Rank[0],
        toRank = step.Rank[1],
        rewards = [.. GoodsOf(step)],
        display = [.. GoodsOf(step)],
    })];

    public IEnumerable<Amount> PrizeOf(int content, int place)
    {
        var reached = Steps(content).FirstOrDefault(step => step.Rank.IncludesRank(place));
        return reached == null ? [] : GoodsOf(reached);
    }

    /// <summary>Sends the player the rewards for their rank by mail.</summary>
    public void Award(Player player, EventRun run, int place, IEnumerable<Amount> prizes)
    {
        var goods = Amount.Sum(prizes);
        if (place <= 0 || goods is []) return;

        world.RunAt(run.Close.ToUnixTimeMilliseconds(), () =>
            mail.Send(player, RankLetter, [LetterArg.Text(run.Row.LcTitle), place], goods));
    }

    static IEnumerable<Amount> GoodsOf(CActvRankSection step) => [.. step.DisplayReward];

    /// <summary>Returns the ranges of ranks that get the same rewards.</summary>
    IEnumerable<CActvRankSection> Steps(int content) =>
        tables.All<CActvRankSection>().Where(step => step.ContentId == content).OrderBy(step => step.Id);
}

/// <param name="Power">Breaks ties between equal scores.</param>
sealed record RacePlace(long Id, long Score, long Power);
