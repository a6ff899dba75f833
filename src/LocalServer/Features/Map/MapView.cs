namespace LocalServer;

/// <summary>A part of the map, in thousandths of a unit.</summary>
readonly record struct MapArea(long Left, long Bottom, long Right, long Top)
{
    public static MapArea Around(Coord? middle, long width, long depth)
    {
        int x = middle?.X ?? 0;
        int z = middle?.Z ?? 0;
        return new(x - width / 2, z - depth / 2, x + width / 2, z + depth / 2);
    }

    /// <summary>The square that a circle with that radius just fills.</summary>
    public static MapArea AroundCircle(Coord middle, int units) => Around(middle, 2000L * units, 2000L * units);

    /// <summary>Whether any part of the way between the two points lies in it.</summary>
    public bool Touches(Coord from, Coord to)
    {
        // What is left of the way, from 0 to 1, when each border has cut off what lies behind it.
        double start = 0, end = 1;
        return Cut(from.X, to.X, Left, Right) && Cut(from.Z, to.Z, Bottom, Top);

        bool Cut(double first, double last, double low, double high)
        {
            double length = last - first;
            if (length == 0) return first >= low && first <= high;

            double enters = (low - first) / length, leaves = (high - first) / length;
            start = Math.Max(start, Math.Min(enters, leaves));
            end = Math.Min(end, Math.Max(enters, leaves));
            return start <= end;
        }
    }
}

/// <summary>What one client looks at, and what it has been told.</summary>
sealed class MapView
{
    /// <summary>The encoded records. An empty one stands for something of which the client may know an old state, or nothing.</summary>
    readonly Dictionary<long, byte[]> told = [];

    readonly CodedOutputStream writer = new();

    /// <summary>Null until the client has looked at the map.</summary>
    public MapArea? Area { get; private set; }

    /// <summary>How high the camera stands: 0 is the nearest.</summary>
    public int Level { get; private set; }

    public bool Knows(long id) => told.ContainsKey(id);

    public void LookAt(MapArea area, int level)
    {
        // What was sent before the map had opened may have reached nobody.
        if (Area == null) Distrust();
        Area = area;
        Level = level;
    }

    public void StartAnew()
    {
        Distrust();
        Area = null;
    }

    /// <returns>What the client doesn't know yet, and what it knows and sees no more. From now on it counts as told.</returns>
    public (List<EntityInfo> New, List<long> Gone) Compare(Dictionary<long, EntityInfo> seen)
    {
        List<long> gone = [.. told.Keys.Where(id => !seen.ContainsKey(id))];
        foreach (long id in gone) told.Remove(id);

        return ([.. seen.Values.Where(LearnIfNew)], gone);
    }

    /// <summary>Notes that the client was told of something in another way.</summary>
    public void Learn(EntityInfo entity) => told[entity.ID] = entity.ToBytes();

    /// <returns>False if the client never knew it.</returns>
    public bool Forget(long id) => told.Remove(id);

    /// <summary>Has everything told again, since the client may know an older state of it.</summary>
    public void Distrust()
    {
        foreach (long id in told.Keys) told[id] = [];
    }

    /// <summary>Has one thing told again, since the client may have let go of it.</summary>
    public void Distrust(long id)
    {
        if (told.ContainsKey(id)) told[id] = [];
    }

    /// <returns>False if the client was told of that very state.</returns>
    bool LearnIfNew(EntityInfo entity)
    {
        writer.Reset();
        entity.Encode(writer);
        if (told.TryGetValue(entity.ID, out byte[]? known) && writer.Written.SequenceEqual(known))
            return false;

        told[entity.ID] = writer.Written.ToArray();
        return true;
    }
}
