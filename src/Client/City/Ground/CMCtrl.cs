namespace Logic;

public enum BuildingCollisionClass { DoNot, Do }

public enum BuildingPathFindingClass { DoNot, Do }

/// <summary>What the ground of a cell allows.</summary>
public static class CityGround
{
    public const int TNone = 0;

    /// <summary>Only here can something be built.</summary>
    public const int TCommon = 1;

    public const int TNoPlacement = 2;

    /// <summary>Nobody walks there.</summary>
    public const int TDeadSpace = 3;
}

/// <summary>The map of one city: its ground, its buildings, and the ways between them.</summary>
public sealed class CMCtrl
{
    readonly CMDyeableGrid m_CMRawGrid;
    readonly CMBuildingGrid m_CMBuildingGrid;
    readonly CMPathFinder m_CMPathFinder;

    /// <param name="ground">Of each cell, column after column.</param>
    public CMCtrl(int width, int height, IReadOnlyList<int> ground)
    {
        if (width < 1 || height < 1 || ground.Count != width * height)
            throw new ArgumentException($"A city of {width} x {height} cells can't have ground for {ground.Count}.");

        m_CMRawGrid = new CMDyeableGrid(width, height);
        m_CMRawGrid.Fill(ground);
        m_CMBuildingGrid = new CMBuildingGrid(width, height);
        m_CMPathFinder = new CMPathFinder(this);
    }

    public int MapWidth => m_CMRawGrid.Width;
    public int MapHeight => m_CMRawGrid.Height;

    public IReadOnlyCollection<CMBuildingInfo> Buildings => m_CMBuildingGrid.Buildings;

    /// <summary>The building that stands there.</summary>
    public CMBuildingInfo? BuildingAt(int x, int y) => m_CMBuildingGrid.GetBuildingInfo(x, y);

    /// <summary>A value of <see cref="CityGround"/>; -1 outside.</summary>
    public int GetBuildingGridType(int x, int y) => m_CMRawGrid.GetOneCell(x, y);

    /// <param name="old">Where the building stands now: it may be moved onto its own cells.</param>
    public bool CouldPlaceRect(CMRect? old, CMRect place) =>
        old == place || (place.Cells.All(cell => GetBuildingGridType(cell.X, cell.Y) == CityGround.TCommon) && m_CMBuildingGrid.AllSpaceInRect(place, old));

    /// <summary>False where it doesn't fit, and for what takes no room.</summary>
    public bool PlaceBuilding(long id, CMRect place, BuildingCollisionClass collision, BuildingPathFindingClass pathFinding)
    {
        if (collision == BuildingCollisionClass.DoNot || !CouldPlaceRect(m_CMBuildingGrid.GetBuildingInfo(id)?.Rect, place)) return false;

        m_CMBuildingGrid.AddBuilding(new CMBuildingInfo(id, place, IsPathBlock: pathFinding == BuildingPathFindingClass.Do));
        m_CMPathFinder.NeedUpdate = true;
        return true;
    }

    public bool RemoveBuilding(long id)
    {
        bool stood = m_CMBuildingGrid.RemoveBuilding(id);
        if (stood) m_CMPathFinder.NeedUpdate = true;
        return stood;
    }

    /// <summary>Between two cells. The points of the way are half cells.</summary>
    public List<CMWayPoint>? FindPath(int startX, int startY, int endX, int endY) =>
        m_CMRawGrid.CheckPoint(startX, startY) && m_CMRawGrid.CheckPoint(endX, endY)
            ? m_CMPathFinder.FindPath(2 * startX, 2 * startY, 2 * endX, 2 * endY)
            : null;

    /// <inheritdoc cref="CMHotspotGrid"/>
    /// <param name="hotspot">Its corner counts.</param>
    /// <param name="building">Its size counts.</param>
    public CMPlaceholder GetRecommendedPlace(CMRect hotspot, CMRect building, CMRect view) =>
        CMHotspotGrid.GetRecommendedPlace(this, hotspot, building, view);
}
