namespace Game.Data;

/// <summary>The areas of the world map for which alliances fight, with the central city of each.</summary>
public sealed class AllianceWarGameData
{
    const int CellsInRow = 15;

    /// <summary>In the units of the rows' coordinates.</summary>
    const int CellSize = 480;

    /// <summary>In seconds of the game.</summary>
    const float RankPause = .5f;

    readonly CUnionWarArea?[,] areaArr = new CUnionWarArea?[CellsInRow, CellsInRow];
    readonly Dictionary<int, CentralCityInfo> centralCityInfoDic = [];
    readonly Dictionary<int, float> rankRequestTime = [];

    public AllianceWarGameData()
    {
        foreach (var row in CH<CUnionWarArea>.RawList().Where(row => row.Level > 0))
            areaArr[row.CoordX / CellSize, row.CoordY / CellSize] = row;
    }

    public bool IsAutoOpenUIAllianceFortress { get; set; }

    /// <summary>Whether the areas appear as soon as the player looks from high up. He can put them away.</summary>
    public bool IsAutoOpenUIAllianceWarArea { get; set; } = true;

    public bool IsShowAllianceWarBuildingIcon { get; set; }

    /// <summary>The cities that the player's alliance holds.</summary>
    public List<CentralCityInfo> OwnerCentralCityList => [.. All.Where(city => city.IsSlefAllianceOccupy)];

    public IEnumerable<CentralCityInfo> All => centralCityInfoDic.Values;

    /// <summary>An owner's alliance, in the same form as one that is taking a building. Null for a building that is nobody's.</summary>
    public static UnionSimpleInfo? HolderOf(OwnerInfo? owner) =>
        owner is { ID: > 0 }
            ? new() { unionID = owner.ID, name = owner.name, nickName = owner.unionNickName, flag = owner.unionFlag }
            : null;

    /// <summary>The name of the alliance, with its tag before it.</summary>
    public static string NameOf(UnionSimpleInfo? holder) => holder is { unionID: > 0 }
        ? ColorText.FormatColorText(holder.name, "FFFFFFFF", ColorText.MapBlue, holder.nickName)
        : LocalizationMgr.Get("Player_infos_file_null");

    /// <summary>Null beyond the map and where nothing is to be won.</summary>
    public CUnionWarArea? GetAllianceWarAreaInfo(int i, int j) =>
        i is >= 0 and < CellsInRow && j is >= 0 and < CellsInRow ? areaArr[i, j] : null;

    public void UpdateCentralCityInfo(CentralCityInfo? info)
    {
        if (info == null) return;

        bool wasOurs = IsOwnerCentralCityInfo(info.cfgID);
        centralCityInfoDic[info.cfgID] = info;
        if (wasOurs && !info.IsSlefAllianceOccupy)
            EventMgr.FireEvent(TEventType.AllianceWarAreaRobbed, info.cfgID);
    }

    public void UpdateCentralCityInfo(IReadOnlyList<CentralCityInfo> cities)
    {
        foreach (var city in cities) centralCityInfoDic[city.cfgID] = city;
    }

    public CentralCityInfo? GetCentralCityInfo(int areaId) => centralCityInfoDic.GetValueOrDefault(areaId);

    public CentralCityInfo? GetCentralCityInfoByPos(int x, int y) => All.FirstOrDefault(city => city.Pos == (x, y));

    public int GetOwnerAllianceWarAreaInfoCount() => All.Count(city => city.IsSlefAllianceOccupy);

    public bool IsOwnerCentralCityInfo(int areaId) => GetCentralCityInfo(areaId)?.IsSlefAllianceOccupy == true;

    /// <summary>Whether the alliance's land reaches it, which it always does. The window of any other would show a lock.</summary>
    public bool IsBuildingAdjoin(CentralCityInfo building) => true;

    public void AllianceWarGiveUp(int areaId)
    {
        if (GetCentralCityInfo(areaId) is { IsSlefAllianceOccupy: true } given) given.owner.ID = 0;
    }

    /// <inheritdoc cref="TableSet.GuardBands"/>
    public static List<CNestGuardRewardGrad> GetNestGuardRewardCfgByLv(int lv) => TableSet.Current.GuardBands(lv);

    public void UpdateRankRequestTime(int key) => rankRequestTime[key] = Clock.Time;

    public bool IsCanRankRequest(int key) => Clock.Time - rankRequestTime.GetValueOrDefault(key, -1) > RankPause;

    public void ClearSaveInfo()
    {
        IsAutoOpenUIAllianceWarArea = true;
        IsShowAllianceWarBuildingIcon = false;
    }
}
