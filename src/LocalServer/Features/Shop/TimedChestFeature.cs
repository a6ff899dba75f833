using Cfg;

namespace LocalServer;

/// <summary>
/// Chests of two kinds, for heroes and for soldiers. After opening one, players have to wait or pay before they can open the next of its
/// kind.
/// </summary>
sealed class TimedChestFeature(TableSet tables, AssetFeature assets)
{
    /// <summary>Item ids of the chests.</summary>
    const int HeroChest = 6010100, SoldierChest = 5010001;

    /// <summary>Time from opening one chest until the next one of its kind can be opened without paying.</summary>
    static readonly TimeSpan pause = TimeSpan.FromMinutes(30);

    public TreasureBoxInfoAck Describe(Player player, TreasureBoxInfoReq request) =>
        new() { hero = Describe(player, HeroChest), soldier = Describe(player, SoldierChest) };

    public void Open(Player player, TreasureBoxOpenReq request)
    {
        if (CheckOpen(player, request.ID).Fails(out var err))
        {
            player.Send(new TreasureBoxOpenAck { err = err, ID = request.ID });
            return;
        }

        var content = tables.Get<CItem>(request.ID).CategoryParam!.Effect.Select(part => ResolveReward(player, part));
        var awards = assets.Exchange(player, CostOf(player, request.ID), content);
        player.TimedChests.OpensAt[request.ID] = (player.Now + pause).ToUnixTimeMilliseconds();
        player.Send(new TreasureBoxOpenAck { ID = request.ID, awards = [.. awards] });
        Notify(player);
    }

    Amount ResolveReward(Player player, Amount part) =>
        part.Typ == Amount.SoldierCard ? part with { Id = tables.SoldierInChest(part.Id, player.Progress.Stage) } : part;

    ErrCode CheckOpen(Player player, int chest)
    {
        if (chest is not (HeroChest or SoldierChest)) return ErrCodeTreasureBoxNotFound;
        return assets.Check(player, CostOf(player, chest));
    }

    public void OnLoggedIn(Player player, LoggedIn _) => Notify(player);

    void Notify(Player player) =>
        player.Send(new TreasureBoxInfoNtf { hero = Describe(player, HeroChest), soldier = Describe(player, SoldierChest) });

    static TreasureBoxInfo Describe(Player player, int chest) => new()
    {
        ID = chest,
        count = (int)player.Assets[AssetType.Item, chest],
        openTime = player.TimedChests.OpensAt.GetValueOrDefault(chest),
    };

    /// <summary>Returns what it costs to open a chest now: the chest itself, and the price of the remaining time.</summary>
    static List<Amount> CostOf(Player player, int chest)
    {
        long wait = Math.Max(0, player.TimedChests.OpensAt.GetValueOrDefault(chest) - player.NowMilliseconds);
        bool isForHeroes = chest == HeroChest;
        long haste = TableSet.TimedChestPrice(isForHeroes, wait);
        return [Amount.Item(chest), isForHeroes ? Amount.Diamonds(haste) : Amount.Gold(haste)];
    }
}

sealed class TimedChests
{
    /// <summary>When each chest can be opened without paying, by item id. Unix time in milliseconds.</summary>
    public Dictionary<int, long> OpensAt { get; } = [];
}

static class TimedChestSection
{
    extension(Player player)
    {
        public TimedChests TimedChests => player.Section<TimedChests>();
    }
}
