using Game.Config;
using static cspb.DailyChestType;

namespace LocalServer;

/// <summary>Five tasks a day. Their points open daily and weekly chests.</summary>
sealed class DayTaskFeature(TableSet tables, AssetFeature assets, MailFeature mail)
{
    const string UnlockKey = "UnlockDailyQuestBtn";
    const int TasksPerDay = 5;

    /// <summary>Type of the daily chests. All others are weekly.</summary>
    const int DailyChestKind = 1;

    public void OnLoggedIn(Player player, LoggedIn _) => SendAll(player);
    public void OnMidnight(Player player, DayTasksEnd _) => SendAll(player);

    /// <summary>Sends the first tasks as soon as their button appears.</summary>
    public void OnStageWon(Player player, StageWon _)
    {
        if (player.DayTasks.Tasks is []) SendAll(player);
    }

    public UnLockQuestAck Unlock(Player player, UnLockQuestReq request)
    {
        SendAll(player);
        return new();
    }

    public void OnDeed(Player player, DeedDone done)
    {
        CatchUp(player);
        var moved = player.DayTasks.Tasks.FindAll(task => task.state == QuestStateGoOn && RowOf(task).QuestType == (int)done.Deed);
        foreach (var task in moved)
        {
            int goal = RowOf(task).Value;
            task.curCnt = (int)Math.Min(goal, task.curCnt + done.Times);
            if (task.curCnt == goal) task.state = QuestStateFinish;
        }

        if (moved is not []) player.Send(new R8QuestsNtf { quests = moved });
    }

    public void Claim(Player player, GetQuestRewardReq request)
    {
        CatchUp(player);
        var tasks = player.DayTasks;
        var task = tasks.Tasks.Find(task => task.cfgID == request.cfgID);
        if (CheckClaim(task).Fails(out var err))
        {
            player.Send(Answer());
            return;
        }

        int chestsReady = CountReady(tasks);
        var row = RowOf(task!);
        tasks.Claim(task!, row.QuestPoint);
        var answer = Answer();

        assets.Grant(player, [.. row.RewardShow]);
        player.Send(answer);
        if (CountReady(tasks) > chestsReady) player.Send(new R8ChestNtf { chests = Chests(tasks) });

        GetQuestRewardAck Answer() => new()
        {
            cfgId = request.cfgID,
            errCode = err,
            DailyIntegral = tasks.PointsOfDay,
            WeekendIntegral = tasks.PointsOfWeek,
        };
    }

    static ErrCode CheckClaim(Quest? task) => task switch
    {
        null => ErrCodeHasNoSuchQuest,
        { state: QuestStateGoOn } => ErrCodeQuestCanNotAward,
        { state: QuestStateReward } => ErrCodeQuestIsRewarded,
        _ => ErrCodeSuccess,
    };

    public GetQuestChestRewardAck OpenChest(Player player, GetQuestChestRewardReq request)
    {
        CatchUp(player);
        var tasks = player.DayTasks;
        var row = tables.Find<CQuestChest>(request.cfgID);
        if (CheckChest(tasks, row).Fails(out var err)) return new() { cfgId = request.cfgID, errCode = err };

        tasks.OpenedChests.Add(row!.Id);
        var rewards = assets.Grant(player, tables.GoodsOfReward(row.RewardId));
        return new() { cfgId = row.Id, typIdVal = [.. rewards] };
    }

    static ErrCode CheckChest(DayTasks tasks, CQuestChest? row)
    {
        if (row == null) return ErrCodeWrongParam;
        if (StateOf(tasks, row) != ChestStateFinish) return ErrCodeQuestCanNotAward;
        return ErrCodeSuccess;
    }

    /// <summary>Gives the player new tasks at a price. This is only possible once they have claimed all of today's.</summary>
    public RandomQuestAck Renew(Player player, RandomQuestReq request)
    {
        CatchUp(player);
        var tasks = player.DayTasks;
        if (tasks.Tasks is [] || tasks.Tasks.Exists(task => task.state != QuestStateReward))
            return ErrCodeConditionFailed;
        if (assets.TryPay(player, Amount.Diamonds((long)MetaConfig.Get_Quest_Diamond)).Fails(out var err))
            return err;

        tasks.Tasks = Draw(player);
        SendAll(player);
        return new();
    }

