namespace Client.Tests;

/// <summary>Rewards from the shipped tables, and a way to set what the player owns.</summary>
static class Goods
{
    public const int Gold = ConfigID.VM_Gold, Diamonds = ConfigID.VM_Diamond, GoldPack = 1001, Archer = 102001, Lamplighter = 1005001;
    public const string Parts = "Samples/SharedParts";

    public static TypIDVal Of(string type, int id, long amount = 1) => new() { typ = type, ID = id, val = amount };

    /// <summary>
    /// Returns the given number of items in table order, starting over at the end. Leaves out equipment, since each piece has its own
    /// number of stars.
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
