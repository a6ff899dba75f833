namespace Skeln.Map;

/// <summary>A rectangle of tiles that are wholly covered by fog.</summary>
public sealed class FogRect(int id, Rect2D tiles)
{
    public int id { get; } = id;
    public Rect2D tiles { get; private set; } = tiles;

    public bool isIntersectedWithViewport { get; set; }

    /// <summary>Extends this rectangle to cover both.</summary>
    public void Add(FogRect other)
    {
        var both = tiles;
        both.Add(other.tiles);
        tiles = both;
    }

    /// <summary>
    /// Returns what remains without a part of the rectangle: up to four strips, below, above, left and right of that part.
    /// </summary>
    public List<Rect2D> Subtract(Rect2D part)
    {
        List<Rect2D> strips =
        [
            tiles with { maxY = part.minY - 1 },
            tiles with { minY = part.maxY + 1 },
            new(tiles.minX, part.minY, part.minX - 1, part.maxY),
            new(part.maxX + 1, part.minY, tiles.maxX, part.maxY),
        ];
        strips.RemoveAll(strip => strip.IsEmpty());
        return strips;
    }
}
