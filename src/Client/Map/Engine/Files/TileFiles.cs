namespace Skeln.Map;

/// <summary>
/// The templates for the objects of a tile layer, and the tiles whose large objects keep their visibility when the view moves.
/// </summary>
public sealed class TileTemplates
{
    /// <summary>The first version whose templates have a quality.</summary>
    const int QualityVersion = 2;

    /// <summary>The first version whose tiles have flags.</summary>
    const int FlagsVersion = 3;

    const int NewestVersion = 3;

    public TemplateInitInfo[] infos = [];

    /// <summary>One entry per cell, row by row. May be empty.</summary>
    public bool[] dontUpdateBigObjects = [];

    internal int version = NewestVersion;

    internal void Describe(MapStream s) => s.Items(ref infos, minSize: 52, (ref TemplateInitInfo info) =>
    {
        info ??= new("", 0, 0, 0, 0, Quaternion.Identity, Vector3.One, 0);
        string path = info.templatePath;
        var footprint = new Vector4(info.boundsMinX, info.boundsMinZ, info.boundsWidth, info.boundsHeight);
        var rotation = info.rotation;
        var scale = info.scale;
        float y = info.y;
        s.Text(ref path);
        s.Value(ref footprint);
        s.Value(ref rotation);
        s.Value(ref scale);
        s.Value(ref y);
        if (s.IsReading) info = new(path, footprint.X, footprint.Y, footprint.Z, footprint.W, rotation, scale, y);
    });

    internal void DescribeRest(MapStream s, int cells)
    {
        if (version >= QualityVersion)
        {
            foreach (var info in infos)
            {
                short quality = info.maxVisibleQuality;
                s.Value(ref quality);
                info.maxVisibleQuality = quality;
            }
        }

        if (version < FlagsVersion) return;

        if (!s.IsReading && dontUpdateBigObjects.Length == 0) dontUpdateBigObjects = new bool[cells];
        s.ItemsOf(cells, ref dontUpdateBigObjects, minSize: 1, s.Flag);
    }
}

/// <summary>The file with all objects of the front layer.</summary>
public sealed class OptimizedTileFile
{
    public TileTemplates templates = new();
    public OptimizedTileData[] tiles = [];

    /// <summary>The tile index for each cell, row by row; -1 for an empty cell.</summary>
    public int[] cells = [];

    /// <param name="cellCount">The number of cells in the layer, which isn't stored in the file.</param>
    public static OptimizedTileFile Read(byte[] file, int cellCount)
    {
        var read = new OptimizedTileFile();
        read.Describe(MapStream.Read(file), cellCount);
        if (Array.Exists(read.cells, tile => tile >= read.tiles.Length))
            throw new InvalidDataException("A cell refers to a missing tile.");

        return read;
    }

    public byte[] Save() => MapStream.Write(stream => Describe(stream, cells.Length));

    void Describe(MapStream s, int cellCount)
    {
        s.Value(ref templates.version);
        templates.Describe(s);
        int firstID = s.IsReading ? Map.currentMap?.nextCustomObjectID ?? 0 : 0;
        s.Items(ref tiles, minSize: 8, (ref OptimizedTileData tile) =>
        {
            int offset = tile?.id ?? 0;
            s.Value(ref offset);
            tile ??= new(firstID + offset);
            int levels = s.Count(tile.lodCount, minSize: 8);
            for (int lod = 0; lod < levels; lod++)
            {
                var (path, places) = s.IsReading ? new("", []) : tile.objectsOfEachLOD[lod];
                s.Text(ref path);
                s.Values(ref places);
                if (s.IsReading) tile.objectsOfEachLOD.Add(new(path, places));
            }
        });
        s.ValuesOf(cellCount, ref cells);
        templates.DescribeRest(s, cellCount);
    }
}
