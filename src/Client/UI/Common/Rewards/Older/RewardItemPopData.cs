namespace Game.Data;

/// <summary>What a band of ranks wins, as messages or as table cells.</summary>
public sealed class RewardItemPopData()
{
    public int minRank, maxRank;
    public List<TypIDVal>? rewards;
    public List<CValTypId_isi>? cfgRewards;

    /// <summary>How many rewards the table names.</summary>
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
