namespace Game.Data;

/// <summary>The chapters of the chronicle, of all seasons, with their rewards and events.</summary>
public sealed class ChronicleGameData : SessionIns<ChronicleGameData>
{
    public Dictionary<int, ChronicleDatas> chronicleData = [];

    /// <summary>Rewards for ranges of ranks, by reward group.</summary>
    public Dictionary<int, List<RewardItemPopData>> chroincleRewardDats = [];

    /// <summary>The chapter that lists an event, by the event's id.</summary>
    public Dictionary<int, ChronicleDatas> chronicleEventData = [];

    public Dictionary<int, List<CEvent>> eventTpeDic = [];

    public void InitData()
    {
        UnInitData();
        chroincleRewardDats = CH<CChronicleReward>.RawList().GroupBy(row => row.GroupId)
            .ToDictionary(group => group.Key, group => group.Select(ToRankReward).OfType<RewardItemPopData>().ToList());
        eventTpeDic = CH<CEvent>.RawList().GroupBy(row => row.EventType).ToDictionary(group => group.Key, group => group.ToList());

        foreach (var row in CH<CChronicle>.RawList())
        {
            UpdateChronicleData(row.Id, process: 0, status: 0, lastTime: -1, finishTime: -1, taskState: 0);
            if (row.EventId.Count > 0) chroincleRewardDats.TryAdd(row.RewardId, [new()]);
            foreach (int eventId in row.EventId) chronicleEventData[eventId] = chronicleData[row.Id];
        }
    }

    public void UnInitData()
    {
        chronicleData = [];
        chroincleRewardDats = [];
        chronicleEventData = [];
        eventTpeDic = [];
    }

    public void UpdateChronicleData(ServerHistory history) => UpdateChronicleData(
        history.ServerHistotyCfgId, history.Porcess, history.RewardStatus, history.LastTime, history.FinishTime,
        history.ServerHistoryStatus);

    public void UpdateChronicleData(int cfgId, int process, int status, long lastTime, long finishTime, int taskState)
    {
        if (Unknown.RowOrReport<CChronicle>(cfgId) == null) return;

        chronicleData.GetOrAdd(cfgId).UpdateData(cfgId, process, status, lastTime, finishTime, taskState);
    }

    /// <summary>The best ranks first; null for an unknown group.</summary>
    public List<RewardItemPopData>? GetRewardsByGroupId(int groupId) =>
        chroincleRewardDats.GetValueOrDefault(groupId)?.OrderBy(bracket => bracket.minRank).ToList();

    public RewardItemPopData? GetFirstRankReward(int groupId) => GetRewardsByGroupId(groupId)?.FirstOrDefault();

    /// <summary>The chapters of the current season, in the order of their ids.</summary>
    public List<ChronicleDatas> GetShowData() =>
        [.. chronicleData.Values.Where(chapter => chapter.cfg?.SeasonId == LSeason.I.SeasonId).OrderBy(chapter => chapter.cfgId)];

    static RewardItemPopData? ToRankReward(CChronicleReward row)
    {
        if (row.RankOrder is not [var first, var last, ..]) return null;
        if (!int.TryParse(first, out int best) || !int.TryParse(last, out int worst)) return null;

        return new(best, worst, CH<CReward>.I(row.RewardId)?.View);
    }
}
