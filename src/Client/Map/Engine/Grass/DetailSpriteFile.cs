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
