namespace Logic;

/// <summary>Limits and rewards of the current season, as defined by the tables.</summary>
public sealed class LSeason : SessionIns<LSeason>
{
    /// <summary>Highest monster level in seasons that have no row.</summary>
    const int DefaultMonsterLevel = 15;

    public int SeasonId => SeasonGameData.I.SeasonId;
    public long CurSeasonEndTs => SeasonGameData.I.CurSeasonEndTs;
    public long NextSeasonStartTs => SeasonGameData.I.NextSeasonStartTs;

    /// <summary>Highest level of monsters that can be attacked by rallies.</summary>
    public int MaxRallyMonsterLevel => Season?.RallyLevel ?? DefaultMonsterLevel;
    public int MaxRallyHaroldLevel => Season?.HaroldLevel ?? DefaultMonsterLevel;

    /// <summary>The shelves of the season's store.</summary>
    public List<SeasonStoreData> StoreDatas =>
    [
        .. CH<CSeasonStoreShelf>.RawList()
            .Where(shelf => shelf.SeasonId.Contains(SeasonId))
            .Select(shelf => new SeasonStoreData(shelf)),
    ];

    /// <summary>The season's draws. If it has none, those of the first season in the table.</summary>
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

    /// <summary>The seasons that have draws, up to the coming one.</summary>
    public List<int> RecruitSeasonIds =>
    [
        .. CH<CSeasonRecruit>.RawList()
            .Select(row => row.SeasonID)
            .Where(id => id >= 1 && id <= SeasonId + 1)
            .Distinct()
            .Order(),
    ];

    public bool HavePackage => Has(RecruitPackageID);
    public bool HaveKey => Has(RecruitKeyID);

    /// <summary>Whether the player has an item or package for draws, of any season. Keys don't count.</summary>
    public bool CanShowSeasonRecruit =>
        CH<CSeasonRecruit>.RawList().Exists(row => Has(row.RecruitItemID) || Has(row.RecruitPackageID));

    /// <summary>The season's row. If there are several, the last counts, as for the draws.</summary>
    CSeason? Season => CH<CSeason>.RawList().FindLast(row => row.SeasonID == SeasonId);

    /// <summary>Whether the castle can be upgraded further in this season.</summary>
    public bool CanLevelUp(int level)
    {
        if (Season is { } season) return level < season.CastleLevel;

        D.Error("not find SeasonCfg by ={0}", SeasonId);
        return true;
    }

    /// <summary>
    /// The rewards for achievements, then those for first place in each ranking and for all places in the selected ranking.
    /// </summary>
    public List<SeasonAchievementItemData> GetSeasonRewardItemDatas(int rankCategory)
    {
        var achievements = CH<CSeasonReward>.RawList().Where(row => row.SeasonID.Contains(SeasonId))
            .Select(row => new SeasonAchievementItemData(row));
        var places = CH<CSeasonRank>.RawList().Where(row => row.SeasonID.Contains(SeasonId))
            .Select(row => new SeasonAchievementItemData(row));
        return [.. achievements, .. places.Where(place => place.IsFrist || place.Category == rankCategory)];
    }

    static bool Has(int itemId) => PlayerAssetsMgr.I.GetItemCountByID(itemId) > 0;
}
