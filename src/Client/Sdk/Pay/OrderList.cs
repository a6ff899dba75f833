namespace Plorn;

/// <summary>Orders made on this device. They are stored so that an open one can be cancelled before the next order.</summary>
static class OrderList
{
    const string Cancelled = "ORDER_CANCEL";
    const string Time = "ORDER_TIME";

    static readonly TimeSpan life = TimeSpan.FromDays(3);

    /// <summary>Returns the latest order that may still be open, or null if there is none.</summary>
    public static string? FindOpen() => Read().LastOrDefault(entry => entry.Value.GetValueOrDefault(Cancelled) == "0").Key;

    public static void Add(string orderId, BuyItemInfo info) => Change(orders => orders[orderId] = new()
    {
        ["ClientID"] = info.ClientID,
        ["AccountID"] = info.AccountID,
        ["ServerID"] = info.ServerID,
        ["Provider"] = info.Provider,
        ["PayToken"] = "", // The file format requires this entry, but its value is a secret.
        ["ProductID"] = info.ProductID,
        ["Quantity"] = info.Quantity,
        ["CPProduct"] = info.CPProduct,
        ["CharacterID"] = info.CharacterID,
        ["ExtensionInfo"] = info.ExtensionInfo,
        ["ShopProductKey"] = "",
        ["price"] = "",
        ["currency"] = "",
        ["productName"] = "",
        [Cancelled] = "0",
        [Time] = new DateTimeOffset(Clock.UtcNow).ToUnixTimeSeconds().ToString(),
    });

    public static void MarkCancelled(string orderId) => Change(orders => orders.GetValueOrDefault(orderId)?[Cancelled] = "1");

    public static void Remove(string orderId) => Change(orders => orders.Remove(orderId));

    public static void RemoveExpired()
    {
        long oldest = (new DateTimeOffset(Clock.UtcNow) - life).ToUnixTimeSeconds();
        Change(orders =>
        {
            foreach (var (id, order) in orders.ToList())
            {
                if (long.TryParse(order.GetValueOrDefault(Time), out long createdAt) && createdAt < oldest)
                    orders.Remove(id);
            }
        });
    }

    /// <summary>Changes the stored orders. If they can't be saved, this is only logged, so that the purchase can continue.</summary>
    static void Change(Action<Dictionary<string, Dictionary<string, string>>> change)
    {
        var orders = Read();
        change(orders);
        JsonFile.TryWrite(GlobalUtil.sPayOrderListPath, orders, "SaveOrderListJson");
    }

    static Dictionary<string, Dictionary<string, string>> Read() =>
        JsonFile.Read<Dictionary<string, Dictionary<string, string>>>(GlobalUtil.sPayOrderListPath);
}