    /// <summary>Replaces one task, preferably an unfinished one.</summary>
    /// <returns>False if there is nothing to replace, or nothing to replace it with.</returns>
    public bool Exchange(Player player)
    {
        CatchUp(player);
        var tasks = player.DayTasks.Tasks;
        if (tasks is []) return false;

        int place = Math.Max(0, tasks.FindIndex(task => task.state == QuestStateGoOn));
        var others = tasks.Where((_, index) => index != place).Select(task => RowOf(task).QuestType).ToHashSet();
        var next = PossibleTasks(player).FirstOrDefault(row => row.Id != tasks[place].cfgID && !others.Contains(row.QuestType));
        if (next == null) return false;

        tasks[place] = new() { cfgID = next.Id };
        SendAll(player);
        return true;
    }

    /// <summary>Starts the next day, as happens at midnight.</summary>
    public void EndDay(Player player)
    {
        player.DayTasks.EndDay();
        SendAll(player);
    }

    CQuestCommon RowOf(Quest task) => tables.Get<CQuestCommon>(task.cfgID);

    void SendAll(Player player)
    {
        if (!player.IsOpen(UnlockKey)) return;

        CatchUp(player);
        var tasks = player.DayTasks;
        player.Schedule(new DayTasksEnd(), DayTasks.MidnightAfter(player.Time));
        player.Send(new QuestAndChestNtf
        {
            quests = tasks.Tasks,
            chests = Chests(tasks),
            dailyIntegral = tasks.PointsOfDay,
            weekendIntegral = tasks.PointsOfWeek,
        });
    }

    /// <summary>Gives the player new tasks if midnight has passed. Must be called before tasks are changed or sent.</summary>
    void CatchUp(Player player)
    {
        var tasks = player.DayTasks;
        ReplaceRemovedTasks(player, tasks.Tasks);
        tasks.Follow(player.Now);
        if (player.IsOpen(UnlockKey) && tasks.IsOver(player.Time)) BeginDay(player, tasks);
    }

    void BeginDay(Player player, DayTasks tasks)
    {
        SendUnclaimed(player, tasks);
        tasks.BeginDay(player.Time);
        foreach (var chest in tables.All<CQuestChest>().Where(chest => chest.ChestType == DailyChestKind))
            tasks.OpenedChests.Remove(chest.Id);

        bool isFirstDay = tasks.Tasks is [];
        tasks.Tasks = Draw(player);
        if (isFirstDay) AddFinishedStageTask(tasks.Tasks);
    }

    /// <summary>Replaces tasks from earlier saves that no longer exist in the table. Finished ones stay finished.</summary>
    void ReplaceRemovedTasks(Player player, List<Quest> tasks)
    {
        var forgotten = tasks.FindAll(task => tables.Find<CQuestCommon>(task.cfgID) == null);
        tasks.RemoveAll(forgotten.Contains);
        foreach (var task in forgotten)
        {
            var existingTypes = tasks.Select(other => RowOf(other).QuestType).ToHashSet();
            if (PossibleTasks(player).FirstOrDefault(row => !existingTypes.Contains(row.QuestType)) is not { } row) return;

            tasks.Add(new() { cfgID = row.Id, curCnt = task.state == QuestStateGoOn ? 0 : row.Value, state = task.state });
        }
    }

    /// <summary>Claims finished tasks. Their rewards, and the contents of earned chests that now expire, are sent by mail.</summary>
    void SendUnclaimed(Player player, DayTasks tasks)
    {
        var done = tasks.Tasks.FindAll(task => task.state == QuestStateFinish);
        foreach (var task in done) tasks.Claim(task, RowOf(task).QuestPoint);

        bool isWeekOver = tasks.IsWeekOver(player.Time);
        var chests = tables.All<CQuestChest>()
            .Where(row => (isWeekOver || row.ChestType == DailyChestKind) && StateOf(tasks, row) == ChestStateFinish);
        List<Amount> prizes =
        [
            .. done.SelectMany(task => RowOf(task).RewardShow),
            .. chests.SelectMany(row => tables.GoodsOfReward(row.RewardId)),
        ];
        mail.SendUnclaimed(player, LetterArg.Text("Daily_Quest_Title"), prizes);
    }

