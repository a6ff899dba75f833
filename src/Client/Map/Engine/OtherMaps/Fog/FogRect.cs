namespace Skeln.Map;

/// <summary>A piece of unbroken fog, in whole tiles.</summary>
public sealed class FogRect(int id, Rect2D tiles)
{
    public int id { get; } = id;
    public Rect2D tiles { get; private set; } = tiles;

    /// <summary>It is in sight.</summary>
    public bool isIntersectedWithViewport { get; set; }

    /// <summary>Grows around both.</summary>
    public void Add(FogRect other)
    {
        var both = tiles;
        both.Add(other.tiles);
        tiles = both;
    }

    /// <summary>What is left without a part of it: the strips below, above, left and right of that part, as far as there are any.</summary>
    public List<Rect2D> Subtract(Rect2D part) =>
    [
        .. ((Rect2D[])
        [
            tiles with { maxY = part.minY - 1 },
            tiles with { minY = part.maxY + 1 },
            new(tiles.minX, part.minY, part.minX - 1, part.maxY),
            new(part.maxX + 1, part.minY, tiles.maxX, part.maxY),
        ]).Where(strip => !strip.IsEmpty()),
    ];
}
