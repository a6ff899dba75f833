namespace Logic;

/// <summary>A reward of the season, for an achievement or for places in a ranking.</summary>
public sealed class SeasonAchievementItemData
{
    public SeasonAchievementItemData(CSeasonReward row)
    {
        cfgId = row.Id;
        title = row.LcTitle;
        desc = row.Desc1;
        icon = row.Image;
        Category = row.Quality;
        rewards = row.Reward;
        targetVal = row.Requirement;
    }

    public SeasonAchievementItemData(CSeasonRank row)
    {
        cfgId = row.Id;
        isRankCfg = true;
        title = row.LcTitle;
        desc = row.Desc1;
        icon = row.Image;
        Category = row.Category;
        rewards = row.Reward;
        if (row.Ranking is [var first, var last])
        {
            minRank = first;
            maxRank = last;
        }
        else
        {
            D.Error("Ranking count filed error");
        }
    }

    public int cfgId { get; }
    public bool isRankCfg { get; }

    /// <summary>Localization keys.</summary>
    public string title { get; }
    public string desc { get; }

    public int icon { get; }
    public int Category { get; }
    public IReadOnlyList<CValTypId_isi> rewards { get; }
    public long targetVal { get; }
    public int minRank { get; }
    public int maxRank { get; }

    public bool IsFrist => isRankCfg && (minRank == 1 || maxRank == 1);

    public bool ContainsRank(int rank) => isRankCfg && rank >= minRank && rank <= maxRank;
}
