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

    /// <summary>Returns the bounding square of a circle with this radius.</summary>
    public static MapArea AroundCircle(Coord middle, int units) => Around(middle, 2000L * units, 2000L * units);

    /// <summary>Whether any part of the line between two points is inside the area.</summary>
    public bool Touches(Coord from, Coord to)
    {
        // The part of the line that is left after clipping it at each border, from 0 to 1.
        double start = 0, end = 1;
        return Clip(from.X, to.X, Left, Right) && Clip(from.Z, to.Z, Bottom, Top);

        bool Clip(double first, double last, double low, double high)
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

/// <summary>What a client is looking at, and what it has been sent.</summary>
sealed class MapView
{
    /// <summary>The records that were sent, in encoded form. If one is empty, the client may have an old version of it, or none.</summary>
    readonly Dictionary<long, byte[]> told = [];

    readonly CodedOutputStream writer = new();

    /// <summary>The area that the client requested last; null for none.</summary>
    public MapArea? Area { get; private set; }

    /// <summary>Height of the camera; 0 is the closest.</summary>
    public int Level { get; private set; }

    public bool HasSent(long id) => told.ContainsKey(id);

    public void LookAt(MapArea area, int level)
    {
        // Anything sent before the client requested an area may have been lost.
        if (Area == null) Invalidate();
        Area = area;
        Level = level;
    }

    public void Reset()
    {
        Invalidate();
        Area = null;
    }

    /// <summary>Returns the changes to what the client was sent. They count as sent from now on.</summary>
    /// <returns>Entities that are new or have changed, and the ids of those that are no longer visible.</returns>
    public (List<EntityInfo> New, List<long> Gone) Compare(Dictionary<long, EntityInfo> seen)
    {
        List<long> removed = [.. told.Keys.Where(id => !seen.ContainsKey(id))];
        foreach (long id in removed) told.Remove(id);

        return ([.. seen.Values.Where(MarkSentIfNew)], removed);
    }

    /// <summary>Records that the client was sent an entity in another way.</summary>
    public void MarkSent(EntityInfo entity) => told[entity.ID] = entity.ToBytes();

    /// <returns>False if the client wasn't sent the entity.</returns>
    public bool Forget(long id) => told.Remove(id);

    /// <summary>Makes sure that everything is sent again.</summary>
    public void Invalidate()
    {
        foreach (long id in told.Keys) told[id] = [];
    }

    /// <summary>Makes sure that one entity is sent again.</summary>
    public void Invalidate(long id)
    {
        if (told.ContainsKey(id)) told[id] = [];
    }

    /// <returns>False if the client already has exactly this version.</returns>
    bool MarkSentIfNew(EntityInfo entity)
    {
        writer.Reset();
        entity.Encode(writer);
        if (told.TryGetValue(entity.ID, out byte[]? previous) && writer.Written.SequenceEqual(previous))
            return false;

        told[entity.ID] = writer.Written.ToArray();
        return true;
    }
}
