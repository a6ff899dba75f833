namespace Skeln.Map;

/// <summary>The file that says what grows on a map, and which kinds in each cell.</summary>
public sealed class DetailSpriteFile
{
    /// <summary>The templates of each kind of ground.</summary>
    public string[][] groups = [];

    /// <summary>The height of the camera from which on nothing is seen.</summary>
    public float alpha0Height = 18;

    /// <summary>Up to this height of the camera all is fully seen.</summary>
    public float alpha1Height = 17;

    public bool crossfading = true;
    public bool updateScale;
    public int rows, cols;
    public int spriteCountPerGrid = 5;
    public float tileSize;
    public float gridSize = 10;

    /// <summary>The place in <see cref="groups"/> of each cell of the map, row by row.</summary>
    public byte[] groupIndices = [];

    /// <summary>How many cells a tile has along each side.</summary>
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
