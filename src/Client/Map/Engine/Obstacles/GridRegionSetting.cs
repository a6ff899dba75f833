namespace Skeln.Map;

/// <summary>The region of each cell on the map. 0 means none.</summary>
public sealed class GridRegionSetting(config.GridRegionSetting record)
{
    GridPlane? colours;

    /// <summary>A position on a border belongs to the cell above or to the right of it.</summary>
    public (int X, int Y) FromPositionToCoordinate(Vector3 pos) =>
        ((int)MathF.Floor(pos.X / record.gridWidth), (int)MathF.Floor(pos.Z / record.gridHeight));

    /// <summary>Returns the centre of a cell.</summary>
    public Vector3 FromCoordinateToPosition(int x, int y) => new((x + .5f) * record.gridWidth, 0, (y + .5f) * record.gridHeight);

    public int GetRegionID(int row, int col)
    {
        bool isInside = (uint)col < record.horizontalGridCount && (uint)row < record.verticalGridCount;
        return isInside ? record.gridData[col + row * record.horizontalGridCount] : 0;
    }

    public int GetRegionID(Vector3 pos)
    {
        var (x, y) = FromPositionToCoordinate(pos);
        return GetRegionID(y, x);
    }

    /// <summary>Fills the list with the regions in the square around the circle, without duplicates.</summary>
    public void GetIntersectedRegions(Vector3 center, float radius, List<int> intersectedRegions)
    {
        var (left, low) = FromPositionToCoordinate(center - new Vector3(radius));
        var (right, high) = FromPositionToCoordinate(center + new Vector3(radius));
        new Rect2D(left, low, right, high).GetNumbers((x, y) => GetRegionID(y, x), intersectedRegions);
    }

    public config.GridRegionTemplate? GetGridTemplate(byte type)
    {
        int index = Array.FindIndex(record.templates, template => template.type == type);
        return index >= 0 ? record.templates[index] : null;
    }

    /// <summary>Shows the colours of the regions on the map, or hides them again.</summary>
    public void ShowRegions()
    {
        if (Map.currentMap is not { } map) return;

        if (colours == null)
            colours = Paint(map);
        else
            colours.active = !colours.active;
    }

    GridPlane Paint(Map map)
    {
        int columns = record.horizontalGridCount;
        int rows = record.verticalGridCount;
        var plane = new GridPlane(map.view.root, corner: default, columns, rows, map.mapWidth, map.mapHeight);
        plane.Refresh(Rect2D.Grid(columns, rows), (x, y) => GetGridTemplate(record.gridData[x + y * columns])?.color ?? default);
        return plane;
    }
}
