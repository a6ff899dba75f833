using Cfg;

namespace LocalServer;

/// <summary>
/// The eras and their tasks. A finished task is in state "Reward" until it is claimed, and then in state "Finish".
/// Deeds from earlier eras count, too.
/// The chapter page shows the same tasks, but uses the two states the other way round: "Finish" until the task is claimed, then "Reward".
/// </summary>
sealed class EraFeature(TableSet tables, AssetFeature assets, RefinementFeature refinements, DeedFeature deeds)
{
    /// <summary>The window of this era has no claim buttons, so its tasks are claimed automatically.</summary>
    const int FirstEra = 0;

    public QuestInfoAck Describe(Player player, QuestInfoReq request)
    {
        UpdateTasks(player);
        var chapter = new ChapterQuestInfo { curChapterID = ChapterOf(player), isUnlock = true, chapterQuests = ChapterTasks(player) };
        var answer = new QuestInfoAck { cqInfo = chapter, eraInfo = Record(player), tq = refinements.Describe(player) };
        player.Raise(new DescribingTasks(answer));
        return answer;
    }

    public ChapterQuestUnlockAck Unlock(Player player, ChapterQuestUnlockReq request) =>
        new() { chapterID = ChapterOf(player), chapterQuests = ChapterTasks(player), eraInfo = Record(player) };

    /// <summary>The client believes that a task is finished, but the server's own count decides.</summary>
    public AdventureQuestSyncAck Confirm(Player player, AdventureQuestSyncReq request)
    {
        if (Find(player, request.questId) is not { } task) return ErrCodeHasNoSuchQuest;

        Notify(player, task);
        return new();
    }

    public ChapterQuestRewardAck Claim(Player player, ChapterQuestRewardReq request)
    {
        if (Find(player, request.cfgID) is not { } task) return ErrCodeHasNoSuchQuest;
        if (task.state == QuestStateGoOn) return ErrCodeQuestCanNotAward;
        if (task.state == QuestStateFinish) return ErrCodeQuestIsRewarded;

        Pay(player, task);
        Notify(player, task);
        return new();
    }

    public EraLevelUpAck LevelUp(Player player, EraLevelUpReq request)
    {
        if (tables.Find<CChapterReward>(player.Progress.Era + 1) is not { } next) return ErrCodeHasFinishAllChapter;
        if (Tasks(player).Exists(task => task.state != QuestStateFinish)) return ErrCodeCanNotRewardChapter;

        Enter(player, next);
        SendChapter(player);
        return new() { eraID = next.Id, eraInfo = Record(player) };
    }

    /// <summary>
    /// Another way into the next era, which also claims all finished tasks. The last chapter can be ended too, though none follows.
    /// </summary>
    public ChapterRewardAck EndChapter(Player player, ChapterRewardReq request)
    {
        if (player.Eras.IsLastEnded) return ErrCodeHasFinishAllChapter;

        var tasks = Tasks(player);
        if (tasks.Exists(task => task.state == QuestStateGoOn)) return ErrCodeCanNotRewardChapter;

        foreach (var task in tasks.Where(task => task.state == QuestStateReward)) Pay(player, task);
        if (tables.Find<CChapterReward>(player.Progress.Era + 1) is { } next)
        {
            Enter(player, next);
        }
        else
        {
            player.Eras.IsLastEnded = true;
            Grant(player, RewardConst.Chapter);
        }

        player.Send(new EraLevelUpAck { eraID = player.Progress.Era, eraInfo = Record(player) });
        return new() { chapterID = ChapterOf(player), chapterQuests = ChapterTasks(player) };
    }

