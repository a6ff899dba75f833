namespace Game.Data;

/// <summary>The alliance's technologies, at their latest levels from the server.</summary>
public sealed class AllianceTechGameData : SessionIns<AllianceTechGameData>
{
    readonly Dictionary<int, AllianceTechData> techData = [];

    /// <summary>The rows of the tree, from its top.</summary>
    public List<List<AllianceTechData>> techLineData { get; private set; } = [];

    /// <summary>Resets all technologies to level 0 and locks them until the server lists them.</summary>
    public void ClearTechData()
    {
        techData.Clear();
        foreach (var row in CH<CUnionTechList>.RawList()) techData[row.Id] = new(row.Id);

        var lines = techData.Values.GroupBy(tech => tech.posX).OrderBy(line => line.Key);
        techLineData = [.. lines.Select(line => line.ToList())];
    }

    /// <summary>Returns null if the group isn't in the tree.</summary>
    public AllianceTechData? UpdateTechData(UnionTechR8 record)
    {
        if (GetTechData(record.groupId) is not { } tech) return null;

        tech.curLevel = record.level;
        tech.curExp = record.exp;
        tech.timeStamp = record.timeStamp;
        tech.recommend = record.isRecommend;
        tech.isActive = true;
        return tech;
    }

    public AllianceTechData? GetTechData(int groupId) => techData.GetValueOrDefault(groupId);

    public bool GetTechActiveByGroupId(int groupId) => GetTechData(groupId)?.isActive == true;

    /// <summary>Whether the alliance's technology has reached the given level.</summary>
    public bool GetTechActiveByTechId(int techId)
    {
        if (CH<CUnionTech>.I(techId) is not { } row) return false;
        return GetTechData(row.GroupId) is { isActive: true } tech && tech.curLevel >= row.Level;
    }

    /// <summary>Whether any unlocked technology can still receive donations.</summary>
    public bool CheckTechIsShowRed() =>
        techData.Values.Any(tech => tech is { isActive: true, IsMaxLevel: false } && tech.GetExpPercent() < 1);
}
