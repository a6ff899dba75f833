namespace LocalServer;

/// <summary>
/// A race each day, in which different deeds earn points. Points unlock rewards immediately; those for the rankings are sent at the end.
/// </summary>
sealed class CommanderEventFeature(
    TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes, EventRaceFeature races, PowerFeature powers)
    : EventOfKind(tables, calendar, assets, heroes)
{
    /// <summary>Stands for the total of all races instead of a single day.</summary>
    const int Total = 0;

    /// <summary>Content id of the rewards for the overall ranking.</summary>
    const int OverallRankingContentId = 103;

    const int MaxShown = 100;

    /// <summary>Key of the count that stores the player's power at the start.</summary>
    const int StartingPowerKey = 0;

    public override EventKind Kind => EventKind.Commander;
    public override bool IsDaily => true;

    public ActvComQuestRewardAck Claim(Player player, ActvComQuestRewardReq request)
    {
        var err = Claim(player, request.actvID, request.questID, out var granted);
        return new() { err = err, succ = err == ErrCodeSuccess, questID = request.questID, rewards = granted };
    }

    public ActvRankListAck Rank(Player player, ActvRankListReq request)
    {
        if (Find(player, request.actvID) is not { } run)
            return new() { errCode = ErrCodeActvNotFound, stage = -1 };

        int stage = (int)Math.Clamp(request.stage, Total, run.Days);
        var places = Standings(run, stage);
        return new()
        {
            actvID = run.Id,
            stage = stage,
            items = races.Shown(places, MaxShown),
            selfScore = Score(player, run, stage),
            selfPos = EventRaceFeature.RankOf(player, places),
            rankRewards = races.Prizes(stage == Total ? OverallRankingContentId : StageOf(run, stage).RankID),
        };
    }

    public override void Visit(Player player, EventRun run) =>
        ProgressOf(player, run).Counts.TryAdd(StartingPowerKey, Math.Max(1, powers.Total(player)));

    public override IEnumerable<EventPrize> Waiting(Player player, EventRun run, int day)
    {
        long score = Score(player, run, day);
        return Tasks(run, day)
            .Where(task => task.Count <= score && !ProgressOf(player, run).Claimed.Contains(task.Id))
            .Select(task => new EventPrize(task.Id, GoodsOf(task.RewardId)));
    }

    public override bool ShowsDeeds(EventRun run, int day, Deed deed) =>
        StageOf(run, day).ScoreID.Exists(rowId => Tables.Get<CActvCommanderScore>(rowId).Param3[0] == (int)deed);

    public override void Close(Player player, EventRun run)
    {
        int placeInAll = EventRaceFeature.RankOf(player, Standings(run, Total));
        var prizes = races.PrizeOf(OverallRankingContentId, placeInAll).ToList();
        for (int stage = 1; stage <= run.Days; stage++)
        {
            int place = EventRaceFeature.RankOf(player, Standings(run, stage));
            prizes.AddRange(races.PrizeOf(StageOf(run, stage).RankID, place));
        }

        races.Award(player, run, placeInAll, prizes);
    }

    public override IMessage Describe(Player player, EventRun run)
    {
        var stages = Enumerable.Range(1, run.Days).ToList();
        return new ActvTmplCommanderNtf
        {
            actvID = run.Id,
            stage = run.DayOf(player),
            ss = stages.ConvertAll(stage => Describe(player, run, stage)),
            stageCfg = stages.ConvertAll(stage => Describe(run, StageOf(run, stage))),
            questCfg = [.. stages.SelectMany(stage => Tasks(run, stage)).Select(task => new CommanderQuestCfg
            {
                CfgID = task.Id,
                ContentID = task.ContentId,
                StageID = task.StageID,
                DIsplayID = task.DisplayID,
                Count = task.Count,
                DisplayReward = ShownGoodsOf(task.RewardId),
                QuestDes = task.QuestDes,
            })],
            scoreCfg = [.. Tables.All<CActvCommanderScore>().Select(row => new CommanderScoreCfg
            {
                CfgID = row.Id,
                Param1 = row.Param1,
                Param2 = row.Param2,
                ActvCommanderScoreTips = row.ActvCommanderScoreTips,
            })],
        };
    }

    ScoreStage Describe(Player player, EventRun run, int stage)
    {
        long score = Score(player, run, stage);
        var claimed = ProgressOf(player, run).Claimed;
        return new()
        {
            stage = stage,
            Score = score,
            quests = [.. Tasks(run, stage).Select(task => new CommanderQuest
            {
                CfgID = task.Id,
                State = (int)QuestState.Of(isClaimed: claimed.Contains(task.Id), isDone: score >= task.Count),
            })],
        };
    }

    static CommanderStageCfg Describe(EventRun run, CActvCommanderStage stage) => new()
    {
        CfgID = stage.Id,
        ContentID = stage.ContentId,
        StageID = stage.StageID,
        Duration = stage.Duration,
        ActvCommanderStageNmae1 = stage.ActvCommanderStageNmae1,
        ActvCommanderStageNmae2 = stage.ActvCommanderStageNmae2,
        ActvCommanderStageNmae3 = stage.ActvCommanderStageNmae3,
        RankID = stage.RankID,
        EndTime = run.Start.AddDays(stage.StageID).ToUnixTimeMilliseconds(),
        ScoreIDs = [.. stage.ScoreID],
    };

    CActvCommanderStage StageOf(EventRun run, int stage) =>
        Tables.All<CActvCommanderStage>().First(row => row.ContentId == run.Row.ContentId && row.StageID == stage);

    IEnumerable<CActvCommanderQuest> Tasks(EventRun run, int stage) =>
        Tables.All<CActvCommanderQuest>().Where(task => task.ContentId == run.Row.ContentId && task.StageID == stage);

    long Score(Player player, EventRun run, int stage)
    {
        if (stage == Total) return Enumerable.Range(1, run.Days).Sum(day => Score(player, run, day));

        var progress = player.Sections.Peek<EventBook>().Runs[run.Id];
        return StageOf(run, stage).ScoreID.Select(Tables.Get<CActvCommanderScore>).Sum(PointsFor);

        // Every Param1 of what counts is worth Param2 points.
        long PointsFor(CActvCommanderScore row)
        {
            var deed = (Deed)row.Param3[0];
            return Measure(progress, stage, deed) * row.Param2 / row.Param1;
        }
    }

    /// <summary>Gained power is measured in per cent of the power at the start; otherwise only the strongest could win.</summary>
    static long Measure(EventProgress progress, int day, Deed deed)
    {
        long done = progress.CountOn(day, deed);
        return deed == Deed.PowerGained ? 100 * done / progress.Counts.GetValueOrDefault(StartingPowerKey, long.MaxValue) : done;
    }

    List<RacePlace> Standings(EventRun run, int stage) =>
        races.Standings(run, player => Score(player, run, stage), (neighbour, time) => Score(neighbour, run, stage, time));

    /// <summary>Returns the points of a neighbour. An active one reaches most of the day's rewards.</summary>
    long Score(Neighbour neighbour, EventRun run, int stage, DateTimeOffset time)
    {
        if (stage == Total) return Enumerable.Range(1, run.Days).Sum(day => Score(neighbour, run, day, time));

        double activeScore = .6 * Tasks(run, stage).Max(task => task.Count);
        var race = new Contest($"commander {run.Id} {stage}", run.Start.AddDays(stage - 1), Days: 1, activeScore);
        return neighbour.ScoreAt(race, time);
    }
}
