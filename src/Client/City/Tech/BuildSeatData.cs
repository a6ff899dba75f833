using BuildingTechData = Dizi.Game.Data.BuildingTechData;

namespace Game.Data;

/// <summary>Where the technologies sit: a page for each era, and on it seats, which are rows counted from 1.</summary>
public sealed class BuildSeatData : SessionIns<BuildSeatData>
{
    readonly Dictionary<int, Dictionary<int, List<CBuildSeat>>> limitCfg = [];

    /// <summary>The eras that have a page, ascending.</summary>
    public List<int> mTypes { get; } = [];

    /// <summary>Tells the technologies which castle level opens them. Call it at each login, after they have been made anew.</summary>
    public void Init()
    {
        Dispose();
        var rows = CH<CBuildSeat>.RawList();
        var pages = rows.OrderBy(row => row.Sort).GroupBy(row => row.Type);
        foreach (var page in pages.OrderBy(page => page.Key))
        {
            mTypes.Add(page.Key);
            limitCfg[page.Key] = page.GroupBy(row => row.Seat).ToDictionary(seat => seat.Key, seat => seat.ToList());
        }

        foreach (var row in rows) BuildingTechData.I.Find(row.Id)?.BaseLimitLevel = row.MainTownLevel;
    }

    public void Dispose()
    {
        limitCfg.Clear();
        mTypes.Clear();
    }

    /// <summary>The seats of a page, each with its technologies from left to right.</summary>
    public Dictionary<int, List<CBuildSeat>>? GetBuildSeatTechByType(int type) => limitCfg.GetValueOrDefault(type);
}
