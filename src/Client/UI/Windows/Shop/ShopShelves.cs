namespace UI;

/// <summary>Size and position of a page's list.</summary>
/// <param name="Rows">Minimum number of rows. The bag uses this to show its free slots.</param>
/// <param name="Top">Distance from the top edge of the page.</param>
public readonly record struct ShopShelf(int CellsPerRow, int Rows, float Top);

/// <summary>
/// Places the lists of the bag and the store. In a narrow window, each has its own page. On a wide page, the bag is above the store, and
/// the cells of both are smaller if there are many items.
/// </summary>
public sealed class ShopShelves(SceneObject page, SkelnLoopListView list)
{
    const int CellsPerRow = 4, CellsPerBroadRow = 6;

    readonly LargeWhenFew size = list.SceneObject.Parent!.Get<LargeWhenFew>();

    /// <summary>Places the bag's list, with as many rows as there is room for.</summary>
    public ShopShelf PlaceBag(int count)
    {
        if (!Columns.IsBroad(page))
        {
            int inRow = size.Fit(CellsPerRow, count);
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
        if (!Columns.IsBroad(page)) return new(size.Fit(CellsPerRow, count), Rows: 0, Top: 0);

        var (inRow, bag, store) = Share();
        size.Take(bag, store);
        return new(inRow, Rows: 0, Top: bag);
    }

    /// <summary>Calculates a common cell size for both lists, and the resulting heights.</summary>
    (int CellsPerRow, float Bag, float Store) Share()
    {
        int inBag = Math.Max(1, ShopBagMgr.I.GetBagData().Count);
        int inStore = ShopBagMgr.I.GetDiamondShopData().Count;
        int inRow = size.Fit(CellsPerBroadRow, inBag, inStore);
        float store = size.HeightOf(inStore);
        return (inRow, page.RectTransform.Size.Y - store, store);
    }
}
