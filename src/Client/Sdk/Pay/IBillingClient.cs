namespace Plorn;

/// <summary>The answers of a store's billing library.</summary>
public enum BillingResponseCode
{
    SERVICE_TIMEOUT = -3, FEATURE_NOT_SUPPORTED, SERVICE_DISCONNECTED, OK, USER_CANCELED, SERVICE_UNAVAILABLE, BILLING_UNAVAILABLE,
    ITEM_UNAVAILABLE, DEVELOPER_ERROR, ERROR, ITEM_ALREADY_OWNED, ITEM_NOT_OWNED,
}

public sealed record BillingAnswer<T>(BillingResponseCode Code, string DebugMessage, IReadOnlyList<T> Items)
{
    public BillingAnswer(BillingResponseCode code, string debugMessage = "") : this(code, debugMessage, []) { }
}

/// <param name="Price">The store's own text, with the currency.</param>
public sealed record SkuDetails(string Sku, string Price, string PriceCurrencyCode);

/// <param name="ProfileId">The order of the pay service that was given to the sheet.</param>
/// <param name="OriginalJson">What the store has signed; its "orderId" is the store's own number.</param>
public sealed record StorePurchase(
    string Sku, string ProfileId, string PurchaseToken, int PurchaseState, string Signature, string OriginalJson)
{
    const int Purchased = 1;

    /// <summary>False while the payment is still under way.</summary>
    public bool IsPaid => PurchaseState == Purchased;

    public string StoreOrderId => JsonMembers.Of(OriginalJson)?.Text("orderId") ?? "";
}

/// <summary>What the game needs of a store.</summary>
public interface IBillingClient
{
    Task<BillingAnswer<StorePurchase>> StartConnection();

    Task<BillingAnswer<SkuDetails>> QuerySkuDetails(IReadOnlyList<string> skus);

    /// <summary>The purchases that are not yet consumed.</summary>
    Task<BillingAnswer<StorePurchase>> QueryPurchases();

    /// <summary>Opens the store's sheet, and answers when it has closed.</summary>
    Task<BillingAnswer<StorePurchase>> LaunchBillingFlow(SkuDetails details, string profileId);

    Task Consume(string purchaseToken);
}