    /// <summary>
    /// Moves the player to a chapter, even to an earlier one. All deeds are counted from zero, and the tasks and free gifts of the eras can
    /// be claimed again.
    /// </summary>
    public void RestartAtChapter(Player player, CChapterReward chapter)
    {
        player.Eras.Clear();
        player.Progress.Era = chapter.Id;
        RecordReachedEra(player);
        player.Board().SendCells();
        player.Raise(new EraReached(chapter.Id));

        player.Send(Describe(player, new()));
        player.Send(new EraLevelUpAck { eraID = chapter.Id, eraInfo = Record(player) });
    }

    /// <summary>Marks all tasks of the era as finished, so that they can be claimed.</summary>
    public void MakeAllClaimable(Player player)
    {
        var open = Tasks(player).FindAll(task => task.state == QuestStateGoOn);
        foreach (var task in open) MakeClaimable(player, task, tables.Get<CChapterQuest>(task.cfgID));
        Notify(player, open);
    }

    /// <summary>A new player, or one who starts at a later stage, has reached eras without any event being raised.</summary>
    public void OnLoggedIn(Player player, LoggedIn _) => RecordReachedEra(player);

    public void OnHeroJoined(Player player, HeroJoined joined) => Announce(player);

    public void OnDeed(Player player, DeedDone done)
    {
        player.Eras.Tallies.Increase(done.Deed, done.Times);
        AnnounceAll(player);
    }

    /// <summary>
    /// Soldiers of the merge field count here like those on the board, but don't raise <see cref="DeedDone"/>: a visit never costs any gold
    /// in the end, so players would get event rewards for nothing.
    /// </summary>
    public void OnFieldSoldiers(Player player, FieldSoldiersMade soldiers)
    {
        if (soldiers is { Bought: 0, Merged: 0 }) return;

        player.Eras.Tallies.Increase(Deed.Draws, soldiers.Bought);
        player.Eras.Tallies.Increase(Deed.Merges, soldiers.Merged);
        AnnounceAll(player);
    }

    /// <summary>Chapters are numbered from 1. The number after the last one means that it has ended.</summary>
    static int ChapterOf(Player player) => Math.Max(1, player.Progress.Era) + (player.Eras.IsLastEnded ? 1 : 0);

    static QuestState ChapterStateOf(QuestState state) => state switch
    {
        QuestStateFinish => QuestStateReward,
        QuestStateReward => QuestStateFinish,
        _ => state,
    };

    /// <summary>
    /// The notice uses the states of the era, so the chapter's own list is sent as well once a task is no longer in progress.
    /// </summary>
    void Notify(Player player, params List<R8Quest> tasks)
    {
        foreach (var task in tasks) player.Send(task.ToChange());
        if (tasks.Exists(task => task.state != QuestStateGoOn)) SendChapter(player);
    }

    void SendChapter(Player player) => player.Send(Unlock(player, new()));

    void Enter(Player player, CChapterReward next)
    {
        player.Progress.Era = next.Id;
        RecordReachedEra(player);
        Grant(player, RewardConst.Chapter);
        UpdateTasks(player);
        player.Board().SendCells();
        player.Raise(new EraReached(next.Id));
    }

    /// <summary>Records when the player has reached each era. From then on, its gift and its packs are available.</summary>
    static void RecordReachedEra(Player player)
    {
        var reached = player.Eras.Reached;
        while (reached.Count <= player.Progress.Era)
        {
            // A player who reaches the era again may already have bought some of its packs.
            var packs = player.Tables.Find<CChapterReward>(reached.Count)?.GiftId ?? [];
            reached.Add(new()
            {
                ID = reached.Count,
                time = (int)player.Now.ToUnixTimeSeconds(),
                claimed = [.. packs.Where(player.GiftHistory.Purchases.ContainsKey)],
            });
        }
    }

    public EraInfo Record(Player player) =>
        new EraInfo { curID = player.Progress.Era, list = player.Eras.Reached, chapterQuests = Tasks(player) }.Copy();

    R8Quest? Find(Player player, int rowId) => Tasks(player).Find(task => task.cfgID == rowId);

