namespace Game.Data;

/// <summary>The milestones of the whole server in a season, with their rewards and events.</summary>
public sealed class ChronicleGameData : SessionIns<ChronicleGameData>
{
    public Dictionary<int, ChronicleDatas> chronicleData = [];

    /// <summary>The bands of ranks, by reward group.</summary>
    public Dictionary<int, List<RewardItemPopData>> chroincleRewardDats = [];

    /// <summary>The milestone that lists an event, by the event's id.</summary>
    public Dictionary<int, ChronicleDatas> chronicleEventData = [];

    public Dictionary<int, List<CEvent>> eventTpeDic = [];

    public void InitData()
    {
        UnInitData();
        chroincleRewardDats = CH<CChronicleReward>.RawList().GroupBy(row => row.GroupId)
            .ToDictionary(group => group.Key, group => group.Select(BandOf).OfType<RewardItemPopData>().ToList());
        eventTpeDic = CH<CEvent>.RawList().GroupBy(row => row.EventType).ToDictionary(group => group.Key, group => group.ToList());

        foreach (var row in CH<CChronicle>.RawList())
        {
            UpdateChronicleData(row.Id, 0, 0, -1, -1, 0);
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

        chronicleData.TryAdd(cfgId, new());
        chronicleData[cfgId].UpdateData(cfgId, process, status, lastTime, finishTime, taskState);
    }

    /// <summary>The best ranks first; null for an unknown group.</summary>
    public List<RewardItemPopData>? GetRewardsByGroupId(int groupId) =>
        chroincleRewardDats.GetValueOrDefault(groupId)?.OrderBy(band => band.minRank).ToList();

    public RewardItemPopData? GetFirstRankReward(int groupId) => GetRewardsByGroupId(groupId)?.FirstOrDefault();

    /// <summary>The milestones of the current season, by id.</summary>
    public List<ChronicleDatas> GetShowData() =>
        [.. chronicleData.Values.Where(milestone => milestone.cfg?.SeasonId == LSeason.I.SeasonId).OrderBy(milestone => milestone.cfgId)];

    static RewardItemPopData? BandOf(CChronicleReward row) =>
        row.RankOrder is [var first, var last, ..] && int.TryParse(first, out int best) && int.TryParse(last, out int worst)
            ? new(best, worst, CH<CReward>.I(row.RewardId)?.View)
            : null;
}

public enum ChronicleStatusEnum { None, CanGet, HasGet, Fail, LevelNotEnough, Going }

public enum TaskChronicleStateEnum { None, Going, Achieve, TimeFail }

/// <summary>One milestone of the chronicle.</summary>
public sealed class ChronicleDatas()
{
    const int TargetWithoutCount = 10;

    public int cfgId;
    public CChronicle? cfg;
    public int process;

    /// <summary>The count at which the goal is reached.</summary>
    public int target;

    /// <summary>0 to 1.</summary>
    public float processValue;

    public ChronicleStatusEnum status;
    public TaskChronicleStateEnum taskStatus;

    /// <summary>-1 when there is none.</summary>
    public long lastTime, finishTime;

    public ChronicleDatas(int cfgId, int process, int status, long lastTime, long finishTime, int taskState) : this() =>
        UpdateData(cfgId, process, status, lastTime, finishTime, taskState);

    public void UpdateData(int cfgId, int process, int status, long lastTime, long finishTime, int taskState)
    {
        this.cfgId = cfgId;
        this.process = process;
        cfg = CH<CChronicle>.I(cfgId);
        target = cfg is null or { TargetType: TargetWithoutCount } ? 1 : Math.Max(1, cfg.Count);
        processValue = Math.Clamp((float)process / target, 0, 1);
        this.lastTime = lastTime < 1 ? -1 : lastTime;
        this.finishTime = finishTime < 1 ? -1 : finishTime;
        taskStatus = (TaskChronicleStateEnum)taskState;
        this.status = taskStatus switch
        {
            TaskChronicleStateEnum.None => ChronicleStatusEnum.None,
            TaskChronicleStateEnum.Going => ChronicleStatusEnum.Going,
            TaskChronicleStateEnum.TimeFail => ChronicleStatusEnum.Fail,
            _ => (ChronicleStatusEnum)status,
        };
    }
}

/// <summary>What a band of ranks wins, as messages or as table cells.</summary>
public sealed class RewardItemPopData()
{
    public int minRank, maxRank;
    public List<TypIDVal>? rewards;
    public List<CValTypId_isi>? cfgRewards;
    public int originRewardCount;

    public RewardItemPopData(int minRank, int maxRank, List<TypIDVal>? rewards) : this() =>
        (this.minRank, this.maxRank, this.rewards) = (minRank, maxRank, rewards);

    public RewardItemPopData(int minRank, int maxRank, List<CValTypId_isi>? cfgRewards) : this()
    {
        (this.minRank, this.maxRank) = (minRank, maxRank);
        this.cfgRewards = cfgRewards?.ConvertAll(cell => new CValTypId_isi { Typ = cell.Typ, Id = cell.Id, Val = cell.Val }) ?? [];
        originRewardCount = this.cfgRewards.Count;
    }
}
