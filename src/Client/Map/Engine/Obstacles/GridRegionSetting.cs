namespace Skeln.Map;

/// <summary>Knows to which land each cell of the map belongs. 0 is none.</summary>
public sealed class GridRegionSetting(config.GridRegionSetting record)
{
    SceneObject? planeObject;

    /// <summary>A place on a border belongs to the cell above or right of it.</summary>
    public (int X, int Y) FromPositionToCoordinate(Vector3 pos) =>
        ((int)MathF.Floor(pos.X / record.gridWidth), (int)MathF.Floor(pos.Z / record.gridHeight));

    /// <summary>The middle of a cell.</summary>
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

    /// <summary>Fills the list with the lands in the square around the circle, each once.</summary>
    public void GetIntersectedRegions(Vector3 center, float radius, List<int> intersectedRegions)
    {
        intersectedRegions.Clear();
        var (left, low) = FromPositionToCoordinate(center - new Vector3(radius));
        var (right, high) = FromPositionToCoordinate(center + new Vector3(radius));
        for (int row = low; row <= high; row++)
        {
            for (int col = left; col <= right; col++)
            {
                int id = GetRegionID(row, col);
                if (id > 0 && !intersectedRegions.Contains(id)) intersectedRegions.Add(id);
            }
        }
    }

    public config.GridRegionTemplate? GetGridTemplate(byte type)
    {
        int index = Array.FindIndex(record.templates, template => template.type == type);
        return index >= 0 ? record.templates[index] : null;
    }

    /// <summary>Lays the colours of the lands over the map, or takes them away again.</summary>
    public void ShowRegions()
    {
        if (Map.currentMap is not { } map) return;

        if (planeObject == null)
            planeObject = GroundPlane.Create("region plane", new(map.mapWidth, map.mapHeight), map.root, Colours());
        planeObject.Active = !planeObject.Active;
    }

    Texture Colours()
    {
        var colours = new Texture(record.horizontalGridCount, record.verticalGridCount) { Smooth = false };
        colours.SetPixels([.. record.gridData.SelectMany(PixelOf)]);
        return colours;

        byte[] PixelOf(byte region) => GetGridTemplate(region) is { } template ? BytesOf(template.color) : new byte[4];

        static byte[] BytesOf(Color color) => [(byte)(255 * color.R), (byte)(255 * color.G), (byte)(255 * color.B), (byte)(255 * color.A)];
    }
}
