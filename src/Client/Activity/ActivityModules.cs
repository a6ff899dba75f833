namespace Logic;

// The small modules. Those with more to do have files of their own.

/// <summary>A gift for each day on which the player comes.</summary>
public sealed class ActivityServenDaysSignInModule : ActivityModule
{
    /// <summary>Today's place among them, from 1.</summary>
    public int loginDays => Data.GetActvLoginById(ActId)?.loginDays ?? 0;

    /// <summary>Whether the gift of a day was claimed, for all days that are open.</summary>
    public IReadOnlyDictionary<int, bool> rewards => Data.GetActvLoginById(ActId)?.rewards ?? [];

    public IReadOnlyList<LoginAccCfg> cfgs => Data.GetActvLoginById(ActId)?.cfgs ?? [];

    public override int RedNum => rewards.Values.Count(isClaimed => !isClaimed);
}

/// <summary>Tasks that begin anew each day.</summary>
public sealed class ActivityDailyTaskModule : ActivityModule
{
    /// <summary>What was claimed stands last.</summary>
    public IReadOnlyList<ActvQuest> tasks { get; private set; } = [];

    public override int RedNum => tasks.Count(task => task.state == QuestStateFinish);

    public override void RefreshData()
    {
        tasks = [.. (Data.GetActvDailyTasksById(ActId)?.aq ?? []).OrderBy(task => task.state == QuestStateReward)];
        Data.SetResetState(false);
    }
}

public sealed class ActivityDailyTaskBannerModule : ActivityBannerModule
{
    /// <summary>1: the tasks begin anew each day.</summary>
    public int ResetType => Data.GetActvDailyTasksById(ActId)?.resetType ?? 0;
}

/// <summary>The players in the order of their stages.</summary>
public sealed class ActivityPassLevelRankModule : ActivityModule
{
    const int OnPodium = 3;

    public IReadOnlyList<RankItem> Top3RanksItems => [.. Items.Take(OnPodium)];

    public IReadOnlyList<RankItem> RanksItems => [.. Items.Skip(OnPodium)];

    List<RankItem> Items => Data.GetActvRankById(ActId)?.items ?? [];
}

/// <summary>The war for the throne. How it stands, <see cref="Game.Data.ThroneWarGameData"/> knows.</summary>
public sealed class ActivityThroneWarModule : ActivityModule;

/// <summary>Monsters on the map that bring gifts.</summary>
public sealed class ActivitySummonMonsterModule : ActivityModule;
