namespace Logic;

public enum ShowFilterTypeEnum
{
    None,
    NpcTroop, NpcSatellite,
    GatherGold, GatherFarm, GatherWood, GatherCrystal,
    CentralCity, PlayerCity,
    LocationRecordSpecial, LocationRecordFriend, LocationRecordEnemy,
}

/// <summary>Filter for the types of objects shown on the map. At the start of a session, all of them are shown.</summary>
public sealed class LMapEntityShowFilter : SessionIns<LMapEntityShowFilter>
{
    readonly Dictionary<int, bool> entityShowTypeFilterDic = [];

    /// <summary>Called again after a reconnect, which keeps the player's settings.</summary>
    public void Init()
    {
        foreach (var kind in CH<CR8MapUnitGroup>.RawList()) entityShowTypeFilterDic.TryAdd(kind.Id, true);
    }

    public static ShowFilterTypeEnum GetShowFilterTypeFromEntity(EntityInfo? entity) => entity?.type switch
    {
        MapUnitPlayerCity => ShowFilterTypeEnum.PlayerCity,
        MapUnitCentralCity => ShowFilterTypeEnum.CentralCity,
        MapUnitNpcTroop => entity.NpcTroop?.IsRallyNpc == true ? ShowFilterTypeEnum.NpcSatellite : ShowFilterTypeEnum.NpcTroop,
        MapUnitNpcGatherable => FilterOfResource(CH<CR8Gather>.I(entity.NpcGather?.npcGatherID ?? 0)?.Group),
        MapUnitPosFav => FilterOfSavedPlace(entity.CoordsFav?.typ),
        _ => ShowFilterTypeEnum.None,
    };

    /// <summary>The kinds on one page of the filter.</summary>
    public List<CR8MapUnitGroup> GetMapEntityShowFilterGroup(int groupId) =>
        [.. CH<CR8MapUnitGroup>.RawList().Where(kind => kind.GroupType == groupId)];

    /// <summary>Types that aren't in the filter are always shown.</summary>
    public bool GetMapEntityShowFilter(int filterId) => entityShowTypeFilterDic.GetValueOrDefault(filterId, true);

    public void UpdateMapEntityShowFilter(int type, bool isShow)
    {
        if (!entityShowTypeFilterDic.TryGetValue(type, out bool wasShown) || wasShown == isShow) return;

        entityShowTypeFilterDic[type] = isShow;
        RMapEntityManager.I.UpdateMapEntityFilterActivity((ShowFilterTypeEnum)type, isShow);
        UIMapWidgets.Instance.UpdateMapWidgetFilterActivity();
    }

    static ShowFilterTypeEnum FilterOfResource(int? group) => group switch
    {
        1 => ShowFilterTypeEnum.GatherGold,
        2 => ShowFilterTypeEnum.GatherFarm,
        3 => ShowFilterTypeEnum.GatherWood,
        4 => ShowFilterTypeEnum.GatherCrystal,
        _ => ShowFilterTypeEnum.None,
    };

    static ShowFilterTypeEnum FilterOfSavedPlace(CoordsType? type) => type switch
    {
        CoordsTypeEnemy => ShowFilterTypeEnum.LocationRecordEnemy,
        CoordsTypeFriend => ShowFilterTypeEnum.LocationRecordFriend,
        _ => ShowFilterTypeEnum.LocationRecordSpecial,
    };
}
