namespace Logic;

/// <summary>What the season allows and gives. All of it follows from the tables and the season's number.</summary>
public sealed class LSeason : SessionIns<LSeason>
{
    /// <summary>Without a row for the season.</summary>
    const int UsualMonsterLevel = 15;

    public int SeasonId => SeasonGameData.I.SeasonId;
    public long CurSeasonEndTs => SeasonGameData.I.CurSeasonEndTs;
    public long NextSeasonStartTs => SeasonGameData.I.NextSeasonStartTs;

    /// <summary>The highest monsters against which rallies may be called.</summary>
    public int MaxRallyMonsterLevel => Season?.RallyLevel ?? UsualMonsterLevel;
    public int MaxRallyHaroldLevel => Season?.HaroldLevel ?? UsualMonsterLevel;

    /// <summary>The shelves of the season's store.</summary>
    public List<SeasonStoreData> StoreDatas =>
        [.. CH<CSeasonStoreShelf>.RawList().Where(shelf => shelf.SeasonId.Contains(SeasonId)).Select(shelf => new SeasonStoreData(shelf))];

    /// <summary>The season's own draws; those of the first season that has any stand in.</summary>
    public CSeasonRecruit? RecruitCfg
    {
        get
        {
            var rows = CH<CSeasonRecruit>.RawList();
            if (rows is []) D.Error("CSeasonRecruit cfg error!");
            return rows.FindLast(row => row.SeasonID == SeasonId) ?? rows.FindLast(row => row.SeasonID == rows[0].SeasonID);
        }
    }

    public int RecruitItemID => RecruitCfg?.RecruitItemID ?? 0;
    public int RecruitPackageID => RecruitCfg?.RecruitPackageID ?? 0;
    public int RecruitKeyID => RecruitCfg?.RecruitKeyID ?? 0;

    /// <summary>Up to the coming season.</summary>
    public List<int> RecruitSeasonIds =>
        [.. CH<CSeasonRecruit>.RawList().Select(row => row.SeasonID).Where(id => id >= 1 && id <= SeasonId + 1).Distinct().Order()];

    public bool HavePackage => PlayerAssetsMgr.I.GetItemCountByID(RecruitPackageID) > 0;
    public bool HaveKey => PlayerAssetsMgr.I.GetItemCountByID(RecruitKeyID) > 0;

    /// <summary>The player has something to draw with.</summary>
    public bool CanShowSeasonRecruit => CH<CSeasonRecruit>.RawList()
        .Any(row => PlayerAssetsMgr.I.GetItemCountByID(row.RecruitItemID) + PlayerAssetsMgr.I.GetItemCountByID(row.RecruitPackageID) > 0);

    /// <summary>Of several rows the last counts, as for the draws.</summary>
    CSeason? Season => CH<CSeason>.RawList().FindLast(row => row.SeasonID == SeasonId);

    /// <summary>Whether the castle may still rise in this season.</summary>
    public bool CanLevelUp(int level)
    {
        if (Season is { } season) return level < season.CastleLevel;

        D.Error("not find SeasonCfg by ={0}", SeasonId);
        return true;
    }

    /// <summary>The prizes for deeds, then the best place of each ranking; the chosen ranking also shows all its other places.</summary>
    public List<SeasonAchievementItemData> GetSeasonRewardItemDatas(int rankCategory)
    {
        var deeds = CH<CSeasonReward>.RawList().Where(row => row.SeasonID.Contains(SeasonId))
            .Select(row => new SeasonAchievementItemData(row));
        var places = CH<CSeasonRank>.RawList().Where(row => row.SeasonID.Contains(SeasonId))
            .Select(row => new SeasonAchievementItemData(row));
        return [.. deeds, .. places.Where(place => place.IsFrist || place.Category == rankCategory)];
    }
}

/// <summary>A prize of the season: for a deed, or for places in a ranking.</summary>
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
            (minRank, maxRank) = (first, last);
        else
            D.Error("Ranking count filed error");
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

    public bool Holds(int rank) => isRankCfg && rank >= minRank && rank <= maxRank;
}
