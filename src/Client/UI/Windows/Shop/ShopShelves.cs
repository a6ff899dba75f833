namespace UI;

/// <summary>Where the list of a page stands.</summary>
/// <param name="Rows">The least number of rows: the bag shows its free places.</param>
/// <param name="Top">Where it begins, below the upper rim of the page.</param>
public readonly record struct ShopShelf(int InRow, int Rows, float Top);

/// <summary>
/// Shares the room between the lists of the bag and of the store. On a broad page the bag stands over the store, with cells as large as
/// leave all of both in sight, and only a very full bag scrolls. Elsewhere each has a page of its own.
/// </summary>
public sealed class ShopShelves(SceneObject page, SkelnLoopListView list)
{
    const int CellsInRow = 4, CellsInBroadRow = 6;

    readonly LargeWhenFew size = list.SceneObject.Parent!.Get<LargeWhenFew>();

    /// <summary>Places the bag, with as many rows as there is room for.</summary>
    public ShopShelf PlaceBag(int count)
    {
        if (!Columns.IsBroad(page))
        {
            int inRow = size.Fit(CellsInRow, count);
            int inSight = (int)(list.SceneObject.RectTransform.Rect.Size.Y / size.Row);
            return new(inRow, Rows: count > 0 ? inSight : 0, Top: 0);
        }

        var (inBroadRow, bag, _) = Share();
        size.Take(0, bag);
        int rows = 1;
        while (size.HeightOf((rows + 1) * inBroadRow) <= bag) rows++;
        return new(inBroadRow, rows, Top: 0);
    }

    public ShopShelf PlaceStore(int count)
    {
        if (!Columns.IsBroad(page)) return new(size.Fit(CellsInRow, count), Rows: 0, Top: 0);

        var (inRow, bag, store) = Share();
        size.Take(bag, store);
        return new(inRow, Rows: 0, Top: bag);
    }

    /// <summary>Makes the cells of both lists equally large, and gives the heights that these have then.</summary>
    (int InRow, float Bag, float Store) Share()
    {
        int inBag = Math.Max(1, ShopBagMgr.I.GetBagData().Count);
        int inStore = ShopBagMgr.I.GetDiamondShopData().Count;
        int inRow = size.Fit(CellsInBroadRow, inBag, inStore);
        float store = size.HeightOf(inStore);
        return (inRow, page.RectTransform.Size.Y - store, store);
    }
}