    List<R8Quest> Tasks(Player player)
    {
        var rows = tables.All<CChapterQuest>().Where(row => row.ChapterID == player.Progress.Era);
        return [.. rows.Select(row => player.Eras.Task(row.Id))];
    }

    List<R8Quest> ChapterTasks(Player player) => Tasks(player).ConvertAll(task =>
    {
        var shown = task.Copy();
        shown.state = ChapterStateOf(task.state);
        return shown;
    });

    void AnnounceAll(Player player)
    {
        Announce(player);
        refinements.Announce(player);
    }

    void Announce(Player player) => Notify(player, UpdateTasks(player));

    /// <summary>Updates the tasks in progress, and returns those that have changed.</summary>
    List<R8Quest> UpdateTasks(Player player) => Tasks(player).FindAll(task => Advance(player, task));

    bool Advance(Player player, R8Quest task)
    {
        if (task.state != QuestStateGoOn) return false;

        var row = tables.Get<CChapterQuest>(task.cfgID);
        long progress = Math.Min(ProgressOf(player, row), row.Count);
        bool isDone = progress == row.Count;
        if (progress <= task.status && !isDone) return false;

        task.status = progress;
        if (isDone) MakeClaimable(player, task, row);
        return true;
    }

    void MakeClaimable(Player player, R8Quest task, CChapterQuest row)
    {
        task.status = row.Count;
        task.state = QuestStateReward;
        if (row.ChapterID == FirstEra) Pay(player, task);
    }

    long ProgressOf(Player player, CChapterQuest row) => (EraGoal)row.QuestType switch
    {
        EraGoal.Stage => player.Progress.Stage,
        EraGoal.HeroesAtLevel => player.Heroes.All.Count(hero => hero.level >= row.Params[0]),
        EraGoal.CastleLevel => player.Techs.CastleLevel,
        EraGoal.Drills => player.Techs.Levels.Where(tech => tech.Key != TechType.Castle).Sum(tech => tech.Value - 1),

        // After the last research, only training is left to speed up. The era must not depend on that.
        (EraGoal)Deed.SpeedUps when deeds.IsOver(player, Deed.Research) => row.Count,
        var counted => player.Eras.Tallies.GetValueOrDefault((Deed)counted),
    };

    void Pay(Player player, R8Quest task)
    {
        task.state = QuestStateFinish;
        var row = tables.Get<CChapterQuest>(task.cfgID);
        Grant(player, row.RewardId);
        if (row.DragonEXP > 0) player.Raise(new DragonFed(row.DragonEXP));
    }

    void Grant(Player player, int rewardId) => assets.Grant(player, [.. tables.Find<CReward>(rewardId)?.Rewards() ?? []]);
}

/// <summary>All tasks are being listed for the player. Each feature adds its own.</summary>
sealed record DescribingTasks(QuestInfoAck Answer) : PlayerEvent;

/// <summary>Types of tasks that depend on the player's current state. All others count deeds.</summary>
enum EraGoal
{
    Stage = 101,
    HeroesAtLevel = 201,
    Drills = 304,
    CastleLevel = 801,
}

sealed class Eras
{
    readonly Dictionary<int, R8Quest> tasks = [];

    public List<EraItem> Reached { get; } = [];
    public Dictionary<Deed, long> Tallies { get; } = [];

    /// <summary>The last chapter's reward has been claimed.</summary>
    public bool IsLastEnded { get; set; }

    public void Clear()
    {
        tasks.Clear();
        Reached.Clear();
        Tallies.Clear();
        IsLastEnded = false;
    }

    public R8Quest Task(int rowId) => tasks.GetOrAdd(rowId, row => new() { id = row, cfgID = row, questType = QuestTypeMain });
}

/// <summary>The player has reached this era.</summary>
sealed record EraReached(int Era) : PlayerEvent;

static class EraSection
{
    extension(Player player)
    {
        public Eras Eras => player.Section<Eras>();
    }
}
