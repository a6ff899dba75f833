using Cfg;
using Game.Config;

namespace LocalServer;

/// <summary>
/// A two-day contest in which alliances compete for points. Each member has their own tasks. The game has no button for it, so rounds are
/// only started from the developer console.
/// </summary>
sealed class MobilizationFeature(
    World world, TableSet tables, AllianceBookFeature book, AllianceFeature alliances, AssetFeature assets, EraFeature eras,
    MobilizationPointsFeature scores)
{
    public bool IsRunning => Round.IsRunningAt(Now);

    Mobilization Round => scores.Round;

    public MobilizeInitAck Show(Player player, MobilizeInitReq request) => new() { init = true, mqInfo = Describe(player) };

    public void OnDescribing(Player player, DescribingTasks describing) => describing.Answer.mqInfo = Describe(player);

    /// <summary>Replaces all unclaimed tasks of the given qualities.</summary>
    public MobilizeQuestRandomAck Swap(Player player, MobilizeQuestRandomReq request)
    {
        if (!TryJoin(player)) return ErrCodeCannotJoinCurActv;

        var own = player.Mobilized;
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

        var alliance = book.OpenAllianceOf(player.Id)!;
        var task = player.Mobilized.Find(request.cfgID)!;
        Claim(player, alliance, task);

        long total = scores.TotalOf(alliance);
        player.Send(new MobilizeQuestRewardAck { selfScore = Round.PointsOf(alliance.Id, player.Id), totalScore = total });
        Notify(player, task);
        foreach (var member in alliances.OnlinePlayersIn(alliance))
            if (member != player) member.Send(new MilestoneChangeNtf { totalScore = total });
    }

    public MilestoneRewardAck ClaimMilestone(Player player, MilestoneRewardReq request)
    {
        if (tables.Find<CMobilizationMilestone>(request.cfgID) is not { } row) return ErrCodeMilestoneCfg;
        if (!TryJoin(player)) return ErrCodeCannotJoinCurActv;
        if (player.Mobilized.Milestones.Contains(row.Id) || !scores.IsReached(row, player, book.AllianceOf(player.Id)!))
            return ErrCodeMilestoneCannotReward;

        player.Mobilized.Milestones.Add(row.Id);
        return new() { assets = [.. assets.Grant(player, scores.PrizesOf(row))] };
    }

    public void OnDeed(Player player, DeedDone done)
    {
        if (!TryJoin(player)) return;

        foreach (var task in player.Mobilized.Tasks)
        {
            var row = RowOf(task);
            if ((Deed)row.QuestType != done.Deed || IsDone(task)) continue;

            task.Progress = Math.Min(row.Count, task.Progress + done.Times);
            Notify(player, task);
        }
    }

    /// <summary>The first participant for whom this is raised ends the round for everyone.</summary>
    public void OnOver(Player player, MobilizationOver over)
    {
        if (over.Round == Round.Number) Settle();
    }

    /// <summary>Starts a round for everyone.</summary>
    public void Begin()
    {
        Settle();
        world.Alliances.Get<Mobilization>().Begin(Now);
        NotifyOnlinePlayers();
    }

    /// <summary>Gives the player new tasks in the current round.</summary>
    public void Renew(Player player)
    {
        if (TryJoin(player)) RedrawTasks(player);
        NotifyOnlinePlayers();
    }

    public void FinishAll(Player player)
    {
        if (!TryJoin(player)) return;

        foreach (var task in player.Mobilized.Tasks.Where(task => !task.IsClaimed))
        {
            task.Progress = RowOf(task).Count;
            Notify(player, task);
        }
    }

    public void SetPoints(Player player, long points)
    {
        if (!TryJoin(player)) return;

        world.Alliances.Get<Mobilization>().MemberPointsOf(book.AllianceIdOf(player.Id))[player.Id] = points;
        NotifyOnlinePlayers();
    }

    /// <summary>Ends the round. Finished tasks still count, and unclaimed rewards are sent by mail.</summary>
    public void Settle()
    {
        if (Round.Number == 0 || Round.IsSettled) return;

        var round = world.Alliances.Get<Mobilization>();
        round.End = Math.Min(round.End, Now);
        round.IsSettled = true;
        var competing = round.Points.Keys.Select(book.Open).OfType<Alliance>().ToArray();
        foreach (var alliance in competing) ClaimAll(alliance);

        scores.Pay(competing);
        NotifyOnlinePlayers();
    }

    /// <summary>Claims the tasks that players have finished.</summary>
    void ClaimAll(Alliance alliance)
    {
        foreach (var player in scores.PlayersIn(alliance))
        {
            var done = player.Mobilized.Tasks.Where(task => !task.IsClaimed && IsDone(task));
            foreach (var task in done) Claim(player, alliance, task);
        }
    }

    long Now => world.Moment;

    MobilizeQuestInfo Describe(Player player)
    {
        var info = new MobilizeQuestInfo { startTimestamp = Round.Start, endTimestamp = Round.End };
        if (book.AllianceOf(player.Id) is not { } alliance) return info;

        info.joinTimes = alliance.Find(player.Id)!.Since;
        if (!TryJoin(player)) return info;

        var own = player.Mobilized;
        info.selfScore = Round.PointsOf(alliance.Id, player.Id);
        info.totalScore = scores.TotalOf(alliance);
        info.mobilizeQuests = [.. own.Tasks.Select(Describe)];
        info.milestone = [.. tables.All<CMobilizationMilestone>()
            .Select(row => new Milestone { cfgID = row.Id, isReward = own.Milestones.Contains(row.Id) })];
        return info;
    }

    R8Quest Describe(MobilizedTask task)
    {
        var state = QuestState.Of(task.IsClaimed, IsDone(task));
        return new() { id = task.Row, cfgID = task.Row, questType = QuestTypeMobilize, status = task.Progress, state = state };
    }

    void Notify(Player player, MobilizedTask task) => player.Send(Describe(task).ToChange());

    void NotifyOnlinePlayers()
    {
        foreach (var player in world.OnlinePlayers) player.Send(eras.Describe(player, new()));
    }

    /// <summary>Whether the player takes part in the current round. The first call in a round gives them their tasks.</summary>
    bool TryJoin(Player player)
    {
        bool mayJoin = IsRunning
            && player.Techs.CastleLevel >= MetaConfig.Mobilization_Castle_Request
            && book.AllianceOf(player.Id)?.Find(player.Id)?.Since <= Round.Start;
        if (mayJoin && player.Mobilized.Round != Round.Number) Join(player);
        return mayJoin;
    }

    void Join(Player player)
    {
        var own = player.Mobilized;
        own.Round = Round.Number;
        own.Milestones.Clear();
        RedrawTasks(player);
        world.Alliances.Get<Mobilization>().MemberPointsOf(book.AllianceIdOf(player.Id)).TryAdd(player.Id, 0);
        player.Schedule(new MobilizationOver(Round.Number), Round.End);
    }

    void RedrawTasks(Player player)
    {
        var own = player.Mobilized;
        own.Tasks.Clear();
        own.Tasks.AddRange(Draw(player, own, MetaConfig.Mobilization_Quests_Num_Basic));
    }

    /// <summary>Draws tasks at random by weight, without duplicates and without any that the player has.</summary>
    List<MobilizedTask> Draw(Player player, Mobilized own, int count)
    {
        var others = tables.All<CMobilizationCommon>().Where(row => own.Find(row.Id) == null);
        var drawn = WeightedDraw.Draw(others, row => row.Weight, _ => player.Random.NextDouble());
        return [.. drawn.Take(count).Select(row => new MobilizedTask { Row = row.Id })];
    }

    ErrCode CheckTask(Player player, int row)
    {
        if (!TryJoin(player)) return ErrCodeCannotJoinCurActv;
        if (player.Mobilized.Find(row) is not { } task) return ErrCodeHasNoSuchQuest;
        if (task.IsClaimed) return ErrCodeQuestIsRewarded;
        if (!IsDone(task)) return ErrCodeQuestCanNotAward;
        return ErrCodeSuccess;
    }

    void Claim(Player player, Alliance alliance, MobilizedTask task)
    {
        var row = RowOf(task);
        world.Alliances.Get<Mobilization>().MemberPointsOf(alliance.Id).Increase(player.Id, row.QuestPoint);
        task.IsClaimed = true;
        alliance.Find(player.Id)!.Donated += row.Contribution;

        int coins = (int)(row.Contribution * MetaConfig.Union_Silver_Exchange_Param);
        assets.Grant(player, new Amount(AssetType.Vm, CfgConst.AllianceCoinId, coins));
    }

    bool IsDone(MobilizedTask task) => task.Progress >= RowOf(task).Count;

    CMobilizationCommon RowOf(MobilizedTask task) => tables.Get<CMobilizationCommon>(task.Row);
}

/// <summary>The end of a round is due.</summary>
sealed record MobilizationOver(int Round) : PlayerEvent;
