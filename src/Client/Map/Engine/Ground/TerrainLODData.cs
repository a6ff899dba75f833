namespace Skeln.Map;

/// <summary>The file for the last levels of the terrain, with a grid of large tiles for each.</summary>
public sealed class TerrainLODData
{
    public string[] paths = [];
    public Grid[] grids = [];

    /// <summary>One entry per grid.</summary>
    public TerrainRenderTextureLODSetting[] settings = [];

    /// <summary>Returns null if the file is missing or empty.</summary>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public static TerrainLODData? Load(string path)
    {
        if (MapModuleResourceMgr.ReadOnce(path) is not { Length: > 0 } file) return null;

        var data = new TerrainLODData();
        data.Describe(MapStream.Read(file));
        bool fits = data.settings.Length == data.grids.Length;
        bool hasTemplates = data.grids.SelectMany(grid => grid.tiles).All(tile => (uint)tile.pathIndex < data.paths.Length);
        if (!fits || !hasTemplates) throw new InvalidDataException($"{path} refers to missing levels or templates.");

        return data;
    }

    public byte[] Save() => MapStream.Write(Describe);

    void Describe(MapStream s)
    {
        s.Texts(ref paths);
        s.Items(ref grids, 2 * sizeof(int), (ref Grid grid) =>
        {
            s.Value(ref grid.rows);
            s.Value(ref grid.cols);
            s.ValuesOf(grid.rows * grid.cols, ref grid.tiles);
        });
        s.Values(ref settings);
    }

    public struct Grid
    {
        public int rows, cols;

        /// <summary>Row by row.</summary>
        public Tile[] tiles;
    }

    public record struct Tile(Vector3 position, int pathIndex);
}
