namespace Plorn;

/// <summary>Response codes of a store's billing library.</summary>
public enum BillingResponseCode
{
    SERVICE_TIMEOUT = -3, FEATURE_NOT_SUPPORTED, SERVICE_DISCONNECTED, OK, USER_CANCELED, SERVICE_UNAVAILABLE, BILLING_UNAVAILABLE,
    ITEM_UNAVAILABLE, DEVELOPER_ERROR, ERROR, ITEM_ALREADY_OWNED, ITEM_NOT_OWNED,
}

public sealed record BillingAnswer<T>(BillingResponseCode Code, string DebugMessage, IReadOnlyList<T> Items)
{
    public BillingAnswer(BillingResponseCode code, string debugMessage = "") : this(code, debugMessage, []) { }
}

/// <param name="Price">The price as formatted by the store, usually with the currency.</param>
public sealed record SkuDetails(string Sku, string Price, string PriceCurrencyCode);

/// <param name="ProfileId">The order id of the payment service, which was passed to the payment sheet.</param>
/// <param name="OriginalJson">The data signed by the store. Its "orderId" is the store's own order number.</param>
public sealed record StorePurchase(
    string Sku, string ProfileId, string PurchaseToken, int PurchaseState, string Signature, string OriginalJson)
{
    const int Purchased = 1;

    /// <summary>False while the payment is pending.</summary>
    public bool IsPaid => PurchaseState == Purchased;

    public string StoreOrderId => JsonMembers.Of(OriginalJson)?.Text("orderId") ?? "";
}

/// <summary>Functions of a store that the game needs.</summary>
public interface IBillingClient
{
    Task<BillingAnswer<StorePurchase>> StartConnection();

    Task<BillingAnswer<SkuDetails>> QuerySkuDetails(IReadOnlyList<string> skus);

    /// <summary>Returns the purchases that haven't been consumed yet.</summary>
    Task<BillingAnswer<StorePurchase>> QueryPurchases();

    /// <summary>Opens the store's payment sheet, and returns when it is closed.</summary>
    Task<BillingAnswer<StorePurchase>> LaunchBillingFlow(SkuDetails details, string profileId);

    Task Consume(string purchaseToken);
}
