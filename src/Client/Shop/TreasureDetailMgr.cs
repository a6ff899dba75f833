namespace Logic;

public enum TreasureTypeEnum { None, Wood, Silver, Gold, Crecruit, Arecruit }

/// <summary>The odds of one kind of chest or of one of the tavern's pools, in their display order.</summary>
/// <param name="TypeName">The text key of the tab.</param>
public sealed record TreasureDetailData(
    TreasureTypeEnum Type, string TypeName, List<CR8ProbabilityTipsIcon> Icons, List<CR8ProbabilityTipsTotal> Totals,
    List<CR8ProbabilityTipsDetail> Details);

/// <summary>The odds of the chests and of the tavern's pools, each on its own tab.</summary>
public sealed class TreasureDetailMgr : SessionIns<TreasureDetailMgr>
{
    static readonly TreasureTypeEnum[] chests = [TreasureTypeEnum.Wood, TreasureTypeEnum.Silver, TreasureTypeEnum.Gold];
    static readonly TreasureTypeEnum[] recruits = [TreasureTypeEnum.Crecruit, TreasureTypeEnum.Arecruit];

    readonly Dictionary<TreasureTypeEnum, TreasureDetailData> detailDatas = [];

    public void InitData()
    {
        detailDatas.Clear();
        foreach (var tab in CH<CR8ProbabilityTipsType>.RawList())
        {
            var type = (TreasureTypeEnum)tab.ProbabilityTipsType;
            var icons = CH<CR8ProbabilityTipsIcon>.RawList().Where(row => row.GroupID == tab.GroupID);
            var totals = CH<CR8ProbabilityTipsTotal>.RawList().Where(row => row.ProbabilityTipsID == tab.GroupID);
            var details = CH<CR8ProbabilityTipsDetail>.RawList().Where(row => row.ProbabilityTipsID == tab.GroupID);
            detailDatas[type] = new(
                type,
                tab.TypeName,
                [.. icons.OrderBy(row => row.DisplayOrder)],
                [.. totals.OrderBy(row => row.DisplayOrder)],
                [.. details.OrderBy(row => row.DisplayOrder)]);
        }
    }

    public TreasureDetailData? GetDetailDataByType(TreasureTypeEnum type) => detailDatas.GetValueOrDefault(type);

    /// <summary>Opens the tab together with the related ones. Does nothing if any of them is missing.</summary>
    public void OpenTreasureDetail(TreasureTypeEnum type)
    {
        var family = recruits.Contains(type) ? recruits : chests;
        if (!family.All(detailDatas.ContainsKey)) return;

        if (family == recruits)
        {
            foreach (var pool in recruits) detailDatas[pool] = WithCurrentHeroes(detailDatas[pool]);
        }

        PopupManager.I.ShowPanel<UITreasureDetail>(
            new UITreasureDetailData { detailDatas = [.. family.Select(tab => detailDatas[tab])], openTab = type });
    }

    /// <summary>
    /// Fills in the heroes who can currently be drawn, which depends on the player's stage. Heroes with equal stars have equal odds.
    /// </summary>
    static TreasureDetailData WithCurrentHeroes(TreasureDetailData pool)
    {
        List<CR8ProbabilityTipsIcon> icons = [];
        List<CR8ProbabilityTipsDetail> details = [];
        foreach (var (stars, odds) in TableSet.Current.HeroOdds(isAdvanced: pool.Type == TreasureTypeEnum.Arecruit))
        {
            var heroes = TableSet.Current.DrawableHeroes(stars, LevelGameData.I.CurrGameLevel);
            string chance = FormattableString.Invariant($"{odds / 100m / heroes.Count:0.##}%");
            icons.AddRange(heroes.Select(hero => new CR8ProbabilityTipsIcon { ItemID = hero.Id, DetailPro = chance }));

            // A heading is needed, since the same names appear again with more stars.
            details.Add(new() { DetailDes = $"Tavern_odds_{stars}" });
            details.AddRange(heroes.Select(hero => new CR8ProbabilityTipsDetail { DetailDes = hero.Name, DetailPro = chance }));
        }

        return pool with { Icons = icons, Details = details };
    }
}
