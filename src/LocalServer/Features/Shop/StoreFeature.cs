using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Cfg;

namespace LocalServer;

/// <summary>
/// The store on this machine. It sells for play credit, which each day brings and no money buys, and signs for what it has sold.
/// A purchase stays here until the game has consumed it, so none is lost with the client.
/// </summary>
sealed class StoreFeature(World world, TableSet tables, SignInFeature signIn)
{
    const string Root = "/plorn/Pay/store";

    // The answers of a store's billing library.
    const int Ok = 0, ItemUnavailable = 4, Declined = 6, NotOwned = 8;

    /// <summary>The days of the play credit count from the player's first.</summary>
    public void OnCreated(Player player, CharacterCreated _) => player.Section<PlayCredit>();

    [Route($"{Root}/products")]
    public object Products(WebCall call) => AsCharacter(call, _ => new
    {
        code = Ok,
        products = tables.All<CR8GiftPrice>().Where(row => row.Dollar > 0)
            .Select(row => new { product_id = $"{row.Id}", price = PriceOf(row), currency = "USD" }),
    });

    [Route($"{Root}/credit")]
    public object Credit(WebCall call) => AsCharacter(call, player => new { code = Ok, credit = player.PlayCredit.ToString() });

    /// <summary>What the sheet says before anything is bought.</summary>
    [Route($"{Root}/offer")]
    public object Offer(WebCall call) => AsCharacter(call, player =>
    {
        if (OpenOrder(player, call) is not var (order, price)) return new { code = ItemUnavailable };

        var pack = tables.Get<CR8Gift>(order.Pack);
        return new
        {
            code = Ok,
            name = pack.Name,
            picture = pack.Asset,
            price = PriceOf(price),
            credit = player.PlayCredit.ToString(),
            is_covered = player.PlayCredit.Covers(CentsOf(price)),
        };
    });

    [Route($"{Root}/buy")]
    public object Buy(WebCall call) => AsCharacter(call, player =>
    {
        if (OpenOrder(player, call) is not var (order, price)) return new { code = ItemUnavailable };
        if (!player.PlayCredit.TryTake(CentsOf(price))) return new { code = Declined };

        order.IsPaid = true;
        var purchase = player.StorePurchases.Add(player.Id, call["order_id"], $"{price.Id}");
        return new { code = Ok, purchases = new[] { Signed(purchase) } };
    });

    /// <summary>What is paid for and not yet consumed.</summary>
    [Route($"{Root}/purchases")]
    public object Purchases(WebCall call) =>
        AsCharacter(call, player => new { code = Ok, purchases = player.StorePurchases.Unconsumed.Select(Signed) });

    [Route($"{Root}/consume")]
    public object Consume(WebCall call) =>
        AsCharacter(call, player =>
            new { code = player.StorePurchases.Unconsumed.RemoveAll(receipt => receipt.Id == call["token"]) > 0 ? Ok : NotOwned });

    /// <summary>Null unless this store has signed the very text.</summary>
    public Receipt? ReadReceipt(string text, string signature) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Sign(text)), Encoding.UTF8.GetBytes(signature))
            ? JsonSerializer.Deserialize<Receipt>(text)
            : null;

    static int CentsOf(CR8GiftPrice row) => (int)MathF.Round(row.Dollar * 100);

    static string PriceOf(CR8GiftPrice row) => PlayMoney.Write(row.Dollar);

    (PayOrder Order, CR8GiftPrice Price)? OpenOrder(Player player, WebCall call) =>
        player.PayOrders.Find(call["order_id"]) is { IsPaid: false } order && call["product_id"] == $"{order.Price}"
            ? (order, tables.Get<CR8GiftPrice>(order.Price))
            : null;

    object AsCharacter(WebCall call, Func<Player, object> answer) =>
        signIn.CharacterOf(call) is { } player ? answer(player) : SignInFeature.NotAllowed;

    object Signed(Receipt receipt)
    {
        string text = JsonSerializer.Serialize(receipt);
        return new
        {
            product_id = receipt.Product,
            order_id = receipt.Order,
            purchase_token = receipt.Id,
            purchase_state = 1,
            iap_data = text,
            signature = Sign(text),
        };
    }

    string Sign(string text) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(world.Shared.Get<StoreKey>().Bytes, Encoding.UTF8.GetBytes(text)));
}

/// <summary>What the store signs.</summary>
/// <param name="Id">The store's own number of the purchase.</param>
/// <param name="Order">The order of the pay service that it pays.</param>
sealed record Receipt(
    [property: System.Text.Json.Serialization.JsonPropertyName("orderId")] string Id, string Order, string Product, long Character);

sealed class StoreKey
{
    public byte[] Bytes { get; } = RandomNumberGenerator.GetBytes(32);
}

/// <summary>In cents: five a day, kept up to twenty.</summary>
sealed class PlayCredit : IStartsWithPlayer
{
    const int PerDay = 500, Most = 2000;

    int cents = PerDay;
    long day;

    public void Start(Player player) => day = player.Day;

    public PlayCredit At(Player player)
    {
        cents = (int)Math.Min(Most, cents + (player.Day - day) * PerDay);
        day = player.Day;
        return this;
    }

    public bool Covers(int price) => price <= cents;

    public bool TryTake(int price)
    {
        if (!Covers(price)) return false;

        cents -= price;
        return true;
    }

    public override string ToString() => PlayMoney.Write(cents / 100m);
}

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
        public PlayCredit PlayCredit => player.Section<PlayCredit>().At(player);
        public StorePurchases StorePurchases => player.Section<StorePurchases>();
    }
}
