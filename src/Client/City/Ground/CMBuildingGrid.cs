namespace Logic;

/// <param name="IsPathBlock">Whether paths must lead around the building.</param>
public sealed record CMBuildingInfo(long Id, CMRect Rect, bool IsPathBlock);

/// <summary>The cells that a city's buildings occupy.</summary>
public sealed class CMBuildingGrid(int width, int height)
{
    readonly Dictionary<long, CMBuildingInfo> buildingMap = [];
    readonly CMBuildingInfo?[] cells = new CMBuildingInfo?[width * height];

    public IReadOnlyCollection<CMBuildingInfo> Buildings => buildingMap.Values;

    public CMBuildingInfo? GetBuildingInfo(long id) => buildingMap.GetValueOrDefault(id);

    public CMBuildingInfo? GetBuildingInfo(int x, int y) => IsInside(x, y) ? cells[x * height + y] : null;

    public bool IsBuilding(int x, int y) => GetBuildingInfo(x, y) != null;

    /// <param name="exclude">Cells to ignore, so that a building can be moved onto its own.</param>
    public bool AllSpaceInRect(CMRect rect, CMRect? exclude)
    {
        foreach (var (x, y) in rect.Cells)
        {
            bool isFree = IsInside(x, y) && !IsBuilding(x, y);
            if (!isFree && exclude?.IsContained(x, y) != true) return false;
        }

        return true;
    }

    /// <summary>Adds a building to the grid, or moves it if it is already there.</summary>
    public void AddBuilding(CMBuildingInfo info)
    {
        RemoveBuilding(info.Id);
        buildingMap[info.Id] = info;
        Draw(info.Rect, info);
    }

    public bool RemoveBuilding(long id)
    {
        if (!buildingMap.Remove(id, out var info)) return false;

        Draw(info.Rect, null);
        return true;
    }

    bool IsInside(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height;

    void Draw(CMRect rect, CMBuildingInfo? info)
    {
        foreach (var (x, y) in rect.Cells) cells[x * height + y] = info;
    }
}
