namespace Plorn;

/// <summary>The orders that this device has made, kept so that one left open can be cancelled before the next.</summary>
static class OrderList
{
    const string Cancelled = "ORDER_CANCEL";
    const string Time = "ORDER_TIME";

    static readonly TimeSpan life = TimeSpan.FromDays(3);

    /// <summary>The latest order that may still be open.</summary>
    public static string? FindOpen() => Read().LastOrDefault(entry => entry.Value.GetValueOrDefault(Cancelled) == "0").Key;

    public static void Add(string orderId, BuyItemInfo info) => Change(orders => orders[orderId] = new()
    {
        ["ClientID"] = info.ClientID,
        ["AccountID"] = info.AccountID,
        ["ServerID"] = info.ServerID,
        ["Provider"] = info.Provider,
        ["PayToken"] = "", // A secret: readers want the entry, and nobody its value.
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
                if (long.TryParse(order.GetValueOrDefault(Time), out long made) && made < oldest)
                    orders.Remove(id);
            }
        });
    }

    /// <summary>Changes the stored orders. A disk that takes nothing more doesn't stop a purchase.</summary>
    static void Change(Action<Dictionary<string, Dictionary<string, string>>> change)
    {
        var orders = Read();
        change(orders);
        JsonFile.TryWrite(GlobalUtil.sPayOrderListPath, orders, "SaveOrderListJson");
    }

    static Dictionary<string, Dictionary<string, string>> Read() =>
        JsonFile.Read<Dictionary<string, Dictionary<string, string>>>(GlobalUtil.sPayOrderListPath);
}
