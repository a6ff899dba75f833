using System.Globalization;

namespace LocalServer;

/// <summary>Chests that are opened for diamonds or with keys. The server uses the same table of chances that players can look at.</summary>
sealed class ChestFeature(TableSet tables, AssetFeature assets)
{
    /// <summary>How the player pays for a chest, as given in the request.</summary>
    const int WithDiamonds = 1, WithKeys = 2;

    const int MaxAtOnce = 100;

    public void OnShopReady(Player player, ShopReady _) => Notify(player);

    public ShopBuyAck Open(Player player, ShopBuyReq request)
    {
        if (tables.Find<CR8Shop>(request.cfgId) is not { Cost: not null, MinorCost: not null } chest)
            return ErrCodeShopBuyItemNoExist;
        if (request.count is < 1 or > MaxAtOnce || request.costType is not (WithDiamonds or WithKeys))
            return ErrCodeWrongParam;

        bool isFree = request is { costType: WithKeys, count: 1 } && HasFreeChest(player, chest);
        Amount price = request.costType == WithDiamonds ? (Amount)chest.Cost : (Amount)chest.MinorCost;
        List<Amount> cost = isFree ? [] : [price * request.count];
        if (assets.Check(player, cost).Fails(out var shortage)) return shortage;

        Amount[] contents = [.. Enumerable.Range(0, request.count).Select(_ => Draw(player, chest.GoodsID))];
        var items = assets.Exchange(player, cost, contents);

        player.Chests.Opened.Increase(chest.Id, request.count);
        if (isFree) player.Chests.NextFree = player.NowMilliseconds + chest.Interval;
        Notify(player);
        return new() { items = [.. items] };
    }

    static bool HasFreeChest(Player player, CR8Shop chest) =>
        chest.Interval > 0 && player.NowMilliseconds >= player.Chests.NextFree;

    static double ChanceOf(CR8ProbabilityTipsIcon entry) => double.Parse(entry.DetailPro.TrimEnd('%'), CultureInfo.InvariantCulture);

    static void Notify(Player player) => player.Send(new ShopRecordsNtf
    {
        records = [.. player.Chests.Opened.Select(opened => new ShopRecord { cfgId = opened.Key, count = opened.Value })],
        nextFreeTime = player.Chests.NextFree,
    });

    Amount Draw(Player player, int group)
    {
        var entries = tables.All<CR8ProbabilityTipsIcon>().Where(entry => entry.GroupID == group).ToList();
        double roll = player.Random.NextDouble() * entries.Sum(ChanceOf);
        foreach (var entry in entries)
        {
            roll -= ChanceOf(entry);
            if (roll < 0) return assets.GoodsOf(entry.ItemID);
        }

        return assets.GoodsOf(entries[^1].ItemID);
    }
}

sealed class Chests
{
    /// <summary>Number of chests opened, by row.</summary>
    public Dictionary<int, int> Opened { get; } = [];

    /// <summary>When the next chest is free, in milliseconds.</summary>
    public long NextFree { get; set; }
}

static class ChestSection
{
    extension(Player player)
    {
        public Chests Chests => player.Section<Chests>();
    }
}
