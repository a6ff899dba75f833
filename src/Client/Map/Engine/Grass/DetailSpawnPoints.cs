namespace Skeln.Map;

/// <summary>The file with a few numbers per cell that determine which plants grow where. Cells may share the same numbers.</summary>
public sealed class DetailSpawnPoints
{
    /// <summary>The start of each cell's keys; negative if nothing grows in the cell.</summary>
    public int[] offsets = [];

    /// <summary>Groups of keys. Each group starts with its length.</summary>
    public byte[] keys = [];

    /// <exception cref="InvalidDataException">The file ends too early, or contains an offset beyond its end.</exception>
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
