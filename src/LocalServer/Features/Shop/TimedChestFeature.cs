using Cfg;

namespace LocalServer;

/// <summary>
/// Chests that open by the clock, one after another: one kind with what heroes need, one with soldiers. Those who can't wait pay.
/// </summary>
sealed class TimedChestFeature(TableSet tables, AssetFeature assets)
{
    /// <summary>The chests by their items.</summary>
    const int HeroChest = 6010100, SoldierChest = 5010001;

    /// <summary>The next one of a kind is won some stages later: a player who plays on doesn't wait.</summary>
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

        var content = tables.Get<CItem>(request.ID).CategoryParam!.Effect.Select(part => AsOfNow(player, part));
        var awards = assets.Exchange(player, CostOf(player, request.ID), content);
        player.TimedChests.OpensAt[request.ID] = (player.Now + pause).ToUnixTimeMilliseconds();
        player.Send(new TreasureBoxOpenAck { ID = request.ID, awards = [.. awards] });
        Tell(player);
    }

    Amount AsOfNow(Player player, Amount part) =>
        part.Typ == Amount.SoldierCard ? part with { Id = tables.SoldierInChest(part.Id, player.Progress.Stage) } : part;

    ErrCode CheckOpen(Player player, int chest)
    {
        if (chest is not (HeroChest or SoldierChest)) return ErrCodeTreasureBoxNotFound;
        return assets.Check(player, CostOf(player, chest));
    }

    public void OnLoggedIn(Player player, LoggedIn _) => Tell(player);

    void Tell(Player player) =>
        player.Send(new TreasureBoxInfoNtf { hero = Describe(player, HeroChest), soldier = Describe(player, SoldierChest) });

    static TreasureBoxInfo Describe(Player player, int chest) => new()
    {
        ID = chest,
        count = (int)player.Assets[AssetType.Item, chest],
        openTime = player.TimedChests.OpensAt.GetValueOrDefault(chest),
    };

    /// <summary>The chest itself, and the price of the minutes that are left.</summary>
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
    /// <summary>When each chest opens, by its item, in server milliseconds.</summary>
    public Dictionary<int, long> OpensAt { get; } = [];
}

static class TimedChestSection
{
    extension(Player player)
    {
        public TimedChests TimedChests => player.Section<TimedChests>();
    }
}
