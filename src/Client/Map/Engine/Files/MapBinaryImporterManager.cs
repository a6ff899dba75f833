using Skeln.Map.config;

namespace Skeln.Map;

/// <summary>
/// Reads and writes map files. A file contains a tag, a version, a table with the start of each section, and the sections in any order.
/// Newer versions of a section only append fields.
/// </summary>
public static class MapBinaryImporterManager
{
    const string Tag = "comp";
    const int MajorVersion = 2;

    /// <summary>Logs an error and returns null if the file is missing or damaged.</summary>
    public static GridwrightData? Load(string path)
    {
        try
        {
            return Read(MapModuleResourceMgr.ReadOnce(path) ?? throw new InvalidDataException("There is no such file."));
        }
        catch (InvalidDataException broken)
        {
            Log.Error($"Load Map Failed: {path}: {broken.Message}");
            return null;
        }
    }

    /// <exception cref="InvalidDataException">The file has another major version or is damaged.</exception>
    public static GridwrightData Read(byte[] file)
    {
        var data = new GridwrightData();
        try
        {
            Describe(MapStream.Read(file), data);
            return data;
        }
        catch (InvalidDataException)
        {
            data.OnDestroy();
            throw;
        }
    }

    public static byte[] Save(GridwrightData data) => MapStream.Write(stream => Describe(stream, data));

    static void Describe(MapStream s, GridwrightData data)
    {
        string tag = Tag;
        var version = data.version with { mMajorVersion = MajorVersion };
        s.Text(ref tag);
        s.Value(ref version);
        if (version.mMajorVersion != MajorVersion)
            throw new InvalidDataException($"Its version is {version} instead of {MajorVersion}.");

        data.version = version;
        if (s.IsReading)
            Read(s, data);
        else
            Write(s, data);
    }

    static void Read(MapStream s, GridwrightData data)
    {
        s.Values(ref data.sectionDataOffset);
        foreach (var section in MapSections.All)
        {
            int entry = (int)section.Type;
            long start = entry < data.sectionDataOffset.Length ? data.sectionDataOffset[entry] : -1;
            if (start >= 0)
            {
                s.Position = start;
                section.Fields(s, data);
            }
            else if (section.IsRequired)
            {
                throw new InvalidDataException($"It lacks the section {section.Type}.");
            }
        }
    }

    static void Write(MapStream s, GridwrightData data)
    {
        long[] starts = [.. Enumerable.Repeat(-1L, (int)MapDataSectionType.Total)];
        long table = s.Position;
        s.Values(ref starts);
        foreach (var section in MapSections.All)
        {
            if (section.IsIn?.Invoke(data) == false) continue;

            starts[(int)section.Type] = s.Position;
            section.Fields(s, data);
        }

        // The table can only be filled in after all sections have been written.
        s.Position = table;
        s.Values(ref starts);
    }
}

/// <summary>The index of each section in the file's table.</summary>
public enum MapDataSectionType
{
    BlendTerrainLayer,
    CameraCollider,
    Camera,
    CircleBorderLayer,
    GridModelLayer2,
    GlobalObstacles,
    GridModelLayer,
    GridRegionSetting,
    LocalObstacles,
    LODLayer,
    ModelLayer,
    ModelTemplate,
    PolygonRiverLayer,
    RailwayLayer,
    Setting,
    TerrainTemplateManager,
    SplitFogLayer,
    SimpleBlendTerrainLayer,
    CityTerritoryLayer,
    TileBlockTerrainLayer,
    PluginLayerList,
    RegionLayer,
    RegionColorLayer,
    Total,
}

public readonly record struct Version(int mMajorVersion, int mMinorVersion)
{
    public string mVersionStr => $"{mMajorVersion}.{mMinorVersion}";

    public override string ToString() => mVersionStr;
}
