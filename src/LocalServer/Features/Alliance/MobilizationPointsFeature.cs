using Game.Config;

namespace LocalServer;

/// <summary>
/// The points of a mobilization. There are milestones for a player's points and for those of the whole alliance, and rewards by mail for
/// the final rankings of both.
/// </summary>
sealed class MobilizationPointsFeature(
    World world, TableSet tables, NeighbourFeature neighbours, AllianceBookFeature book, MailFeature mail)
{
    const int UnclaimedLetter = 17111663;

    /// <summary>Types in the tables of rankings and milestones: whether players' or alliances' points count.</summary>
    const int PlayerRanking = 1, AllianceRanking = 2;

    /// <summary>Points that an active neighbour collects in a round.</summary>
    const double ActiveScore = 900;

    /// <summary>For reading only.</summary>
    public Mobilization Round => world.Alliances.Peek<Mobilization>();

    public MobilizeCfgAck DescribeRewards(Player player, MobilizeCfgReq request) => new()
    {
        milestone = [.. tables.All<CMobilizationMilestone>()
            .Select(row => new ResolveReward { cfgID = row.Id, assets = tables.Get<CReward>(row.Reward).Rewards() })],
        unionRank = BandsOf(AllianceRanking),
        playerRank = BandsOf(PlayerRanking),
    };

    public void OnRanking(Player player, Ranking ranking)
    {
        if (Round.Number == 0) return;

        if (ranking.Type == RankTypePlayerMobilize && book.Find(ranking.Owner) is { } alliance)
        {
            foreach (var (member, points) in PointsIn(alliance)) ranking.Enter(member, points);
        }
        else if (ranking.Type == RankTypeUnionMobilize)
        {
            foreach (var each in book.All) ranking.Enter(each.Id, TotalOf(each));
        }
    }

    /// <summary>Sends the players of these alliances their unclaimed milestone rewards and the rewards for the rankings.</summary>
    public void Pay(Alliance[] competing)
    {
        long[] totals = [.. book.All.Select(TotalOf)];
        foreach (var alliance in competing)
            Pay(alliance, 1 + totals.Count(total => total > TotalOf(alliance)));
    }

    void Pay(Alliance alliance, int place)
    {
        long[] ofMembers = [.. PointsIn(alliance).Select(entry => entry.Points)];
        long total = TotalOf(alliance);
        foreach (var player in PlayersIn(alliance))
        {
            var unclaimed = tables.All<CMobilizationMilestone>()
                .Where(row => !player.Mobilized.Milestones.Contains(row.Id) && IsReached(row, player, alliance));
            Amount[] prizes = [.. unclaimed.SelectMany(PrizesOf)];
            if (prizes is not []) mail.Send(player, UnclaimedLetter, rewards: prizes);

            long own = Round.PointsOf(alliance.Id, player.Id);
            if (own > 0) SendPrize(player, PlayerRanking, 1 + ofMembers.Count(other => other > own), own);
            if (own > 0 && total >= MetaConfig.Mobilization_Rank_Demand_Score)
                SendPrize(player, AllianceRanking, place, total);
        }
    }

    void SendPrize(Player player, int ranking, int place, long points)
    {
        var bands = tables.All<CMobilizationRank>().Where(row => row.Type == ranking);
        var band = bands.FirstOrDefault(row => row.Rank.IncludesRank(place));
        if (band != null) mail.Send(player, band.MailCfgId, [place, points], [.. band.Reward]);
    }

    /// <summary>Returns the players who were given tasks in this round as members of this alliance.</summary>
    public IEnumerable<Player> PlayersIn(Alliance alliance) => book.PlayersIn(alliance)
        .Where(player => player.Mobilized.Round == Round.Number && alliance.Find(player.Id)!.Since <= Round.Start);

    public bool IsReached(CMobilizationMilestone row, Player player, Alliance alliance) =>
        row.Score <= (row.Type == PlayerRanking ? Round.PointsOf(alliance.Id, player.Id) : TotalOf(alliance));

    public List<Amount> PrizesOf(CMobilizationMilestone row) => tables.GoodsOfReward(row.Reward);

    public long TotalOf(Alliance alliance) => PointsIn(alliance).Sum(entry => entry.Points);

    /// <summary>Returns the points of all members who have any, except those who joined after the round began.</summary>
    IEnumerable<(long Member, long Points)> PointsIn(Alliance alliance)
    {
        var round = Round;
        var start = DateTimeOffset.FromUnixTimeMilliseconds(round.Start);
        var contest = new Contest($"mobilization {round.Number}", start, Mobilization.Days, ActiveScore);
        var time = DateTimeOffset.FromUnixTimeMilliseconds(Math.Min(world.NowMilliseconds, round.End));
        foreach (var member in alliance.Members.Where(member => member.Since <= round.Start))
        {
            long points = neighbours.Find(member.Id)?.ScoreAt(contest, time) ?? round.PointsOf(alliance.Id, member.Id);
            if (points > 0) yield return (member.Id, points);
        }
    }

    List<ResolveReward> BandsOf(int ranking) =>
    [
        .. tables.All<CMobilizationRank>()
            .Where(row => row.Type == ranking)
            .Select(row => new ResolveReward { cfgID = row.Id, assets = row.Reward.ToRecords() }),
    ];
}
