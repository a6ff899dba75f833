namespace Skeln.Map;

/// <summary>The file that defines which plants grow on a map and in each of its cells.</summary>
public sealed class DetailSpriteFile
{
    /// <summary>Groups of plant templates. Each cell uses one of them.</summary>
    public string[][] groups = [];

    /// <summary>From this camera height on, the plants are invisible.</summary>
    public float alpha0Height = 18;

    /// <summary>Up to this camera height, the plants are fully visible.</summary>
    public float alpha1Height = 17;

    public bool crossfading = true;
    public bool updateScale;
    public int rows, cols;
    public int spriteCountPerGrid = 5;
    public float tileSize;
    public float gridSize = 10;

    /// <summary>For each cell of the map, row by row, its index in <see cref="groups"/>.</summary>
    public byte[] groupIndices = [];

    /// <summary>The number of cells along each side of a tile.</summary>
    public int CellsInTile => (int)(tileSize / gridSize);

    /// <exception cref="InvalidDataException">The file ends too early.</exception>
    public static DetailSpriteFile Read(byte[] file)
    {
        var sprites = new DetailSpriteFile();
        sprites.Describe(MapStream.Read(file));
        return sprites;
    }

    public byte[] Save() => MapStream.Write(Describe);

    void Describe(MapStream s)
    {
        var version = new Version(1, 1);
        string setting = "";
        s.Value(ref version);
        s.Items(ref groups, sizeof(int), (ref string[] paths) => s.Texts(ref paths));
        s.Value(ref alpha0Height);
        s.Value(ref alpha1Height);
        s.Flag(ref crossfading);
        s.Flag(ref updateScale);
        s.Text(ref setting);
        s.Value(ref rows);
        s.Value(ref cols);
        s.Value(ref tileSize);
        s.Value(ref gridSize);
        s.Value(ref spriteCountPerGrid);
        s.ValuesOf(CellsInTile * CellsInTile * rows * cols, ref groupIndices);
    }
}
