using System.Runtime.InteropServices;
using LayoutKind = System.Runtime.InteropServices.LayoutKind;

namespace Skeln.Map;

/// <summary>The contents of the decoration layer's tiles, either all in one file or in one file per tile.</summary>
public static class BigTileFiles
{
    /// <summary>Reads the tiles of a whole layer. The result has one entry per cell, row by row; null for an empty cell.</summary>
    public static ComplexGridBigTileData?[] ReadAll(byte[] file, int columns, int rows)
    {
        KeyValuePair<Vector2Int, ComplexGridBigTileData>[] entries = [];
        DescribeAll(MapStream.Read(file), ref entries);

        var tiles = new ComplexGridBigTileData?[columns * rows];
        foreach (var (cell, tile) in entries)
        {
            if ((uint)cell.X >= columns || (uint)cell.Y >= rows)
                throw new InvalidDataException($"It has a tile at {cell}, which is outside the map.");

            tiles[cell.X + cell.Y * columns] = tile;
        }

        return tiles;
    }

    public static byte[] SaveAll(IReadOnlyDictionary<Vector2Int, ComplexGridBigTileData> tiles)
    {
        KeyValuePair<Vector2Int, ComplexGridBigTileData>[] entries = [.. tiles];
        return MapStream.Write(s => DescribeAll(s, ref entries));
    }

    public static ComplexGridBigTileData ReadOne(byte[] file)
    {
        var tile = new ComplexGridBigTileData();
        DescribeOne(MapStream.Read(file), tile);
        return tile;
    }

    public static byte[] SaveOne(ComplexGridBigTileData tile) => MapStream.Write(s => DescribeOne(s, tile));

    /// <exception cref="InvalidDataException">The file ends too early.</exception>
    public static TileTemplates ReadHeader(byte[] file, int cells)
    {
        var templates = new TileTemplates();
        DescribeHeader(MapStream.Read(file), templates, cells);
        return templates;
    }

    public static byte[] SaveHeader(TileTemplates templates, int cells) => MapStream.Write(s => DescribeHeader(s, templates, cells));

    static void DescribeAll(MapStream s, ref KeyValuePair<Vector2Int, ComplexGridBigTileData>[] entries)
    {
        Head(s);
        s.Items(ref entries, minSize: 12, (ref KeyValuePair<Vector2Int, ComplexGridBigTileData> entry) =>
        {
            var cell = entry.Key;
            var tile = entry.Value ?? new();
            s.Value(ref cell);
            Levels(s, tile, s.Values);
            entry = new(cell, tile);
        });
    }

    static void DescribeOne(MapStream s, ComplexGridBigTileData tile)
    {
        Head(s);
        Levels(s, tile, (ref BigTileChildTemplateData[] places) =>
        {
            SingleRecord[] records = s.IsReading ? [] : Array.ConvertAll(places, SingleRecord.Of);
            s.Values(ref records);
            if (s.IsReading) places = Array.ConvertAll(records, record => record.Place);
        });
    }

    static void DescribeHeader(MapStream s, TileTemplates templates, int cells)
    {
        int majorVersion = 1;
        s.Value(ref majorVersion);
        s.Value(ref templates.version);
        templates.Describe(s);
        templates.DescribeRest(s, cells);
    }

    /// <summary>Every tile file begins with eight bytes that aren't used.</summary>
    static void Head(MapStream s)
    {
        long head = 0;
        s.Value(ref head);
    }

    static void Levels(MapStream s, ComplexGridBigTileData tile, MapStream.Field<BigTileChildTemplateData[]> places)
    {
        BigTileChildTemplateData[][] levels = [.. tile.objectsOfEachLOD];
        s.Items(ref levels, minSize: sizeof(int), places);
        if (s.IsReading) tile.objectsOfEachLOD.AddRange(levels);
    }

    /// <summary>An object as stored in a file with a single tile. It is two bytes longer than in the file for all tiles.</summary>
    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    readonly record struct SingleRecord(float x, float z, short template, short unused, TileObjectType type, int viewID)
    {
        public BigTileChildTemplateData Place => new(new(x, z, template, type), viewID);

        public static SingleRecord Of(BigTileChildTemplateData child) =>
            new(child.place.x, child.place.z, child.place.templateInitInfoIndex, 0, child.place.objectType, child.viewID);
    }
}
