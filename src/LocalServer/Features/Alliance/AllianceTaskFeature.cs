namespace LocalServer;

/// <summary>The members' daily tasks. Claiming a finished task earns points, which open daily and weekly chests.</summary>
sealed class AllianceTaskFeature(
    TableSet tables, AllianceBookFeature book, AssetFeature assets, MailFeature mail, DeedFeature deeds)
{
    public void OnLoggedIn(Player player, LoggedIn _) => CatchUp(player);

    public void OnDescribing(Player player, DescribingTasks describing)
    {
        CatchUp(player);
        var tasks = player.AllianceTasks;
        var chests = tables.All<CNewQuestChest>().Select(chest => new Chest { chestId = chest.Id, state = StateOf(tasks, chest) });
        describing.Answer.dqinfo = new DailyQuestInfo
        {
            dailyQuests = [.. TasksOf(player).Select(row => Describe(player, row))],
            dailyIntegral = tasks.Points[Period.DayKind],
            weekendIntegral = tasks.Points[Period.WeekKind],
            chests = [.. chests],
        };
    }

    public DailyQuestRewardAck Claim(Player player, DailyQuestRewardReq request)
    {
        if (book.AllianceIdOf(player.Id) == 0) return ErrCodePlayerNotInUnion;

        CatchUp(player);
        var tasks = player.AllianceTasks;
        if (TasksOf(player).FirstOrDefault(task => task.Id == request.cfgID) is not { } row) return ErrCodeHasNoSuchQuest;
        if (tasks.Claimed.Contains(row.Id)) return ErrCodeQuestIsRewarded;
        if (ProgressOf(player, row) < row.Count) return ErrCodeQuestCanNotAward;

        CNewQuestChest[] closed = [.. tables.All<CNewQuestChest>().Where(IsClosed)];
        tasks.Claim(row);

        Notify(player, row);
        foreach (var chest in closed.Where(chest => !IsClosed(chest))) Notify(player, chest);
        return new();

        bool IsClosed(CNewQuestChest chest) => StateOf(tasks, chest) == DailyChestType.ChestStateGoOn;
    }

    public ChestRewardAck Open(Player player, ChestRewardReq request)
    {
        if (tables.Find<CNewQuestChest>(request.cfgID) is not { } chest) return ErrCodeWrongParam;

        CatchUp(player);
        var tasks = player.AllianceTasks;
        if (StateOf(tasks, chest) != DailyChestType.ChestStateFinish) return ErrCodeQuestCanNotAward;

        tasks.Opened[chest.ChestType].Add(chest.Id);
        Notify(player, chest);
        return new() { assets = [.. assets.Grant(player, tables.GoodsOfReward(chest.RewardId))] };
    }

    public void OnDeed(Player player, DeedDone done)
    {
        CatchUp(player);
        var tasks = player.AllianceTasks;
        long before = tasks.Tallies.GetValueOrDefault(done.Deed);
        tasks.Tallies[done.Deed] = before + done.Times;
        if (book.AllianceIdOf(player.Id) == 0) return;

        foreach (var row in TasksOf(player))
            if ((Deed)row.QuestType == done.Deed && before < row.Count) Notify(player, row);
    }

    /// <summary>Sends unclaimed chests immediately, because the player may not be in an alliance when the day ends.</summary>
    public void OnLeaving(Player player, LeavingAlliance _)
    {
        CatchUp(player);
        SendUnclaimed(player, isOver: _ => true);
    }

    /// <summary>If a day or week has ended, mails members the earned chests they haven't opened, and begins the next one.</summary>
    void CatchUp(Player player)
    {
        var tasks = player.AllianceTasks;
        var newPeriods = tasks.NewPeriods(player);
        if (newPeriods is not [] && book.AllianceIdOf(player.Id) != 0)
            SendUnclaimed(player, chest => newPeriods.Exists(period => period.Kind == chest.ChestType));

        tasks.Begin(newPeriods, player.Progress.Stage);
    }

    /// <summary>Claims all finished tasks, and mails the rewards of the earned chests that <paramref name="isOver"/> selects.</summary>
    void SendUnclaimed(Player player, Predicate<CNewQuestChest> isOver)
    {
        var tasks = player.AllianceTasks;
        foreach (var row in TasksOf(player).Where(row => Describe(player, row).state == QuestStateFinish).ToArray())
            tasks.Claim(row);

        CNewQuestChest[] earned =
            [.. tables.All<CNewQuestChest>().Where(chest => StateOf(tasks, chest) == DailyChestType.ChestStateFinish && isOver(chest))];
        foreach (var chest in earned) tasks.Opened[chest.ChestType].Add(chest.Id);

        var prizes = earned.SelectMany(chest => tables.GoodsOfReward(chest.RewardId));
        mail.SendUnclaimed(player, LetterArg.Text("Quest_tab_alliance"), prizes);
    }

    /// <summary>Returns the player's tasks: for each place in the list, the latest one that was unlocked when their day began.</summary>
    IEnumerable<CNewQuestCommon> TasksOf(Player player) => tables.All<CNewQuestCommon>()
        .Where(row => player.AllianceTasks.StageOfDay > row.UnlockLevel)
        .GroupBy(row => row.Sortord, (_, rows) => rows.MaxBy(row => row.UnlockLevel)!);

    void Notify(Player player, CNewQuestCommon row) => player.Send(Describe(player, row).ToChange());

    static void Notify(Player player, CNewQuestChest chest) =>
        player.Send(new ChestChangeNtf { chestId = chest.Id, state = StateOf(player.AllianceTasks, chest) });

    R8Quest Describe(Player player, CNewQuestCommon row)
    {
        long progress = ProgressOf(player, row);
        var state = QuestState.Of(isClaimed: player.AllianceTasks.Claimed.Contains(row.Id), isDone: progress >= row.Count);
        return new() { id = row.Id, cfgID = row.Id, questType = QuestTypeDaily, status = progress, state = state };
    }

    /// <summary>
    /// A task counts as done if the player has nothing left to do for it, such as donating when all technologies are complete.
    /// </summary>
    long ProgressOf(Player player, CNewQuestCommon row)
    {
        var deed = (Deed)row.QuestType;
        return deeds.IsOver(player, deed) ? row.Count : Math.Min(player.AllianceTasks.Tallies.GetValueOrDefault(deed), row.Count);
    }

    static DailyChestType StateOf(AllianceTasks tasks, CNewQuestChest chest) =>
        tasks.Opened[chest.ChestType].Contains(chest.Id) ? DailyChestType.ChestStateReward
        : tasks.Points[chest.ChestType] >= chest.NeedQuestPoint ? DailyChestType.ChestStateFinish
        : DailyChestType.ChestStateGoOn;
}

