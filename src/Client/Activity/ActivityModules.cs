namespace Logic;

// The small modules. Larger ones have their own files.

/// <summary>Each day on which the player is online unlocks the next gift.</summary>
public sealed class ActivityServenDaysSignInModule : ActivityModule
{
    /// <summary>How many gifts the player has unlocked.</summary>
    public int loginDays => Data.GetActvLoginById(ActId)?.loginDays ?? 0;

    /// <summary>Whether the gift of each day was claimed. Only contains the days reached so far.</summary>
    public IReadOnlyDictionary<int, bool> rewards => Data.GetActvLoginById(ActId)?.rewards ?? [];

    public IReadOnlyList<LoginAccCfg> cfgs => Data.GetActvLoginById(ActId)?.cfgs ?? [];

    public override int RedNum => rewards.Values.Count(isClaimed => !isClaimed);
}

/// <summary>Tasks that are reset every day.</summary>
public sealed class ActivityDailyTaskModule : ActivityModule
{
    /// <summary>Claimed tasks come last.</summary>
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
    /// <summary>1 if the tasks are reset every day.</summary>
    public int ResetType => Data.GetActvDailyTasksById(ActId)?.resetType ?? 0;
}

/// <summary>Ranking of the players by stages won during the event.</summary>
public sealed class ActivityPassLevelRankModule : ActivityModule
{
    const int PodiumSize = 3;

    public IReadOnlyList<RankItem> Top3RanksItems => [.. Items.Take(PodiumSize)];

    public IReadOnlyList<RankItem> RanksItems => [.. Items.Skip(PodiumSize)];

    List<RankItem> Items => Data.GetActvRankById(ActId)?.items ?? [];
}

/// <summary>The war for the throne. Its state is in <see cref="Game.Data.ThroneWarGameData"/>.</summary>
public sealed class ActivityThroneWarModule : ActivityModule;

/// <summary>Gifts for defeating monsters on the map.</summary>
public sealed class ActivitySummonMonsterModule : ActivityModule;
