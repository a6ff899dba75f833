using System.Text.Json;

namespace LocalServer;

/// <summary>
/// The store on this machine. It sells packs for paper suns, which can't be bought, but are added every day. For each purchase it signs a
/// receipt, and keeps it until the game has consumed the purchase, so that nothing is lost if the client crashes.
/// </summary>
sealed class StoreFeature(World world, TableSet tables, SignInFeature signIn)
{
    const string Root = "/plorn/Pay/store";

    // Response codes of a store's billing library.
    const int Ok = 0, ItemUnavailable = 4, Declined = 6, NotOwned = 8;

    StoreKey Key => world.Shared.Get<StoreKey>();

    /// <summary>Creates the purse immediately, because suns are counted from the player's first day on.</summary>
    public void OnCreated(Player player, CharacterCreated _) => player.Section<SunPurse>();

    [Route($"{Root}/products")]
    public object Products(WebCall call) => signIn.AsCharacter(call, _ => new
    {
        code = Ok,
        products = tables.All<CR8GiftPrice>().Where(row => row.Suns > 0)
            .Select(row => new { product_id = $"{row.Id}", price = PaperSuns.Write(row.Suns), currency = PaperSuns.Currency }),
    });

    /// <summary>Returns how many suns the player has, how many will be added next, and when; 0 if the purse is full.</summary>
    [Route($"{Root}/credit")]
    public object Balance(WebCall call) => signIn.AsCharacter(call, player => new
    {
        code = Ok,
        suns = player.Suns.Left,
        rising = player.Suns.NextRefill,
        rises_at = player.Suns.NextRefill == 0 ? 0 : player.EndOfDay.ToUnixTimeMilliseconds(),
    });

    /// <summary>Returns what the payment sheet shows before the player buys.</summary>
    [Route($"{Root}/offer")]
    public object Offer(WebCall call) => signIn.AsCharacter(call, player =>
    {
        if (FindOpenOrder(player, call) is not var (order, price)) return new { code = ItemUnavailable };

        var pack = tables.Get<CR8Gift>(order.Pack);
        return new
        {
            code = Ok,
            pack = pack.Id,
            name = pack.Name,
            picture = pack.Asset,
            price = price.Suns,
            suns = player.Suns.Left,
            enough_at = player.Suns.AffordableAt(price.Suns, player).ToUnixTimeMilliseconds(),
        };
    });

    [Route($"{Root}/buy")]
    public object Buy(WebCall call) => signIn.AsCharacter(call, player =>
    {
        if (FindOpenOrder(player, call) is not var (order, price)) return new { code = ItemUnavailable };
        if (!player.Suns.TrySpend(price.Suns)) return new { code = Declined };

        order.IsPaid = true;
        var purchase = player.StorePurchases.Add(player.Id, call["order_id"], $"{price.Id}");
        return new { code = Ok, purchases = new[] { Sign(purchase) } };
    });

    /// <summary>Returns purchases that were paid for, but not consumed yet.</summary>
    [Route($"{Root}/purchases")]
    public object Purchases(WebCall call) =>
        signIn.AsCharacter(call, player => new { code = Ok, purchases = player.StorePurchases.Unconsumed.Select(Sign) });

    [Route($"{Root}/consume")]
    public object Consume(WebCall call) => signIn.AsCharacter(call, player =>
    {
        int consumed = player.StorePurchases.Unconsumed.RemoveAll(receipt => receipt.Id == call["token"]);
        return new { code = consumed > 0 ? Ok : NotOwned };
    });

    /// <summary>Returns the receipt; null if this store hasn't signed exactly this text.</summary>
    public Receipt? ReadReceipt(string text, string signature) =>
        Key.Verify(text, signature) ? JsonSerializer.Deserialize<Receipt>(text) : null;

    (PayOrder Order, CR8GiftPrice Price)? FindOpenOrder(Player player, WebCall call) =>
        player.PayOrders.Find(call["order_id"]) is { IsPaid: false } order && call["product_id"] == $"{order.Price}"
            ? (order, tables.Get<CR8GiftPrice>(order.Price))
            : null;

    object Sign(Receipt receipt)
    {
        string text = JsonSerializer.Serialize(receipt);
        return new
        {
            product_id = receipt.Product,
            order_id = receipt.Order,
            purchase_token = receipt.Id,
            purchase_state = 1,
            iap_data = text,
            signature = Key.Sign(text),
        };
    }
}

/// <summary>A receipt, which the store signs.</summary>
/// <param name="Id">The store's own id for the purchase.</param>
/// <param name="Order">Id of the paid order in the pay service.</param>
sealed record Receipt(
    [property: System.Text.Json.Serialization.JsonPropertyName("orderId")] string Id, string Order, string Product, long Character);

sealed class StoreKey : SigningKey;

sealed class StorePurchases
{
    int count;

    public List<Receipt> Unconsumed { get; } = [];

    public Receipt Add(long character, string order, string product)
    {
        Receipt receipt = new($"{character}-{++count}", order, product, character);
        Unconsumed.Add(receipt);
        return receipt;
    }
}

static class StoreSections
{
    extension(Player player)
    {
        public SunPurse Suns => player.Section<SunPurse>().ForToday(player);
        public StorePurchases StorePurchases => player.Section<StorePurchases>();
    }
}
