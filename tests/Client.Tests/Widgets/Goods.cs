namespace Client.Tests;

/// <summary>Rewards out of the shipped tables, and a purse to compare them with.</summary>
static class Goods
{
    public const int Gold = ConfigID.VM_Gold, Diamonds = ConfigID.VM_Diamond, GoldPack = 1001, Archer = 102001, Lamplighter = 1005001;
    public const string Parts = "Samples/SharedParts";

    public static TypIDVal Of(string type, int id, long amount = 1) => new() { typ = type, ID = id, val = amount };

    /// <summary>
    /// That many items, in the order of their table and round again. Equipment isn't among them: each piece has its own number of stars.
    /// </summary>
    public static List<TypIDVal> Items(int count)
    {
        var rows = CH<CItem>.RawList().Where(row => row.Class != "item_equip").ToList();
        return [.. Enumerable.Range(0, count).Select(i => Of("item", rows[i % rows.Count].Id, 1 + i * i * 7))];
    }

    public static void Own(params TypIDVal[] goods)
    {
        PlayerAssetsMgr.I.Init();
        MessageMgr.Notify(typeof(AssetNtf),
            new AssetNtf { assets = [.. goods.Select(good => new Asset { typ = good.typ, ID = good.ID, val = good.val })] });
    }
}
