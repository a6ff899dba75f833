namespace Game.Data;

/// <summary>The rewards for a range of ranks, as messages or table cells.</summary>
public sealed class RewardItemPopData()
{
    public int minRank, maxRank;
    public List<TypIDVal>? rewards;
    public List<CValTypId_isi>? cfgRewards;

    /// <summary>Number of rewards in the table.</summary>
    public int originRewardCount;

    public RewardItemPopData(int minRank, int maxRank, List<TypIDVal>? rewards) : this()
    {
        this.minRank = minRank;
        this.maxRank = maxRank;
        this.rewards = rewards;
    }

    public RewardItemPopData(int minRank, int maxRank, List<CValTypId_isi>? cfgRewards) : this()
    {
        this.minRank = minRank;
        this.maxRank = maxRank;
        this.cfgRewards = cfgRewards?.ConvertAll(cell => new CValTypId_isi { Typ = cell.Typ, Id = cell.Id, Val = cell.Val }) ?? [];
        originRewardCount = this.cfgRewards.Count;
    }
}
