namespace Logic;

/// <summary>Tasks of five days, in groups, whose points open a chest.</summary>
public sealed class ActivityKingRoadModule : ActivityModule
{
    const int LastDay = 5;

    Dictionary<int, CalendarQuestCfg> questCfg = [];
    ILookup<int, CalendarQuest> groups = Array.Empty<CalendarQuest>().ToLookup(_ => 0);

    ActvTmplCalendarNtf? Notice => Data.GetActvCalendarById(ActId);

    /// <summary>Today's day of the road, from 1. Below 1 the notice means the last.</summary>
    public int curDay => Notice?.day switch
    {
        null => 1,
        < 1 => LastDay,
        var day => day.Value,
    };

    public int score => Notice?.score ?? 0;

    /// <summary>All that can be taken up to today, and the chest when the road has ended.</summary>
    public override int RedNum
    {
        get
        {
            int finished = groups.Where(group => DayOf(group.Key) <= curDay).Sum(group => group.Count(IsFinished));
            return IsChestWaiting ? finished + 1 : finished;
        }
    }

    bool IsChestWaiting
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

    /// <param name="stageID2">The day times 100 and the group, from 1.</param>
    public IEnumerable<CalendarQuest> GetStageData(int stageID2) => groups[stageID2];

    /// <summary>Whether the player can claim the task's reward now: it is done, or a gift.</summary>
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
