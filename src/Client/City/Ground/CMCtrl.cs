namespace Logic;

public enum BuildingCollisionClass { DoNot, Do }

public enum BuildingPathFindingClass { DoNot, Do }

/// <summary>What the ground of a cell allows.</summary>
public static class CityGround
{
    public const int TNone = 0;

    /// <summary>The only kind of ground on which something can be built.</summary>
    public const int TCommon = 1;

    public const int TNoPlacement = 2;

    /// <summary>Can't be walked on.</summary>
    public const int TDeadSpace = 3;
}

/// <summary>Map of a city: its ground, its buildings, and the paths between them.</summary>
public sealed class CMCtrl
{
    readonly CMDyeableGrid cmRawGrid;
    readonly CMBuildingGrid cmBuildingGrid;
    readonly CMPathFinder cmPathFinder;

    /// <param name="ground">A value of <see cref="CityGround"/> for each cell, column after column.</param>
    public CMCtrl(int width, int height, IReadOnlyList<int> ground)
    {
        if (width < 1 || height < 1 || ground.Count != width * height)
            throw new ArgumentException($"A city of {width} x {height} cells has ground data for {ground.Count}.");

        cmRawGrid = new CMDyeableGrid(width, height);
        cmRawGrid.Fill(ground);
        cmBuildingGrid = new CMBuildingGrid(width, height);
        cmPathFinder = new CMPathFinder(this);
    }

    public int MapWidth => cmRawGrid.Width;
    public int MapHeight => cmRawGrid.Height;

    public IReadOnlyCollection<CMBuildingInfo> Buildings => cmBuildingGrid.Buildings;

    /// <summary>The building that occupies the cell; null if there is none.</summary>
    public CMBuildingInfo? BuildingAt(int x, int y) => cmBuildingGrid.GetBuildingInfo(x, y);

    /// <summary>A value of <see cref="CityGround"/>; -1 outside.</summary>
    public int GetBuildingGridType(int x, int y) => cmRawGrid.GetOneCell(x, y);

    /// <param name="old">The building's current cells, which the new ones may overlap.</param>
    public bool CouldPlaceRect(CMRect? old, CMRect place)
    {
        if (old == place) return true;

        bool isBuildingGround = place.Cells.All(cell => GetBuildingGridType(cell.X, cell.Y) == CityGround.TCommon);
        return isBuildingGround && cmBuildingGrid.AllSpaceInRect(place, old);
    }

    /// <summary>Returns false if the building doesn't fit, or if it doesn't occupy any cells.</summary>
    public bool PlaceBuilding(long id, CMRect place, BuildingCollisionClass collision, BuildingPathFindingClass pathFinding)
    {
        if (collision == BuildingCollisionClass.DoNot || !CouldPlaceRect(cmBuildingGrid.GetBuildingInfo(id)?.Rect, place))
            return false;

        cmBuildingGrid.AddBuilding(new CMBuildingInfo(id, place, IsPathBlock: pathFinding == BuildingPathFindingClass.Do));
        cmPathFinder.NeedUpdate = true;
        return true;
    }

    public bool RemoveBuilding(long id)
    {
        bool stood = cmBuildingGrid.RemoveBuilding(id);
        if (stood) cmPathFinder.NeedUpdate = true;
        return stood;
    }

    /// <summary>Finds a path between two cells. Its points are in half cells.</summary>
    public List<CMWayPoint>? FindPath(int startX, int startY, int endX, int endY) =>
        cmRawGrid.CheckPoint(startX, startY) && cmRawGrid.CheckPoint(endX, endY)
            ? cmPathFinder.FindPath(2 * startX, 2 * startY, 2 * endX, 2 * endY)
            : null;

    /// <inheritdoc cref="CMHotspotGrid"/>
    /// <param name="hotspot">Only its corner matters.</param>
    /// <param name="building">Only its size matters.</param>
    public CMPlaceholder GetRecommendedPlace(CMRect hotspot, CMRect building, CMRect view) =>
        CMHotspotGrid.GetRecommendedPlace(this, hotspot, building, view);
}
