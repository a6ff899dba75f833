namespace Logic;

/// <summary>Five days of tasks, in groups. Claiming their rewards earns points that open a chest.</summary>
public sealed class ActivityKingRoadModule : ActivityModule
{
    const int LastDay = 5;

    Dictionary<int, CalendarQuestCfg> questCfg = [];
    ILookup<int, CalendarQuest> groups = Array.Empty<CalendarQuest>().ToLookup(_ => 0);

    ActvTmplCalendarNtf? Notice => Data.GetActvCalendarById(ActId);

    /// <summary>The current day of the event, starting at 1. Values below 1 in the notice stand for the last day.</summary>
    public int curDay => Notice?.day switch
    {
        null => 1,
        < 1 => LastDay,
        var day => day.Value,
    };

    public int score => Notice?.score ?? 0;

    /// <summary>Number of rewards that can be claimed up to today, including the chest once the event has ended.</summary>
    public override int RedNum
    {
        get
        {
            int finished = groups.Where(group => DayOf(group.Key) <= curDay).Sum(group => group.Count(IsFinished));
            return IsChestClaimable ? finished + 1 : finished;
        }
    }

    bool IsChestClaimable
    {
        get
        {
            if (ActivityMgr.I.GetActivityById(ActId) is not { Brief.CurrentState: ActivityState.End } road) return false;
            return Notice?.cc is { rewarded: false } && score >= road.FinalRewardPoint;
        }
    }

    public CalendarQuestCfg? GetCalendarQuestCfg(int cfgId) => questCfg.GetValueOrDefault(cfgId);

    /// <summary>The groups of a day, in their order.</summary>
    public IReadOnlyList<CalendarStageCfg> GetCalendarStageCfgByStage(int day) =>
        Notice?.stageCfg.FindAll(group => group.stageID == day) ?? [];

    /// <param name="stageID2">The day times 100, plus the number of the group, starting at 1.</param>
    public IEnumerable<CalendarQuest> GetStageData(int stageID2) => groups[stageID2];

    /// <summary>Whether the task's reward can be claimed, because the task is done or the reward is free.</summary>
    public bool IsFinished(CalendarQuest quest)
    {
        bool isGift = GetCalendarQuestCfg(quest.cfgID) is { IsDiamondPayingQuest: true, currentPrice: 0 };
        return quest.state == QuestStateFinish || isGift && quest.state == QuestStateGoOn;
    }

    public override void RefreshData()
    {
        if (Notice == null) return;

        questCfg = Notice.questCfg.ToDictionary(row => row.cfgID);
        groups = Notice.cq.Where(quest => questCfg.ContainsKey(quest.cfgID)).ToLookup(quest => questCfg[quest.cfgID].stageID2);
    }

    static int DayOf(int stageID2) => stageID2 / 100;
}

public sealed class ActivityKingRoadBannerModule : ActivityBannerModule
{
    public bool IsRewarded => Data.GetActvCalendarById(ActId)?.cc?.rewarded == true;

    /// <summary>The points that the player has gathered for the chest.</summary>
    public int ChestCount => Data.GetActvCalendarById(ActId)?.score ?? 0;
}
