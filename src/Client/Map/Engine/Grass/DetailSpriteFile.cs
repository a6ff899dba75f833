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
        int cellsInTile = (int)(tileSize / gridSize);
        s.ValuesOf(cellsInTile * cellsInTile * rows * cols, ref groupIndices);
    }
}

/// <summary>The file with a few numbers for each cell, from which it follows where something grows. Cells may share them.</summary>
public sealed class DetailSpawnPoints
{
    /// <summary>Where each cell's run of keys begins; below 0 for a cell in which nothing grows.</summary>
    public int[] offsets = [];

    /// <summary>Runs of keys. A number with its length stands before each run.</summary>
    public byte[] keys = [];

    /// <exception cref="InvalidDataException">The file ends too early, or refers beyond its end.</exception>
    public static DetailSpawnPoints Read(byte[] file)
    {
        var places = new DetailSpawnPoints();
        places.Describe(MapStream.Read(file));
        foreach (int offset in places.offsets)
        {
            if (offset < 0) continue;

            bool isComplete = offset < places.keys.Length && offset + places.keys[offset] < places.keys.Length;
            if (!isComplete) throw new InvalidDataException("A cell refers beyond the last key.");
        }

        return places;
    }

    public byte[] Save() => MapStream.Write(Describe);

    public ReadOnlySpan<byte> KeysOf(int cell)
    {
        int start = cell < offsets.Length ? offsets[cell] : -1;
        return start < 0 ? [] : keys.AsSpan(start + 1, keys[start]);
    }

    void Describe(MapStream s)
    {
        var version = new Version(1, 1);
        s.Value(ref version);
        s.Values(ref offsets);
        s.Values(ref keys);
    }
}

/// <summary>Gives numbers from 0 to 1 that are always the same for a cell, which is named by its tile and its place in that.</summary>
readonly struct CellDice(int tileX, int tileY, int cellX, int cellY)
{
    // With other numbers in these tables all plants would stand elsewhere.
    const int Seed = 3752256;
    const int Most = 4194303;

    static readonly int[] masks =
    [
        1664787, 1607698, 2121976, 1707312, .. Enumerable.Range(4, 252).Select(key => (int)(LandSource.Chance(key, 0, 26) * Most)),
    ];

    static readonly byte[] blocksI = [6, 12, 0, 11, 5, 15, 8, 1, 9, 17, 10, 3, 2, 16, 4, 14, 7, 13];
    static readonly byte[] blocksJ = [1, 8, 9, 14, 11, 5, 4, 15, 3, 10, 12, 17, 7, 16, 0, 2, 13, 6];

    static readonly byte[] blocksK =
    [
        26, 11, 6, 24, 32, 35, 19, 25, 13, 28, 4, 33, 9, 31, 37, 22, 0, 2, 39, 5, 10, 17, 15, 21, 14, 7, 29, 34, 36, 8, 12, 16, 38, 23, 30,
        3, 27, 1, 20, 18,
    ];

    static readonly byte[] blocksL =
    [
        13, 8, 14, 25, 1, 7, 30, 0, 31, 23, 36, 29, 4, 17, 35, 33, 21, 39, 15, 6, 3, 19, 26, 11, 12, 37, 2, 5, 34, 24, 32, 9, 22, 38, 18,
        10, 28, 27, 16, 20,
    ];

    readonly int cell = Seed ^ blocksJ[cellX] + blocksL[tileY] * 65536 + blocksI[cellY] * 2048 + blocksK[tileX] * 32;

    /// <summary>False for tiles too far out, and for tiles with too many cells. Nothing grows there.</summary>
    public static bool Reaches(int tileX, int tileY, int cellsInTile) =>
        tileX < blocksK.Length && tileY < blocksL.Length && cellsInTile <= blocksI.Length;

    public float Number(int key) => (cell ^ masks[key & 255]) / (float)Most;
}