    /// <summary>Draws tasks that ask for different deeds.</summary>
    List<Quest> Draw(Player player)
    {
        var rows = PossibleTasks(player).DistinctBy(row => row.QuestType).Take(TasksPerDay);
        return [.. rows.Select(row => new Quest { cfgID = row.Id })];
    }

    /// <summary>Returns the tasks that can be done at the player's stage, in random order.</summary>
    CQuestCommon[] PossibleTasks(Player player)
    {
        var possible = tables.All<CQuestCommon>().Where(row => player.Progress.Stage > row.UnlockLevel).ToArray();
        player.Random.Shuffle(possible);
        return possible;
    }

    /// <summary>Puts the task of winning stages first, already finished, because that is how the player has unlocked the tasks.</summary>
    void AddFinishedStageTask(List<Quest> tasks)
    {
        var row = tables.All<CQuestCommon>().First(row => row.QuestType == (int)Deed.StagesWon);
        tasks.RemoveAll(task => RowOf(task).QuestType == row.QuestType);
        tasks.Insert(0, new() { cfgID = row.Id, curCnt = row.Value, state = QuestStateFinish });
        if (tasks.Count > TasksPerDay) tasks.RemoveAt(TasksPerDay);
    }

    List<Chest> Chests(DayTasks tasks) =>
        [.. tables.All<CQuestChest>().Select(row => new Chest { chestId = row.Id, state = StateOf(tasks, row) })];

    int CountReady(DayTasks tasks) => Chests(tasks).Count(chest => chest.state == ChestStateFinish);

    static DailyChestType StateOf(DayTasks tasks, CQuestChest row)
    {
        if (tasks.OpenedChests.Contains(row.Id)) return ChestStateReward;

        int points = row.ChestType == DailyChestKind ? tasks.PointsOfDay : tasks.PointsOfWeek;
        return points >= row.NeedQuestPoint ? ChestStateFinish : ChestStateGoOn;
    }
}

/// <summary>It is midnight in the player's time zone.</summary>
sealed record DayTasksEnd : PlayerEvent;

/// <summary>The tasks of the player's own day, which ends at midnight local time. Weeks begin on Mondays.</summary>
sealed class DayTasks
{
    const int DaysPerWeek = 7;

    /// <summary>Day number, counted from a Monday.</summary>
    int day;

    public List<Quest> Tasks { get; set; } = [];
    public int PointsOfDay { get; set; }
    public int PointsOfWeek { get; set; }
    public HashSet<int> OpenedChests { get; } = [];

    /// <summary>Returns the next midnight in local time, since this server runs on the player's own computer.</summary>
    public static DateTimeOffset MidnightAfter(DateTimeOffset now) => new(now.ToLocalTime().Date.AddDays(1));

    /// <summary>Returns the number of the player's local day.</summary>
    public static int DayAt(DateTimeOffset now) => DateOnly.FromDateTime(now.ToLocalTime().Date).DayNumber;

    /// <summary>Ends the current day before midnight.</summary>
    public void EndDay() => day--;

    /// <summary>A player who has travelled west has the same day again. It ends at the next midnight there, not a day later.</summary>
    public void Follow(DateTimeOffset now) => day = Math.Min(day, DayAt(now));

    /// <summary>The points of a claimed task count for both the day and the week.</summary>
    public void Claim(Quest task, int points)
    {
        task.state = QuestStateReward;
        PointsOfDay += points;
        PointsOfWeek += points;
    }

    public bool IsOver(DateTimeOffset now) => DayAt(now) > day;

    public bool IsWeekOver(DateTimeOffset now) => DayAt(now) / DaysPerWeek != day / DaysPerWeek;

    public void BeginDay(DateTimeOffset now)
    {
        PointsOfDay = 0;
        if (IsWeekOver(now))
        {
            PointsOfWeek = 0;
            OpenedChests.Clear();
        }

        day = DayAt(now);
    }
}

static class DayTaskSection
{
    extension(Player player)
    {
        public DayTasks DayTasks => player.Section<DayTasks>();
    }
}
