using System.Text.Json;

namespace LocalServer;

/// <summary>The pay service: prices, orders, and the delivery of each order that a store was paid for.</summary>
sealed class PayFeature(TableSet tables, SignInFeature signIn, GiftFeature gifts, StoreFeature store)
{
    public const string Root = "/plorn/Pay";

    [Route($"{Root}/buylist")]
    public object Products(WebCall call) =>
        signIn.AsCharacter(call, _ => new { buy_list = tables.All<CR8GiftPrice>().Where(row => row.Suns > 0).Select(Describe) });

    /// <summary>
    /// Creates an order. The token identifies the player, and the price comes from the pack, so the request can't make anything cheaper.
    /// </summary>
    [Route($"{Root}/clientorder/create")]
    public object Create(WebCall call) => signIn.AsCharacter(call, player =>
    {
        if (gifts.FindForSale(player, ParsePackId(call["ext_info"])) is not { } pack)
            return new { order_id = "", error_msg = "The pack is not on offer." };
        if (call["product_id"] != $"{pack.Price}")
            return new { order_id = "", error_msg = "The price of the pack is different." };

        return new { order_id = player.PayOrders.Open(pack), prepay_info = "" };
    });

    /// <summary>Cancels an order, unless it has been paid. Unknown orders are ignored.</summary>
    [Route($"{Root}/cancel/clientorder")]
    public object Cancel(WebCall call) => signIn.AsCharacter(call, player =>
    {
        player.PayOrders.Cancel(call["order_id"]);
        return new { success = true };
    });

    [Route($"{Root}/unpaid/clientorder")]
    public object Unpaid(WebCall call) =>
        signIn.AsCharacter(call, player => new { order_list = player.PayOrders.Unpaid.Select(id => new { order_id = id }) });

    /// <summary>Ignored, because nothing is ever delivered on a client's word that it has paid.</summary>
    [Route($"{Root}/order/payment/state/upload")]
    public object UploadState(WebCall call) => signIn.AsCharacter(call, _ => new { success = true });

    /// <summary>Delivers the pack for a receipt from the store, once, even if the request is repeated.</summary>
    [Route($"{Root}/order/confirm")]
    public object Confirm(WebCall call) => signIn.AsCharacter(call, player =>
    {
        if (store.ReadReceipt(call["iap_data"], call["signature"]) is not { } receipt || receipt.Character != player.Id)
            return new { confirmed = false };
        if (player.PayOrders.Find(receipt.Order) is not { IsPaid: true } order)
            return new { confirmed = false };

        if (!order.IsDelivered)
        {
            order.IsDelivered = true;
            gifts.Deliver(player, order.Pack);
            player.Send(new IAPNtf { productID = receipt.Product, orderId = receipt.Id });
        }

        return new { confirmed = true };
    });

    /// <summary>Returns the id of the pack; 0 if the text contains none.</summary>
    static int ParsePackId(string extension)
    {
        try
        {
            var members = JsonSerializer.Deserialize<Dictionary<string, string>>(extension);
            return int.TryParse(members?.GetValueOrDefault("ShopProductKey"), out int id) ? id : 0;
        }
        catch (JsonException)
        {
            return 0;
        }
    }

    /// <summary>The client can't read the list if a price is missing, and skips entries without a <c>cp_product</c>.</summary>
    static Dictionary<string, string> Describe(CR8GiftPrice row) => new()
    {
        ["channel"] = "gplay",
        ["product_id"] = $"{row.Id}",
        ["cp_product"] = $"{row.Id}",
        ["name"] = $"{row.Id}",
        ["price"] = $"{row.Suns}",
        ["currency"] = PaperSuns.Currency,
        ["quantity"] = "1",
        ["category"] = "",
        ["times_limit"] = "0",
        ["open_time"] = "",
        ["close_time"] = "",
        ["r1"] = "",
        ["r2"] = "",
        ["r3"] = "",
        ["r4"] = "",
        ["r5"] = "",
    };
}

/// <summary>An order for a pack, whether or not it has been paid.</summary>
sealed class PayOrder
{
    public int Pack { get; set; }
    public int Price { get; set; }
    public bool IsPaid { get; set; }
    public bool IsDelivered { get; set; }
}

sealed class PayOrders
{
    readonly Dictionary<string, PayOrder> orders = [];

    int count;

    public IEnumerable<string> Unpaid => orders.Where(entry => !entry.Value.IsPaid).Select(entry => entry.Key);

    public PayOrder? Find(string id) => orders.GetValueOrDefault(id);

    /// <summary>Creates an order and removes unpaid ones, because two of them together could exceed a limit.</summary>
    public string Open(CR8Gift pack)
    {
        foreach (string former in Unpaid.ToList()) orders.Remove(former);

        string id = $"order-{++count}";
        orders[id] = new() { Pack = pack.Id, Price = pack.Price };
        return id;
    }

    public void Cancel(string id)
    {
        if (Find(id) is { IsPaid: false }) orders.Remove(id);
    }
}

static class PayOrdersSection
{
    extension(Player player)
    {
        public PayOrders PayOrders => player.Section<PayOrders>();
    }
}
