namespace Game.Data;

/// <summary>Whose points count towards a milestone.</summary>
public enum MilestoneTypeEnum { None, Person, Alliance }

/// <summary>A number of points to reach, and the reward for it.</summary>
public sealed class MilestoneTypeData(CMobilizationMilestone cfg)
{
    public int id => cfg.Id;
    public MilestoneTypeEnum milestoneType => (MilestoneTypeEnum)cfg.Type;
    public int needPoint => cfg.Score;

    public List<TypIDVal> rewards { get; set; } = [];

    /// <summary>Whether the player has claimed the reward.</summary>
    public bool isReward { get; set; }
}

/// <summary>
/// A row in the list of milestones: one for the player and one for the alliance. If there are more of one kind, the other side is null.
/// </summary>
public sealed record MilestoneData(MilestoneTypeData? personMilestone, MilestoneTypeData? allianceMilestone);

/// <summary>The reward for a range of places in a ranking.</summary>
/// <param name="isSelf">Whether the reward is shown as the player's own.</param>
/// <param name="selfIsInRank">Whether there is a place in the ranking to show the reward for.</param>
public sealed record MobilizeRankData(ResolveReward rewardCacheData, bool isSelf = false, bool selfIsInRank = false)
{
    public List<TypIDVal> rewards => rewardCacheData.assets;
    public int minPlace { get; } = RankRangeOf(rewardCacheData).First;
    public int maxPlace { get; } = RankRangeOf(rewardCacheData).Last;

    static (int First, int Last) RankRangeOf(ResolveReward bracket)
    {
        var places = CH<CMobilizationRank>.I(bracket.cfgID)!.Rank;
        return (places[0], places[1]);
    }
}

/// <summary>
/// A round in which alliances compete for points: its time, the scores, the milestones, and the rewards for places in the rankings.
/// </summary>
public sealed class AllianceMobilizeGameData : SessionIns<AllianceMobilizeGameData>
{
    readonly Dictionary<int, MilestoneTypeData> milestones = [];

    public long selfScore { get; private set; }

    /// <summary>The alliance's points.</summary>
    public long totalScore { get; set; }

    /// <summary>When the round begins, in milliseconds of the server's clock.</summary>
    public long startTimestamp { get; private set; }

    /// <summary>When the round ends, in milliseconds of the server's clock.</summary>
    public long endTimestamp { get; private set; }

    /// <summary>When the player joined the alliance, in milliseconds of the server's clock.</summary>
    public long joinTimes { get; private set; }

    public List<MilestoneData> milestoneDatas { get; private set; } = [];
    public List<MobilizeRankData> unionRankRewards { get; private set; } = [];
    public List<MobilizeRankData> playerRankRewards { get; private set; } = [];

    public void InitData()
    {
        foreach (var row in TableSet.Current.All<CMobilizationMilestone>()) milestones[row.Id] = new(row);

        var own = Of(MilestoneTypeEnum.Person);
        var shared = Of(MilestoneTypeEnum.Alliance);
        milestoneDatas = [.. Enumerable.Range(0, Math.Max(own.Length, shared.Length))
            .Select(line => new MilestoneData(own.ElementAtOrDefault(line), shared.ElementAtOrDefault(line)))];

        MilestoneTypeData[] Of(MilestoneTypeEnum type) => [.. milestones.Values.Where(milestone => milestone.milestoneType == type)];
    }

    public void UpdateSelfScore(long selfScore, long totalScore)
    {
        this.selfScore = selfScore;
        this.totalScore = totalScore;
    }

    public void UpdateMobilizeData(MobilizeQuestInfo? info)
    {
        if (info == null) return;

        UpdateSelfScore(info.selfScore, info.totalScore);
        startTimestamp = info.startTimestamp;
        endTimestamp = info.endTimestamp;
        joinTimes = info.joinTimes;
        foreach (var milestone in info.milestone) UpdateMilestoneData(milestone.cfgID, milestone.isReward);
    }

    public void UpdateMilestoneData(int cfgId, bool isReward) => milestones.GetValueOrDefault(cfgId)?.isReward = isReward;

    /// <summary>Stores the rewards of the milestones and of both rankings.</summary>
    public void UpdateMilestoneData(MobilizeCfgAck rewardsInfo)
    {
        unionRankRewards = [.. rewardsInfo.unionRank.Select(bracket => new MobilizeRankData(bracket))];
        playerRankRewards = [.. rewardsInfo.playerRank.Select(bracket => new MobilizeRankData(bracket))];
        foreach (var milestone in rewardsInfo.milestone)
            milestones.GetValueOrDefault(milestone.cfgID)?.rewards = milestone.assets;
    }

    /// <summary>
    /// The reward for a place; the last one for places after all ranges. Without a place, returns the reward for the best places, not
    /// marked as the player's own.
    /// </summary>
    public MobilizeRankData? GetSelftRewardsDataByType(int rank, RankType type)
    {
        var brackets = type switch
        {
            RankTypeUnionMobilize => unionRankRewards,
            RankTypePlayerMobilize => playerRankRewards,
            _ => [],
        };
        return brackets.FindLast(bracket => bracket.minPlace <= rank) is { } own
            ? own with { isSelf = true, selfIsInRank = true }
            : brackets.FirstOrDefault();
    }

    /// <summary>How many milestones can be claimed.</summary>
    public int GetMilestoneRedCount() => milestones.Values.Count(milestone => !milestone.isReward && IsReached(milestone));

    public int GetMobilizeRedCount() => GetMilestoneRedCount() + TaskGameData.I.GetTaskRedCountByType((int)DailyTaskEnum.MoBilizeTask);

    public bool IsReached(MilestoneTypeData milestone) => PointsFor(milestone.milestoneType) >= milestone.needPoint;

    long PointsFor(MilestoneTypeEnum type) => type == MilestoneTypeEnum.Alliance ? totalScore : selfScore;
}
