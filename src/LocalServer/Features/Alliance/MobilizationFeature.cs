using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>
/// Two days in which the alliances gather points against each other. Each member has tasks of his own; his points and those of all members
/// together bring rewards, and places are paid by letter. No button leads there, so a round runs only when the developer console begins
/// one.
/// </summary>
sealed class MobilizationFeature(
    World world, TableSet tables, NeighbourFeature neighbours, AllianceBookFeature book, AllianceFeature alliances, AssetFeature assets,
    MailFeature mail, EraFeature eras)
{
    const int Days = 2;
    const int UnclaimedLetter = 17111663;

    /// <summary>Whose points count, in the rows of places and milestones.</summary>
    const int OfPlayers = 1, OfAlliances = 2;

    /// <summary>The points of a neighbour who does most of his tasks.</summary>
    const double ActiveScore = 900;

    /// <summary>For reading only: changes to it aren't saved.</summary>
    Mobilization Round => world.Alliances.Peek<Mobilization>();

    public MobilizeCfgAck Explain(Player player, MobilizeCfgReq request) => new()
    {
        milestone = [.. tables.All<CMobilizationMilestone>()
            .Select(row => new ResolveReward { cfgID = row.Id, assets = tables.Get<CReward>(row.Reward).Rewards() })],
        unionRank = BandsOf(OfAlliances),
        playerRank = BandsOf(OfPlayers),
    };

    public MobilizeInitAck Show(Player player, MobilizeInitReq request) => new() { init = true, mqInfo = Describe(player) };

    public void OnDescribing(Player player, DescribingTasks describing) => describing.Answer.mqInfo = Describe(player);

    /// <summary>Swaps all tasks of some qualities that haven't been claimed.</summary>
    public MobilizeQuestRandomAck Swap(Player player, MobilizeQuestRandomReq request)
    {
        if (!TakesPart(player)) return ErrCodeCannotJoinCurActv;

        var own = OpenTasks(player);
        var swapped = own.Tasks.FindAll(task => !task.IsClaimed && request.quality.Contains(RowOf(task).Rarity));
        if (swapped is []) return ErrCodeWrongParam;

        var price = Amount.Diamonds(swapped.Count * MetaConfig.Mobilization_Quests_Refresh_Gems);
        if (assets.TryPay(player, price).Fails(out var err)) return err;

        var drawn = Draw(player, own, swapped.Count);
        own.Tasks.RemoveAll(swapped.Contains);
        own.Tasks.AddRange(drawn);
        return new() { mqInfo = Describe(player) };
    }

    public void ClaimTask(Player player, MobilizeQuestRewardReq request)
    {
        if (CheckTask(player, request.cfgID).Fails(out var err))
        {
            player.Send(new MobilizeQuestRewardAck { err = err });
            return;
        }

        var alliance = book.OpenOf(player.Id)!;
        var task = player.Mobilized.Find(request.cfgID)!;
        Claim(player, alliance, task);

        long total = TotalOf(alliance);
        player.Send(new MobilizeQuestRewardAck { selfScore = Round.PointsOf(alliance.Id, player.Id), totalScore = total });
        Tell(player, task);
        foreach (var member in alliances.PresentIn(alliance))
            if (member != player) member.Send(new MilestoneChangeNtf { totalScore = total });
    }

    public MilestoneRewardAck ClaimMilestone(Player player, MilestoneRewardReq request)
    {
        if (tables.Find<CMobilizationMilestone>(request.cfgID) is not { } row) return ErrCodeMilestoneCfg;
        if (!TakesPart(player)) return ErrCodeCannotJoinCurActv;
        if (OpenTasks(player).Milestones.Contains(row.Id) || !IsReached(row, player, book.FindOf(player.Id)!))
            return ErrCodeMilestoneCannotReward;

        player.Mobilized.Milestones.Add(row.Id);
        return new() { assets = [.. assets.Grant(player, PrizesOf(row))] };
    }

    public void OnDeed(Player player, DeedDone done)
    {
        if (!TakesPart(player)) return;

        foreach (var task in OpenTasks(player).Tasks)
        {
            var row = RowOf(task);
            if ((Deed)row.QuestType != done.Deed || task.Progress >= row.Count) continue;

            task.Progress = Math.Min(row.Count, task.Progress + done.Times);
            Tell(player, task);
        }
    }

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

    /// <summary>The first of those who took part ends the round for all.</summary>
    public void OnOver(Player player, MobilizationOver over)
    {
        if (over.Round == Round.Number) Settle();
    }

    /// <summary>Begins a round for everybody. While one runs, the player gets new tasks instead.</summary>
    public void Begin(Player player)
    {
        if (!Round.IsRunningAt(Now))
        {
            Settle();
            world.Alliances.Get<Mobilization>().Begin(Now, Days);
        }
        else if (TakesPart(player))
        {
            var own = OpenTasks(player);
            own.Tasks.Clear();
            own.Tasks.AddRange(Draw(player, own, MetaConfig.Mobilization_Quests_Num_Basic));
        }

        TellEverybody();
    }

    public void FinishAll(Player player)
    {
        if (!TakesPart(player)) return;

        foreach (var task in OpenTasks(player).Tasks.Where(task => !task.IsClaimed))
        {
            task.Progress = RowOf(task).Count;
            Tell(player, task);
        }
    }

    public void SetPoints(Player player, long points)
    {
        if (!TakesPart(player)) return;

        world.Alliances.Get<Mobilization>().Of(book.IdOf(player.Id))[player.Id] = points;
        TellEverybody();
    }

    /// <summary>Ends the round: finished tasks still count, and whatever waits comes by letter.</summary>
    public void Settle()
    {
        if (Round.Number == 0 || Round.IsSettled) return;

        var round = world.Alliances.Get<Mobilization>();
        round.End = Math.Min(round.End, Now);
        round.IsSettled = true;
        var standings = round.Points.Keys.Select(book.Open).OfType<Alliance>().ToArray();
        foreach (var alliance in standings) ClaimAll(alliance);

        long[] totals = [.. book.All.Select(TotalOf)];
        foreach (var alliance in standings)
            Pay(alliance, 1 + totals.Count(total => total > TotalOf(alliance)));
        TellEverybody();
    }

    /// <summary>Claims what players have finished.</summary>
    void ClaimAll(Alliance alliance)
    {
        foreach (var player in PlayersIn(alliance))
        {
            var done = player.Mobilized.Tasks.Where(task => !task.IsClaimed && task.Progress >= RowOf(task).Count);
            foreach (var task in done) Claim(player, alliance, task);
        }
    }

    long Now => world.NowMilliseconds;

    /// <summary>The members who have had tasks in this round, but for those who had them in another alliance.</summary>
    IEnumerable<Player> PlayersIn(Alliance alliance) => book.PlayersIn(alliance)
        .Where(player => player.Mobilized.Round == Round.Number && alliance.Find(player.Id)!.Since <= Round.Start);

    void Pay(Alliance alliance, int place)
    {
        long[] points = [.. PointsIn(alliance).Select(entry => entry.Points)];
        long total = TotalOf(alliance);
        foreach (var player in PlayersIn(alliance))
        {
            var unclaimed = tables.All<CMobilizationMilestone>()
                .Where(row => !player.Mobilized.Milestones.Contains(row.Id) && IsReached(row, player, alliance));
            Amount[] prizes = [.. unclaimed.SelectMany(PrizesOf)];
            if (prizes is not []) mail.Send(player, UnclaimedLetter, rewards: prizes);

            long own = Round.PointsOf(alliance.Id, player.Id);
            if (own > 0) SendPrize(player, OfPlayers, 1 + points.Count(other => other > own), own);
            if (own > 0 && total >= MetaConfig.Mobilization_Rank_Demand_Score)
                SendPrize(player, OfAlliances, place, total);
        }
    }

    void SendPrize(Player player, int ranking, int place, long points)
    {
        var bands = tables.All<CMobilizationRank>().Where(row => row.Type == ranking);
        var band = bands.FirstOrDefault(row => row.Rank.Spans(place));
        if (band != null) mail.Send(player, band.MailCfgId, [place, points], [.. band.Reward]);
    }

    MobilizeQuestInfo Describe(Player player)
    {
        var info = new MobilizeQuestInfo { startTimestamp = Round.Start, endTimestamp = Round.End };
        if (book.FindOf(player.Id) is not { } alliance) return info;

        info.joinTimes = alliance.Find(player.Id)!.Since;
        if (!TakesPart(player)) return info;

        var own = OpenTasks(player);
        info.selfScore = Round.PointsOf(alliance.Id, player.Id);
        info.totalScore = TotalOf(alliance);
        info.mobilizeQuests = [.. own.Tasks.Select(Describe)];
        info.milestone = [.. tables.All<CMobilizationMilestone>()
            .Select(row => new Milestone { cfgID = row.Id, isReward = own.Milestones.Contains(row.Id) })];
        return info;
    }

    R8Quest Describe(MobilizedTask task)
    {
        var state = QuestState.Of(task.IsClaimed, isDone: task.Progress >= RowOf(task).Count);
        return new() { id = task.Row, cfgID = task.Row, questType = QuestTypeMobilize, status = task.Progress, state = state };
    }

    void Tell(Player player, MobilizedTask task) => player.Send(Describe(task).ToChange());

    void TellEverybody()
    {
        foreach (var player in world.Present) player.Send(eras.Describe(player, new()));
    }

    bool TakesPart(Player player) =>
        Round.IsRunningAt(Now)
        && player.Techs.CastleLevel >= MetaConfig.Mobilization_Castle_Request
        && book.FindOf(player.Id)?.Find(player.Id)?.Since <= Round.Start;

    /// <summary>The player's tasks in this round, which he gets when he is first seen.</summary>
    Mobilized OpenTasks(Player player)
    {
        var own = player.Mobilized;
        if (own.Round == Round.Number) return own;

        own.Round = Round.Number;
        own.Milestones.Clear();
        own.Tasks.Clear();
        own.Tasks.AddRange(Draw(player, own, MetaConfig.Mobilization_Quests_Num_Basic));
        world.Alliances.Get<Mobilization>().Of(book.IdOf(player.Id)).TryAdd(player.Id, 0);
        player.Schedule(new MobilizationOver(Round.Number), Round.End);
        return own;
    }

    /// <summary>Draws tasks by their weight, none twice, and none that the player has.</summary>
    List<MobilizedTask> Draw(Player player, Mobilized own, int count) =>
    [
        .. tables.All<CMobilizationCommon>()
            .Where(row => own.Find(row.Id) == null)
            .OrderByDescending(row => Math.Pow(player.Random.NextDouble(), 1.0 / row.Weight))
            .Take(count)
            .Select(row => new MobilizedTask { Row = row.Id }),
    ];

    ErrCode CheckTask(Player player, int row)
    {
        if (!TakesPart(player)) return ErrCodeCannotJoinCurActv;
        if (OpenTasks(player).Find(row) is not { } task) return ErrCodeHasNoSuchQuest;
        if (task.IsClaimed) return ErrCodeQuestIsRewarded;
        if (task.Progress < RowOf(task).Count) return ErrCodeQuestCanNotAward;
        return ErrCodeSuccess;
    }

    void Claim(Player player, Alliance alliance, MobilizedTask task)
    {
        var row = RowOf(task);
        var points = world.Alliances.Get<Mobilization>().Of(alliance.Id);
        points.Increase(player.Id, row.QuestPoint);
        task.IsClaimed = true;
        alliance.Find(player.Id)!.Donated += row.Contribution;

        int coins = (int)(row.Contribution * MetaConfig.Union_Silver_Exchange_Param);
        assets.Grant(player, new Amount(AssetType.Vm, CfgConst.AllianceCoinId, coins));
    }

    bool IsReached(CMobilizationMilestone row, Player player, Alliance alliance) =>
        row.Score <= (row.Type == OfPlayers ? Round.PointsOf(alliance.Id, player.Id) : TotalOf(alliance));

    List<Amount> PrizesOf(CMobilizationMilestone row) => tables.GoodsOfReward(row.Reward);

    long TotalOf(Alliance alliance) => PointsIn(alliance).Sum(entry => entry.Points);

    /// <summary>The points of those who were members when the round began.</summary>
    IEnumerable<(long Member, long Points)> PointsIn(Alliance alliance)
    {
        var round = Round;
        var start = DateTimeOffset.FromUnixTimeMilliseconds(round.Start);
        var contest = new Contest($"mobilization {round.Number}", start, Days, ActiveScore);
        var time = DateTimeOffset.FromUnixTimeMilliseconds(Math.Min(Now, round.End));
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

    CMobilizationCommon RowOf(MobilizedTask task) => tables.Get<CMobilizationCommon>(task.Row);
}

/// <summary>The end of a round has come.</summary>
sealed record MobilizationOver(int Round) : PlayerEvent;
