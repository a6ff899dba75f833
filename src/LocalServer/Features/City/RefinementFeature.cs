namespace LocalServer;

/// <summary>A technology at its last level can be refined: three tasks unlock a permanent bonus.</summary>
sealed class RefinementFeature(TableSet tables, AssetFeature assets, TechFeature techs, PropertyFeature properties)
{
    const string UnlockKey = "Unlock_Comminution";

    public TechQuest Describe(Player player)
    {
        UpdateTasks(player);
        return new() { data = [.. Begun(player).Select(ToData)] };

        TechQuestData ToData(CR8TechLapping row)
        {
            var tasks = TasksOf(row).Select(task => Record(player, task));
            return new() { TechTp = row.Id, dq = [.. tasks] };
        }
    }

    public QuestTurnInAck HandIn(Player player, QuestTurnInReq request)
    {
        var err = Check(player, request.TechTp, request.id, TableSet.HandIn, out var task);
        if (err == ErrCodeSuccess) err = assets.TryPay(player, [.. TableSet.GoodsOf(task!)]);
        if (err == ErrCodeSuccess) Finish(player, task!);
        return new() { err = err, cfgId = (int)request.id };
    }

    /// <summary>The heroes have to be in the order of the conditions. The player keeps them.</summary>
    public QuestInviteAck Invite(Player player, QuestInviteReq request)
    {
        var err = Check(player, request.TechTp, request.id, TableSet.InviteHeroes, out var task);
        if (err == ErrCodeSuccess) err = CheckHeroes(player, TableSet.ConditionsOf(task!), request.heroId);
        if (err == ErrCodeSuccess) Finish(player, task!);
        return new() { err = err, TechTp = request.TechTp };
    }

    public TechLappingActiveAck Refine(Player player, TechLappingActiveReq request)
    {
        int type = request.TechTp;
        if (!player.IsOpen(UnlockKey) || Begun(player).FirstOrDefault(row => row.Id == type) is not { } refined)
            return ErrCodeTechLapping;
        if (player.Refinements.Refined.Contains(type)) return ErrCodeTechLappingActived;
        if (!TasksOf(refined).All(task => player.Refinements.Finished.Contains(task.Id))) return ErrCodeTechLappingQuest;

        player.Refinements.Refined.Add(type);
        properties.Refresh(player);
        return new() { techData = techs.Record(player, type) };
    }

    /// <summary>Updates the unfinished tasks that count deeds, and sends them to the client.</summary>
    public void Announce(Player player) => UpdateTasks(player).ForEach(task => Notify(player, task));

    public void OnResearchDone(Player player, ResearchDone done)
    {
        foreach (var task in Begun(player).Where(row => row.Id == done.Type).SelectMany(TasksOf))
            Notify(player, task);
    }

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        foreach (var row in player.Refinements.Refined.Select(tables.Find<CR8TechLapping>).OfType<CR8TechLapping>())
        {
            foreach (var (property, value) in row.AddBuffProperty.Zip(row.AddBuffPropertyValue))
                sum.Add(property, value);
        }
    }

    static bool CountsDeeds(CR8TechLappingTask task) => task.QuestType is not (TableSet.InviteHeroes or TableSet.HandIn);

    static long Progress(Player player, CR8TechLappingTask task) =>
        CountsDeeds(task) ? Math.Min(task.Count, player.Eras.Tallies.GetValueOrDefault((Deed)task.QuestType)) : 0;

    static R8Quest Record(Player player, CR8TechLappingTask task) => new()
    {
        id = task.Id,
        cfgID = task.Id,
        status = Progress(player, task),
        state = player.Refinements.Finished.Contains(task.Id) ? QuestStateFinish : QuestStateGoOn,
    };

    static void Notify(Player player, CR8TechLappingTask task) =>
        player.Send(new TechQuestChangeNtf { techTp = task.IndexId, quest = Record(player, task).ToChange() });

    static void Finish(Player player, CR8TechLappingTask task)
    {
        player.Refinements.Finished.Add(task.Id);
        Notify(player, task);
    }

    /// <summary>Returns the refinements whose technology has reached its last level.</summary>
    IEnumerable<CR8TechLapping> Begun(Player player)
    {
        return tables.All<CR8TechLapping>().Where(row => IsAtLastLevel(row.Id));

        bool IsAtLastLevel(int type)
        {
            int level = player.Techs.LevelOf(type);
            return tables.All<CR8Tech>().Where(step => step.Type == type).All(step => step.Level <= level);
        }
    }

    IEnumerable<CR8TechLappingTask> TasksOf(CR8TechLapping row) => row.Quest.Select(tables.Get<CR8TechLappingTask>);

    /// <summary>Finishes tasks that have reached their goal, and returns all tasks counting deeds that were unfinished until now.</summary>
    List<CR8TechLappingTask> UpdateTasks(Player player)
    {
        var finished = player.Refinements.Finished;
        var counting = Begun(player).SelectMany(TasksOf).Where(CountsDeeds);
        var open = counting.Where(task => !finished.Contains(task.Id)).ToList();
        finished.UnionWith(open.Where(task => Progress(player, task) >= task.Count).Select(task => task.Id));
        return open;
    }

    ErrCode Check(Player player, int type, long id, int questType, out CR8TechLappingTask? task)
    {
        task = Begun(player).Where(row => row.Id == type).SelectMany(TasksOf)
            .FirstOrDefault(row => row.Id == id && row.QuestType == questType);
        if (!player.IsOpen(UnlockKey)) return ErrCodeTechLapping;
        if (task == null) return ErrCodeTechLappingQuest;
        if (player.Refinements.Finished.Contains(task.Id)) return ErrCodeTechLappingQuestFinish;
        return ErrCodeSuccess;
    }

    ErrCode CheckHeroes(Player player, List<HeroCondition> conditions, List<long> ids)
    {
        if (ids.Distinct().Count() < ids.Count) return ErrCodeTechLappingHeroDup;

        var heroes = player.Heroes.FindAll(ids).ToList();
        if (heroes.Count != conditions.Count) return ErrCodeTechLappingHero;
        return heroes.Zip(conditions).All(pair => tables.Meets(tables.Get<CR8Hero>(pair.First.cfgId), pair.Second))
            ? ErrCodeSuccess
            : ErrCodeTechLappingHeroType;
    }
}

sealed class Refinements
{
    /// <summary>Finished tasks, by the id of their row.</summary>
    public HashSet<int> Finished { get; } = [];

    /// <summary>Refined technologies, by type.</summary>
    public HashSet<int> Refined { get; } = [];
}

static class RefinementSection
{
    extension(Player player)
    {
        public Refinements Refinements => player.Section<Refinements>();
    }
}
