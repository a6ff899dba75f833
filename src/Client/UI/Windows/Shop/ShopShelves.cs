namespace UI;

/// <summary>
/// How a broad page has the bag over the item store: with cells as large as leave all of both in sight. Only a very full bag scrolls.
/// </summary>
/// <param name="Zoom">Of the cells, as against a column.</param>
public readonly record struct ShopShelves(int CellsInRow, float Zoom, float BagHeight)
{
    const float HeadHeight = 64, RowHeight = 228;

    static readonly (int Cells, float Zoom)[] sizes = [(4, 1.47f), (5, 1.2f), (6, 1)];

    /// <param name="least">So many stand in a row already. None grows when another goes: the next click would hit the wrong one.</param>
    public static ShopShelves For(int inBag, int inStore, float height, int least)
    {
        foreach (var (cells, zoom) in sizes)
            if (cells >= least && Bag(cells, zoom) + Store(cells, zoom) <= height) return new(cells, zoom, Bag(cells, zoom));

        var (most, usual) = sizes[^1];
        return new(most, usual, height - Store(most, usual));

        float Bag(int cells, float zoom) => zoom * HeightOf(inBag, cells);
        float Store(int cells, float zoom) => zoom * HeightOf(inStore, cells);
    }

    static float HeightOf(int count, int cells) => HeadHeight + RowHeight * Math.Max(1, (count + cells - 1) / cells);
}
