namespace Game.Data;

/// <summary>The areas of the world map that alliances fight over, each with its central city.</summary>
public sealed class AllianceWarGameData
{
    const int CellsPerRow = 15;

    /// <summary>In the same units as the coordinates in the table.</summary>
    const int CellSize = 480;

    /// <summary>Minimum time between two requests for the same ranking, in seconds of game time.</summary>
    const float RankRequestInterval = .5f;

    readonly CUnionWarArea?[,] areaArr = new CUnionWarArea?[CellsPerRow, CellsPerRow];
    readonly Dictionary<int, CentralCityInfo> centralCityInfoDic = [];
    readonly Dictionary<int, float> rankRequestTime = [];

    public AllianceWarGameData()
    {
        foreach (var row in CH<CUnionWarArea>.RawList().Where(row => row.Level > 0))
            areaArr[row.CoordX / CellSize, row.CoordY / CellSize] = row;
    }

    public bool IsAutoOpenUIAllianceFortress { get; set; }

    /// <summary>Whether the areas are shown automatically when the player zooms out to the paper map. The player can hide them.</summary>
    public bool IsAutoOpenUIAllianceWarArea { get; set; } = true;

    public bool IsShowAllianceWarBuildingIcon { get; set; }

    /// <summary>The cities that the player's alliance holds.</summary>
    public List<CentralCityInfo> OwnerCentralCityList => [.. All.Where(city => city.IsSlefAllianceOccupy)];

    public IEnumerable<CentralCityInfo> All => centralCityInfoDic.Values;

    /// <summary>
    /// The owner's alliance, in the same form as an alliance that is capturing a building. Null if nobody owns the building.
    /// </summary>
    public static UnionSimpleInfo? HolderOf(OwnerInfo? owner) =>
        owner is { ID: > 0 }
            ? new() { unionID = owner.ID, name = owner.name, nickName = owner.unionNickName, flag = owner.unionFlag }
            : null;

    /// <summary>The name of the alliance, with its tag before it.</summary>
    public static string NameOf(UnionSimpleInfo? holder) => holder is { unionID: > 0 }
        ? ColorText.FormatColorText(holder.name, "FFFFFFFF", ColorText.MapBlue, holder.nickName)
        : LocalizationMgr.Get("Player_infos_file_null");

    /// <summary>Null outside the map, and for cells without an area to capture.</summary>
    public CUnionWarArea? GetAllianceWarAreaInfo(int i, int j) =>
        i is >= 0 and < CellsPerRow && j is >= 0 and < CellsPerRow ? areaArr[i, j] : null;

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

    /// <summary>Always true: alliances can capture buildings anywhere, not only next to their own land.</summary>
    public bool IsBuildingAdjoin(CentralCityInfo building) => true;

    public void AllianceWarGiveUp(int areaId)
    {
        if (GetCentralCityInfo(areaId) is { IsSlefAllianceOccupy: true } given) given.owner.ID = 0;
    }

    /// <inheritdoc cref="TableSet.GuardBands"/>
    public static List<CNestGuardRewardGrad> GetNestGuardRewardCfgByLv(int lv) => TableSet.Current.GuardBands(lv);

    public void UpdateRankRequestTime(int key) => rankRequestTime[key] = Clock.Time;

    public bool IsCanRankRequest(int key) => Clock.Time - rankRequestTime.GetValueOrDefault(key, -1) > RankRequestInterval;

    public void ClearSaveInfo()
    {
        IsAutoOpenUIAllianceWarArea = true;
        IsShowAllianceWarBuildingIcon = false;
    }
}
