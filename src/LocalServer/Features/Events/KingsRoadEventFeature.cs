namespace LocalServer;

/// <summary>Each day unlocks new tasks and offers. Their points open a chest.</summary>
sealed class KingsRoadEventFeature(
    TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes, DeedFeature deeds)
    : EventOfKind(tables, calendar, assets, heroes)
{
    /// <summary>Key of the final chest. Tasks use the ids of their rows.</summary>
    const int Chest = 0;

    public override EventKind Kind => EventKind.KingsRoad;

    public ActvCalQuestRewardAck Claim(Player player, ActvCalQuestRewardReq request)
    {
        var err = Claim(player, request.actvID, prize => prize.Key == request.questID && prize.Key != Chest, out var granted);
        return new() { err = err, questID = request.questID, rewards = granted };
    }

    public ActvCalChestRewardAck Open(Player player, ActvCalChestRewardReq request)
    {
        var err = Claim(player, request.actvID, Chest, out var granted);
        return new() { err = err, rewards = granted };
    }

    public ActvCalQuestExchangeItemsAck Buy(Player player, ActvCalQuestExchangeItemsReq request)
    {
        var answer = new ActvCalQuestExchangeItemsAck { questID = request.questID };
        if (Find(player, request.actvID) is not { } run)
        {
            answer.err = ErrCodeActvAlreadyEnd;
            return answer;
        }

        answer.err = TryBuy(player, run, request.questID, out var offer);
        if (answer.err == ErrCodeSuccess)
        {
            ProgressOf(player, run).Claimed.Add(offer!.Id);
            answer.rewards = [.. Assets.Grant(player, GoodsOf(offer.ExchangeRewardId))];
        }

        Notify(player, run);
        return answer;
    }

    /// <summary>Free offers can be claimed like finished tasks; all others have to be bought.</summary>
    public override IEnumerable<EventPrize> Waiting(Player player, EventRun run, int day)
    {
        var progress = ProgressOf(player, run);
        foreach (var task in Tasks(run).Where(task => DayOf(task) <= day && !progress.Claimed.Contains(task.Id)))
        {
            bool isEarned = IsOffer(task) ? task.CurrentPrice == 0 : IsDone(player, progress, task);
            if (isEarned) yield return new(task.Id, GoodsOf(task.RewardId));
        }

        if (Points(progress, run) >= run.Row.FinalRewardPoint && !progress.Claimed.Contains(Chest))
            yield return new(Chest, GoodsOf(run.Row.FinalReward));
    }

    public override IMessage Describe(Player player, EventRun run)
    {
        var progress = ProgressOf(player, run);
        var groups = Tables.All<CActvKingRoadStage>().Where(group => group.ContentId == run.Row.ContentId);
        return new ActvTmplCalendarNtf
        {
            actvID = run.Id,
            day = run.DayOf(player),
            score = Points(progress, run),
            cc = new CalendarChest { id = run.Row.FinalReward, rewarded = progress.Claimed.Contains(Chest) },
            cq = [.. Tasks(run).Select(task => new CalendarQuest
            {
                cfgID = task.Id,
                score = Done(player, progress, task),
                state = StateOf(player, progress, task),
            })],
            stageCfg = [.. groups.Select(group => new CalendarStageCfg
            {
                cfgID = group.Id,
                contentID = group.ContentId,
                stageID = group.StageID,
                stageID2 = group.StageID2,
                unlock = group.Unlock,
                ActvCommanderStageName1 = group.ActvCommanderStageName1,
                ActvCommanderStageName2 = group.ActvCommanderStageName2,
            })],
            questCfg = [.. Tasks(run).Select(task => new CalendarQuestCfg
            {
                cfgID = task.Id,
                contentID = task.ContentId,
                stageID2 = task.StageID2,
                classID = task.ClassID,
                displayID = task.DisplayID,
                count = task.Count,
                rewards = ShownGoodsOf(task.RewardId),
                QuestDes = task.QuestDes,
                point = task.Point,
                exchangeRewardId = task.ExchangeRewardId,
                currentPrice = task.CurrentPrice,
                originalPrice = task.OriginalPrice,
            })],
        };
    }

    /// <summary>Whether this is an offer, which is free or costs diamonds, rather than a task.</summary>
    static bool IsOffer(CActvKingRoadQuest task) => task.ClassID == 0;

    /// <summary>Returns the day of the event on which a task is unlocked.</summary>
    static int DayOf(CActvKingRoadQuest task) => task.StageID2 / 100;

    /// <summary>Returns the progress of a task. It counts as finished if the player has nothing of that kind left to do.</summary>
    long Done(Player player, EventProgress progress, CActvKingRoadQuest task)
    {
        if (IsOffer(task)) return 0;

        var deed = (Deed)task.Params[0];
        long done = progress.TotalOf(deed);
        return done < task.Count && deeds.IsOver(player, deed) ? task.Count : done;
    }

    bool IsDone(Player player, EventProgress progress, CActvKingRoadQuest task) =>
        !IsOffer(task) && Done(player, progress, task) >= task.Count;

    QuestState StateOf(Player player, EventProgress progress, CActvKingRoadQuest task) =>
        QuestState.Of(isClaimed: progress.Claimed.Contains(task.Id), IsDone(player, progress, task));

    int Points(EventProgress progress, EventRun run) =>
        Tasks(run).Where(task => progress.Claimed.Contains(task.Id)).Sum(task => task.Point);

    ErrCode TryBuy(Player player, EventRun run, int id, out CActvKingRoadQuest? offer)
    {
        var offers = Tasks(run).Where(task => IsOffer(task) && DayOf(task) <= run.DayOf(player));
        offer = offers.FirstOrDefault(task => task.Id == id);
        if (offer == null) return ErrCodeWrongParam;
        if (ProgressOf(player, run).Claimed.Contains(id)) return ErrCodeQuestIsRewarded;

        return Assets.TryPay(player, Amount.Diamonds(offer.CurrentPrice));
    }

    IEnumerable<CActvKingRoadQuest> Tasks(EventRun run) =>
        Tables.All<CActvKingRoadQuest>().Where(task => task.ContentId == run.Row.ContentId);
}
