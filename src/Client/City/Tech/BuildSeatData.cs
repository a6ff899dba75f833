namespace Game.Data;

/// <summary>Layout of the technologies: pages by era, with rows that are called seats and counted from 1.</summary>
public sealed class BuildSeatData : SessionIns<BuildSeatData>
{
    readonly Dictionary<int, Dictionary<int, List<CBuildSeat>>> limitCfg = [];

    /// <summary>The eras that have a page, ascending.</summary>
    public List<int> mTypes { get; } = [];

    public void Init()
    {
        Dispose();
        var pages = CH<CBuildSeat>.RawList().OrderBy(row => row.Sort).GroupBy(row => row.Type);
        foreach (var page in pages.OrderBy(page => page.Key))
        {
            mTypes.Add(page.Key);
            limitCfg[page.Key] = page.GroupBy(row => row.Seat).ToDictionary(seat => seat.Key, seat => seat.ToList());
        }
    }

    public void Dispose()
    {
        limitCfg.Clear();
        mTypes.Clear();
    }

    /// <summary>The seats of a page, each with its technologies from left to right.</summary>
    public Dictionary<int, List<CBuildSeat>>? GetBuildSeatTechByType(int type) => limitCfg.GetValueOrDefault(type);
}
