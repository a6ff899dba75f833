namespace Game.Data;

/// <summary>The fortresses and flags of the player's alliance, and the land of all alliances.</summary>
public sealed class AllianceTerritoryBuildingGameData
{
    readonly Dictionary<long, Dictionary<int, LandInfo>> landInfos = [];

    /// <summary>The fortresses by row, since an alliance has at most one of each.</summary>
    public Dictionary<int, FortInfo> Forts { get; } = [];

    public Dictionary<long, FlagInfo> Flags { get; } = [];

    public IEnumerable<LandInfo> Lands => landInfos.Values.SelectMany(lands => lands.Values);

    public int MaxFortLevel => FinishedFortRows.Select(row => row.Level).DefaultIfEmpty().Max();

    /// <summary>How many flags the finished fortresses allow.</summary>
    public int MaxFlagsCount => FinishedFortRows.Sum(row => row.Flag);

    IEnumerable<CUnionTerritory> FinishedFortRows =>
        Forts.Values.Where(fort => fort.buildTs > 0).Select(fort => fort.Cfg).OfType<CUnionTerritory>();

    /// <returns>Whether a flag was removed.</returns>
    public bool UpdateFlags(UnionFlagNtf notice)
    {
        if (notice.flag is { } flag) Flags[flag.id] = flag;
        return Flags.Remove(notice.delID);
    }

    /// <param name="delCfgId">The row of the removed fortress; 0 if there is none.</param>
    public void UpdateInfo(UnionFortNtf notice, out int delCfgId)
    {
        if (notice.fort is { } fort) Forts[fort.cfgID] = fort;
        DelInfo(notice.delID, out delCfgId);
    }

    public void UpdateInfo(UnionFortsNtf notice)
    {
        Forts.Clear();
        Flags.Clear();
        foreach (var fort in notice.forts) Forts[fort.cfgID] = fort;
        foreach (var flag in notice.flags) Flags[flag.id] = flag;
    }

    public void DelInfo(long entityId, out int delCfgId)
    {
        delCfgId = Forts.Values.FirstOrDefault(fort => fort.id == entityId)?.cfgID ?? 0;
        Forts.Remove(delCfgId);
    }

    /// <returns>The place's previous record, possibly of another alliance. Null if it had none.</returns>
    public LandInfo? UpdateLand(LandInfo info)
    {
        int place = IndexOf(info.coord);
        LandInfo? before = null;
        foreach (var lands in landInfos.Values)
            if (lands.Remove(place, out var former)) before = former;

        landInfos.GetOrAdd(info.unionId)[place] = info;
        return before;
    }

    public bool DelLand(long unionId, Coord coord) => landInfos.GetValueOrDefault(unionId)?.Remove(IndexOf(coord)) == true;

    /// <summary>
    /// Clears the alliance's buildings. Players who leave their alliance still see everyone's land, so it is kept in that case.
    /// </summary>
    public void Clear(bool isExitUnion)
    {
        Flags.Clear();
        Forts.Clear();
        if (!isExitUnion) landInfos.Clear();
    }

    /// <summary>Unique index of the cell at a place.</summary>
    static int IndexOf(Coord place) =>
        TerritoryUtils.GetIndex(place.X / 1000 / TerritoryUtils.GridWidth, place.Z / 1000 / TerritoryUtils.GridWidth);
}
