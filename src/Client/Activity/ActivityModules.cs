namespace Logic;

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

/// <summary>Offers that take tokens and other goods.</summary>
public sealed class ActivityExchangeModule : ActivityModule
{
    /// <summary>The player's switch for the dot of this event; on unless it was turned off.</summary>
    public string RemindKey => $"{LPlayer.I.PlayerID}_{ActId}";

    public IReadOnlyList<ActvExchangeCfg> ExchangeList { get; private set; } = [];

    bool IsReminding => !GamePlayerPrefs.HasKey(RemindKey) || GamePlayerPrefs.GetBool(RemindKey);

    public override int RedNum => IsReminding ? ExchangeList.Count(offer => offer.State == ExchangeState.CanExchange) : 0;

    /// <summary>Weighs the offers against what the player has now.</summary>
    public override void RefreshData()
    {
        if (Data.GetActvExchangeById(ActId) is not { } notice) return;

        foreach (var offer in notice.cfgs)
        {
            offer.Cnt = notice.limits.Find(limit => limit.cfgID == offer.cfgID)?.cnt ?? 0;
            offer.ExchangeCnt = offer.needItems is [] ? 0 : (int)offer.needItems.Min(need => Owned(need) / need.val);
            offer.State = StateOf(offer);
        }

        ExchangeList = [.. notice.cfgs.OrderBy(offer => offer.cfgID)];
    }

    /// <summary>What won stages drop while an exchange is on, and how much of it the player has.</summary>
    public static TypIDVal? Tokens => ActivityMgr.I.Activities
        .SelectMany(activity => activity.Content.Modules)
        .OfType<ActivityExchangeModule>()
        .SelectMany(exchange => exchange.ExchangeList)
        .SelectMany(offer => offer.needItems)
        .Select(need => new TypIDVal { typ = need.typ, ID = need.ID, val = Owned(need) })
        .FirstOrDefault();

    /// <summary>How much the player has of what an offer takes.</summary>
    public static long Owned(TypIDVal need) => need.typ switch
    {
        "item" => PlayerAssetsMgr.I.GetItemCountByID(need.ID),
        "vm" => PlayerAssetsMgr.I.GetVMCount(need.ID),
        _ => 0,
    };

    static ExchangeState StateOf(ActvExchangeCfg offer)
    {
        bool isUsedUp = offer.limit > 0 && offer.Cnt >= offer.limit;
        if (isUsedUp) return ExchangeState.OutLimit;

        return offer.ExchangeCnt > 0 ? ExchangeState.CanExchange : ExchangeState.NoExchange;
    }
}

/// <summary>Presents for bought diamonds.</summary>
public sealed class ActivityAccumulativeRechargeModule : ActivityModule
{
    public int cumulative { get; private set; }

    /// <summary>The last step that was reached; -1 for none.</summary>
    public int stallNow { get; private set; } = -1;

    public IReadOnlyList<RechargeData> rewards { get; private set; } = [];

    public override int RedNum => rewards.Count(step => !step.isReward && cumulative >= step.cfg.gem);

    public override void RefreshData()
    {
        if (Data.GetActvRechargeById(ActId) is not { } notice) return;

        cumulative = notice.cumulative;
        stallNow = notice.cfg.FindLastIndex(step => step.gem <= cumulative);
        rewards = [.. notice.cfg.Select((step, index) => new RechargeData(step, IsClaimed(step), isCanGet: index == stallNow))];

        bool IsClaimed(RechargeCfg step) => notice.ri.Exists(claim => claim.cfgID == step.cfgID && claim.isReward);
    }
}

/// <summary>A step of the presents for bought diamonds.</summary>
/// <param name="isReward">Whether the reward was claimed.</param>
/// <param name="isCanGet">Whether it is the last that was reached.</param>
public sealed record RechargeData(RechargeCfg cfg, bool isReward, bool isCanGet);

public sealed class ActivityAccumulativeRechargeBannerModule : ActivityBannerModule
{
    public int DiamondCount => Data.GetActvRechargeById(ActId)?.cumulative ?? 0;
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
