using System.Runtime.InteropServices;
using LayoutKind = System.Runtime.InteropServices.LayoutKind;

namespace Skeln.Map;

/// <summary>The templates that a tile layer's objects name, and the tiles whose large objects stay shown out of view.</summary>
public sealed class TileTemplates
{
    /// <summary>The first version whose templates have a quality.</summary>
    const int WithQuality = 2;

    /// <summary>The first version whose tiles have flags.</summary>
    const int WithFlags = 3;

    const int NewestVersion = 3;

    public TemplateInitInfo[] infos = [];

    /// <summary>One for each cell, row by row; empty for none.</summary>
    public bool[] dontUpdateBigObjects = [];

    internal int version = NewestVersion;

    internal void Describe(MapStream s) => s.Items(ref infos, leastSize: 52, (ref TemplateInitInfo info) =>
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
        if (s.Reads) info = new(path, footprint.X, footprint.Y, footprint.Z, footprint.W, rotation, scale, y);
    });

    internal void DescribeRest(MapStream s, int cells)
    {
        if (version >= WithQuality)
        {
            foreach (var info in infos)
            {
                short quality = info.maxVisibleQuality;
                s.Value(ref quality);
                info.maxVisibleQuality = quality;
            }
        }

        if (version < WithFlags) return;

        if (!s.Reads && dontUpdateBigObjects.Length == 0) dontUpdateBigObjects = new bool[cells];
        s.ItemsOf(cells, ref dontUpdateBigObjects, leastSize: 1, s.Flag);
    }
}

/// <summary>The file with all that stands on the front layer.</summary>
public sealed class OptimizedTileFile
{
    public TileTemplates templates = new();
    public OptimizedTileData[] tiles = [];

    /// <summary>The tile of each cell, row by row; -1 where nothing stands.</summary>
    public int[] cells = [];

    /// <param name="cellCount">How many cells the layer has, since the file doesn't say.</param>
    public static OptimizedTileFile Read(byte[] file, int cellCount)
    {
        var read = new OptimizedTileFile();
        read.Describe(MapStream.Read(file), cellCount);
        if (Array.Exists(read.cells, tile => tile >= read.tiles.Length))
            throw new InvalidDataException("A cell names a tile that the file lacks.");

        return read;
    }

    public byte[] Save() => MapStream.Write(stream => Describe(stream, cells.Length));

    void Describe(MapStream s, int cellCount)
    {
        s.Value(ref templates.version);
        templates.Describe(s);
        int firstID = s.Reads ? Map.currentMap?.nextCustomObjectID ?? 0 : 0;
        s.Items(ref tiles, leastSize: 8, (ref OptimizedTileData tile) =>
        {
            int offset = tile?.id ?? 0;
            s.Value(ref offset);
            tile ??= new(firstID + offset);
            int levels = s.Count(tile.lodCount, leastSize: 8);
            for (int lod = 0; lod < levels; lod++)
            {
                var (path, places) = s.Reads ? new("", []) : tile.objectsOfEachLOD[lod];
                s.Text(ref path);
                s.Values(ref places);
                if (s.Reads) tile.objectsOfEachLOD.Add(new(path, places));
            }
        });
        s.ValuesOf(cellCount, ref cells);
        templates.DescribeRest(s, cellCount);
    }
}

/// <summary>What the decoration layer's tiles hold: all in one file, or a file for each.</summary>
public static class BigTileFiles
{
    /// <summary>Reads the tiles of a whole layer, row by row.</summary>
    public static ComplexGridBigTileData?[] ReadAll(byte[] file, int columns, int rows)
    {
        var tiles = new ComplexGridBigTileData?[columns * rows];
        var s = MapStream.Read(file);
        SkipHead(s);
        for (int left = s.Count(0, leastSize: 12); left > 0; left--)
        {
            Vector2Int cell = default;
            s.Value(ref cell);
            if ((uint)cell.X >= columns || (uint)cell.Y >= rows)
                throw new InvalidDataException($"It has a tile at {cell}, which the map lacks.");

            tiles[cell.X + cell.Y * columns] = Levels(s, () =>
            {
                BigTileChildTemplateData[] places = [];
                s.Values(ref places);
                return places;
            });
        }

        return tiles;
    }

    public static ComplexGridBigTileData ReadOne(byte[] file)
    {
        var s = MapStream.Read(file);
        SkipHead(s);
        return Levels(s, () =>
        {
            SingleRecord[] places = [];
            s.Values(ref places);
            return Array.ConvertAll(
                places, place => new BigTileChildTemplateData(new(place.x, place.z, place.template, place.type), place.viewID));
        });
    }

    public static byte[] SaveAll(IReadOnlyDictionary<Vector2Int, ComplexGridBigTileData> tiles) => MapStream.Write(s =>
    {
        SkipHead(s);
        s.Count(tiles.Count, leastSize: 0);
        foreach (var (cell, tile) in tiles)
        {
            var at = cell;
            s.Value(ref at);
            s.Count(tile.lodCount, leastSize: 0);
            foreach (var level in tile.objectsOfEachLOD)
            {
                var places = level;
                s.Values(ref places);
            }
        }
    });

    public static byte[] SaveOne(ComplexGridBigTileData tile) => MapStream.Write(s =>
    {
        SkipHead(s);
        s.Count(tile.lodCount, leastSize: 0);
        foreach (var level in tile.objectsOfEachLOD)
        {
            var places = Array.ConvertAll(level, known =>
                new SingleRecord(known.place.x, known.place.z, known.place.templateInitInfoIndex, 0, known.place.objectType, known.viewID));
            s.Values(ref places);
        }
    });

    /// <exception cref="InvalidDataException">The file ends too early.</exception>
    public static TileTemplates ReadHeader(byte[] file, int cells)
    {
        var templates = new TileTemplates();
        DescribeHeader(MapStream.Read(file), templates, cells);
        return templates;
    }

    public static byte[] SaveHeader(TileTemplates templates, int cells) => MapStream.Write(s => DescribeHeader(s, templates, cells));

    static void DescribeHeader(MapStream s, TileTemplates templates, int cells)
    {
        int majorVersion = 1;
        s.Value(ref majorVersion);
        s.Value(ref templates.version);
        templates.Describe(s);
        templates.DescribeRest(s, cells);
    }

    /// <summary>Each file begins with eight bytes that mean nothing here.</summary>
    static void SkipHead(MapStream s)
    {
        long head = 0;
        s.Value(ref head);
    }

    static ComplexGridBigTileData Levels(MapStream s, Func<BigTileChildTemplateData[]> places)
    {
        var tile = new ComplexGridBigTileData();
        for (int left = s.Count(0, sizeof(int)); left > 0; left--) tile.objectsOfEachLOD.Add(places());
        return tile;
    }

    /// <summary>An object as a file with a single tile holds it, with two bytes more than in the file for all.</summary>
    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    readonly record struct SingleRecord(float x, float z, short template, short unused, TileObjectType type, int viewID);
}
