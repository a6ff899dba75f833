namespace Skeln.Map;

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
