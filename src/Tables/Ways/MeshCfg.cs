namespace Skeln.Map.Nav;

using System.Text;
using Skeln.Map.Geo;

/// <summary>File format of a map's walkable ground, which contains triangles, their types, and numbered regions.</summary>
public sealed class MeshCfg
{
    const int TypesVersion = 2, RegionsVersion = 3;

    public Coord[] Vertices = [];

    /// <summary>Three indices into <see cref="Vertices"/> for each triangle.</summary>
    public int[] Triangles = [];

    /// <summary>Type of each triangle. If empty, all have type 0.</summary>
    public ushort[] TriangleTypes = [];

    /// <summary>Settings by type. Types without settings are walkable.</summary>
    public TriangleTypeSetting?[] DefaultTypeSettings = [];

    /// <summary>Consecutive ranges, starting with the first triangle.</summary>
    public RegionRange[] Regions = [];

    /// <summary>Reads a text or binary file, depending on its extension.</summary>
    /// <exception cref="InvalidDataException">The file is truncated, or refers to vertices or triangles that don't exist.</exception>
    public static MeshCfg CreateMeshCfg(string filePath, byte[] file) =>
        filePath.EndsWith("json", StringComparison.Ordinal) ? CreateFromJson(file) : CreateFromBinary(file);

    static MeshCfg CreateFromBinary(byte[] file)
    {
        var mesh = new MeshCfg();
        mesh.Describe(MapStream.Read(file));
        mesh.Check();
        return mesh;
    }

    /// <summary>Reads a JSON list, whose first item has the same contents as a binary file except for settings and regions.</summary>
    static MeshCfg CreateFromJson(byte[] file)
    {
        var list = MiniJSON.Deserialize(Encoding.UTF8.GetString(file)) as List<object?>;
        var json = list?.FirstOrDefault() as Dictionary<string, object?> ?? throw new InvalidDataException("It has no mesh.");

        var mesh = new MeshCfg
        {
            Vertices =
            [
                .. List("vertices").Cast<Dictionary<string, object?>>().Select(place => new Coord(Number(place, "x"), Number(place, "z"))),
            ],
            Triangles = [.. List("triangles").Cast<List<object?>>().SelectMany(corners => corners).Select(Convert.ToInt32)],
        };
        if (json.GetValueOrDefault("triangletypes") is List<object?> types)
            mesh.TriangleTypes = [.. types.Select(Convert.ToUInt16)];
        mesh.Check();
        return mesh;

        List<object?> List(string key) =>
            json.GetValueOrDefault(key) as List<object?> ?? throw new InvalidDataException($"It lacks \"{key}\".");
        static int Number(Dictionary<string, object?> place, string key) => Convert.ToInt32(place.GetValueOrDefault(key));
    }

    public byte[] Save() => MapStream.Write(Describe);

    void Describe(MapStream s)
    {
        int header = 0, version = RegionsVersion;
        s.Value(ref header);
        s.Value(ref version);
        s.Values(ref Triangles);
        s.Values(ref Vertices);
        if (version >= TypesVersion)
        {
            s.ValuesOf(Triangles.Length / 3, ref TriangleTypes);
            s.Items(ref DefaultTypeSettings, minSize: 1, (ref TriangleTypeSetting? setting) =>
            {
                bool isThere = setting != null;
                s.Flag(ref isThere);
                if (!isThere) return;

                setting ??= new();
                s.Value(ref setting.typeID);
                s.Flag(ref setting.walkable);
            });
        }

        if (version >= RegionsVersion) s.Values(ref Regions);
    }

    void Check()
    {
        if (Triangles.AsSpan().ContainsAnyExceptInRange(0, Vertices.Length - 1))
            throw new InvalidDataException("Its triangles refer to missing corners.");
        if (Array.Exists(Regions, region => region.LastTriangle >= Triangles.Length / 3))
            throw new InvalidDataException("Its regions refer to missing triangles.");
    }

    /// <summary>A range of triangles in one region. It starts after the last triangle of the previous range.</summary>
    public readonly record struct RegionRange(int LastTriangle, int RegionID);
}

/// <summary>Shared by all triangles of a type, so that a whole region can be opened or closed at once.</summary>
public sealed class TriangleTypeSetting
{
    public ushort typeID;
    public bool walkable = true;
}