/// <summary>The player's progress with the daily tasks, and their points for the day and the week.</summary>
sealed class AllianceTasks
{
    /// <summary>
    /// The day and the week to which the other values belong. The key is the kind of period, as for the points and the opened chests.
    /// </summary>
    public Dictionary<int, long> Periods { get; set; } = [];

    public Dictionary<int, int> Points { get; set; } = new() { [Period.DayKind] = 0, [Period.WeekKind] = 0 };
    public Dictionary<int, HashSet<int>> Opened { get; set; } = new() { [Period.DayKind] = [], [Period.WeekKind] = [] };
    public Dictionary<Deed, long> Tallies { get; set; } = [];
    public HashSet<int> Claimed { get; set; } = [];

    /// <summary>The player's stage when the day's tasks were chosen. It is kept, so that none is replaced while it is half done.</summary>
    public int StageOfDay { get; set; }

    /// <summary>
    /// Returns the current day and week if they have begun since the last update. A deed that is caught up on may belong to an earlier
    /// period, which isn't returned.
    /// </summary>
    public List<Period> NewPeriods(Player player)
    {
        List<Period> current = [Period.Daily(player), Period.Weekly(player)];
        return current.FindAll(period => Periods.GetValueOrDefault(period.Kind) < period.Number);
    }

    /// <summary>Returns everything that the player has done today, including deeds that no task asks for.</summary>
    public Dictionary<Deed, long> DoneToday(Player player) =>
        Periods.GetValueOrDefault(Period.DayKind) == Period.Daily(player).Number ? new(Tallies) : [];

    /// <summary>The points of a claimed task count for both the day and the week.</summary>
    public void Claim(CNewQuestCommon task)
    {
        Claimed.Add(task.Id);
        foreach (int period in Points.Keys) Points[period] += task.QuestPoint;
    }

    /// <summary>Resets everything that belongs to an earlier day or week.</summary>
    public void Begin(List<Period> periods, int stage)
    {
        foreach (var period in periods)
        {
            Periods[period.Kind] = period.Number;
            Points[period.Kind] = 0;
            Opened[period.Kind] = [];
            if (period.Kind != Period.DayKind) continue;

            Tallies.Clear();
            Claimed.Clear();
            StageOfDay = 0;
        }

        // It is 0 when a day has just begun, and in saves of earlier versions.
        if (StageOfDay == 0) StageOfDay = stage;
    }
}

static class AllianceTaskSection
{
    extension(Player player)
    {
        public AllianceTasks AllianceTasks => player.Section<AllianceTasks>();
    }
}
