namespace LocalServer;

/// <summary>Small tasks that are reset every day.</summary>
sealed class DailyTaskEventFeature(TableSet tables, EventCalendarFeature calendar, AssetFeature assets, HeroFeature heroes)
    : EventOfKind(tables, calendar, assets, heroes)
{
    const int ResetsDaily = 1;

    public override EventKind Kind => EventKind.DailyTasks;
    public override bool IsDaily => true;

    public ActvQuestRewardAck Claim(Player player, ActvQuestRewardReq request)
    {
        int day = Find(player, request.actvID)?.DayOf(player) ?? 0;
        var err = Claim(player, request.actvID, KeyOf(day, request.cfgID), out var granted);
        return new() { err = err, actvID = request.actvID, assets = granted };
    }

    public override IEnumerable<EventPrize> Waiting(Player player, EventRun run, int day)
    {
        var progress = ProgressOf(player, run);
        var done = Tasks(run).Where(task => progress.CountOn(day, (Deed)task.QuestType) >= task.Count);
        var prizes = done.Select(task => new EventPrize(KeyOf(day, task.Id), GoodsOf(task.Reward)));
        return prizes.Where(prize => !progress.Claimed.Contains(prize.Key));
    }

    public override bool ShowsDeeds(EventRun run, int day, Deed deed) => Tasks(run).Any(task => task.QuestType == (int)deed);

    public override IMessage Describe(Player player, EventRun run) => new ActvTmplQuestNtf
    {
        actvID = run.Id,
        contentID = run.Row.ContentId,
        resetType = ResetsDaily,
        aq = [.. Tasks(run).Select(task => Describe(ProgressOf(player, run), run.DayOf(player), task))],
    };

    ActvQuest Describe(EventProgress progress, int day, CActvQuest task)
    {
        long done = progress.CountOn(day, (Deed)task.QuestType);
        return new()
        {
            cfgID = task.Id,
            cnt = done,
            count = task.Count,
            state = QuestState.Of(isClaimed: progress.Claimed.Contains(KeyOf(day, task.Id)), isDone: done >= task.Count),
            questType = task.QuestType,
            questDes = task.QuestDes,
            rewards = ShownGoodsOf(task.Reward),
        };
    }

    static int KeyOf(int day, int task) => 1000 * day + task;

    IEnumerable<CActvQuest> Tasks(EventRun run) => Tables.All<CActvQuest>().Where(task => task.ContentId == run.Row.ContentId);
}
