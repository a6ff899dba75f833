using static cspb.QuestState;

namespace LocalServer;

/// <summary>
/// The daily tasks of members. Each that is done and claimed brings points, which open chests of the day and of the week.
/// </summary>
sealed class AllianceTaskFeature(TableSet tables, AllianceBookFeature book, AssetFeature assets)
{
    public void OnDescribing(Player player, DescribingTasks describing)
    {
        var tasks = player.AllianceTasks;
        var chests = tables.All<CNewQuestChest>().Select(chest => new Chest { chestId = chest.Id, state = StateOf(tasks, chest) });
        describing.Answer.dqinfo = new DailyQuestInfo
        {
            dailyQuests = [.. TasksOf(player).Select(row => Describe(tasks, row))],
            dailyIntegral = tasks.Points[Period.OfDay],
            weekendIntegral = tasks.Points[Period.OfWeek],
            chests = [.. chests],
        };
    }

    public DailyQuestRewardAck Claim(Player player, DailyQuestRewardReq request)
    {
        if (book.IdOf(player.Id) == 0) return ErrCodePlayerNotInUnion;
        if (TasksOf(player).FirstOrDefault(task => task.Id == request.cfgID) is not { } row) return ErrCodeHasNoSuchQuest;

        var tasks = player.AllianceTasks;
        if (tasks.Claimed.Contains(row.Id)) return ErrCodeQuestIsRewarded;
        if (ProgressOf(tasks, row) < row.Count) return ErrCodeQuestCanNotAward;

        CNewQuestChest[] closed = [.. tables.All<CNewQuestChest>().Where(chest => StateOf(tasks, chest) == DailyChestType.ChestStateGoOn)];
        tasks.Claimed.Add(row.Id);
        foreach (int period in tasks.Points.Keys) tasks.Points[period] += row.QuestPoint;

        Tell(player, row);
        foreach (var chest in closed.Where(chest => StateOf(tasks, chest) != DailyChestType.ChestStateGoOn)) Tell(player, chest);
        return new();
    }

    public ChestRewardAck Open(Player player, ChestRewardReq request)
    {
        if (tables.Find<CNewQuestChest>(request.cfgID) is not { } chest) return ErrCodeWrongParam;

        var tasks = player.AllianceTasks;
        if (StateOf(tasks, chest) != DailyChestType.ChestStateFinish) return ErrCodeQuestCanNotAward;

        tasks.Opened[chest.ChestType].Add(chest.Id);
        Tell(player, chest);
        return new()
        {
            assets = [.. assets.Grant(player, [.. tables.Get<CReward>(chest.RewardId).Rewards()])],
        };
    }

    public void OnDeed(Player player, DeedDone done)
    {
        var tasks = player.AllianceTasks;
        long before = tasks.Tallies.GetValueOrDefault(done.Deed);
        tasks.Tallies[done.Deed] = before + done.Times;
        if (book.IdOf(player.Id) == 0) return;

        foreach (var row in TasksOf(player))
            if ((Deed)row.QuestType == done.Deed && before < row.Count) Tell(player, row);
    }

    /// <summary>Some ask for what only opens after the alliance. Until the day after, another has their place.</summary>
    IEnumerable<CNewQuestCommon> TasksOf(Player player) => tables.All<CNewQuestCommon>()
        .Where(row => player.AllianceTasks.StageOfDay > row.UnlockLevel)
        .GroupBy(row => row.Sortord, (_, rows) => rows.MaxBy(row => row.UnlockLevel)!);

    static void Tell(Player player, CNewQuestCommon row)
    {
        var task = Describe(player.AllianceTasks, row);
        player.Send(
            new QuestChangeNtf { id = task.id, cfgID = task.cfgID, questType = task.questType, status = task.status, state = task.state });
    }

    static void Tell(Player player, CNewQuestChest chest) =>
        player.Send(new ChestChangeNtf { chestId = chest.Id, state = StateOf(player.AllianceTasks, chest) });

    static R8Quest Describe(AllianceTasks tasks, CNewQuestCommon row)
    {
        long progress = ProgressOf(tasks, row);
        var state = tasks.Claimed.Contains(row.Id) ? QuestStateReward : progress < row.Count ? QuestStateGoOn : QuestStateFinish;
        return new() { id = row.Id, cfgID = row.Id, questType = QuestType.QuestTypeDaily, status = progress, state = state };
    }

    static long ProgressOf(AllianceTasks tasks, CNewQuestCommon row) =>
        Math.Min(tasks.Tallies.GetValueOrDefault((Deed)row.QuestType), row.Count);

    static DailyChestType StateOf(AllianceTasks tasks, CNewQuestChest chest) =>
        tasks.Opened[chest.ChestType].Contains(chest.Id) ? DailyChestType.ChestStateReward
        : tasks.Points[chest.ChestType] >= chest.NeedQuestPoint ? DailyChestType.ChestStateFinish
        : DailyChestType.ChestStateGoOn;
}

/// <summary>How far the player is with the tasks of the day, and with the points of the day and of the week.</summary>
sealed class AllianceTasks
{
    /// <summary>The day and the week to which the rest belongs, by the kind of period, like the points and the opened chests.</summary>
    public Dictionary<int, long> Periods { get; set; } = [];

    public Dictionary<int, int> Points { get; set; } = new() { [Period.OfDay] = 0, [Period.OfWeek] = 0 };
    public Dictionary<int, HashSet<int>> Opened { get; set; } = new() { [Period.OfDay] = [], [Period.OfWeek] = [] };
    public Dictionary<Deed, long> Tallies { get; set; } = [];
    public HashSet<int> Claimed { get; set; } = [];

    /// <summary>The stage of the player when the day began. The tasks follow it, so none is taken away half done.</summary>
    public int StageOfDay { get; set; }

    /// <summary>Begins anew what belongs to an earlier day or week.</summary>
    public AllianceTasks At(Player player)
    {
        foreach (var period in (Period[])[Period.Daily(player), Period.Weekly(player)])
        {
            if (Periods.GetValueOrDefault(period.Kind) == period.Number) continue;

            Periods[period.Kind] = period.Number;
            Points[period.Kind] = 0;
            Opened[period.Kind] = [];
            if (period.Kind != Period.OfDay) continue;

            Tallies.Clear();
            Claimed.Clear();
            StageOfDay = 0;
        }

        // Earlier saves don't name it.
        if (StageOfDay == 0) StageOfDay = player.Progress.Stage;
        return this;
    }
}

static class AllianceTaskSection
{
    extension(Player player)
    {
        public AllianceTasks AllianceTasks => player.Section<AllianceTasks>().At(player);
    }
}
