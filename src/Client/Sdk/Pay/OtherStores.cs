using static Plorn.SDKPayV3ErrorCode;

namespace Plorn;

/// <summary>
/// A store that doesn't keep any data on this device. Purchases are confirmed immediately. If the payment service is unavailable, they
/// remain unconsumed. The game registers such stores, but doesn't buy from them.
/// </summary>
public abstract class PlainStoreProxy(string mode, IBillingClient store) : SDKPayV3Proxy(mode)
{
    protected IBillingClient Store => store;

    protected async Task<PayAnswer<StorePurchase>> Pay(string product, string orderId)
    {
        var answer = await store.LaunchBillingFlow(new(product, "", ""), orderId);
        if (answer.Code == BillingResponseCode.OK && !answer.Items.Any(purchase => purchase.IsPaid))
            return new(IAS_ERROR_PAYMENT_IS_PAYING, "The payment is under way.");

        foreach (var purchase in answer.Items.Where(purchase => purchase.IsPaid))
        {
            if (await SDKPayV3.ConfirmOrder(purchase))
                await store.Consume(purchase.PurchaseToken);
        }

        return new(CodeOf(answer.Code), answer.DebugMessage, answer.Items);
    }

    protected static SDKPayV3ErrorCode CodeOf(BillingResponseCode code) => code switch
    {
        BillingResponseCode.OK => IAS_SUCCESS,
        BillingResponseCode.USER_CANCELED => IAS_ERROR_PAYMENT_IS_CANCEL,
        _ => IAS_ERROR_UNKNOWN_ERROR,
    };
}

/// <summary>The store "flexion". Purchases use the product ids of the payment service.</summary>
/// <param name="paymentChannel">The underlying shop, which is reported to the payment service.</param>
/// <param name="environment">"live" or "test".</param>
public sealed class FlexionPay(IBillingClient store, string paymentChannel = "", string environment = "")
    : PlainStoreProxy("flexion", store)
{
    public override string Environment => environment;

    public override IEnumerable<(string Name, object? Value)> OrderFields => [("payment_channel", paymentChannel)];

    public override async Task<PayAnswer<SkuDetails>> ProductList(IReadOnlyList<string> products)
    {
        var answer = await Store.QuerySkuDetails(products);
        return new(CodeOf(answer.Code), answer.DebugMessage, answer.Items);
    }

    public override Task<PayAnswer<StorePurchase>> Buy(BuyItemInfo info, string orderId) => Pay(info.ProductID, orderId);
}

/// <summary>The game's account at "paypal".</summary>
/// <param name="Environment">"live" or "sandbox".</param>
public sealed record PayConfig(string PaypalClientId = "", string PaypalSecret = "", string Environment = "live");

/// <summary>"paypal" has no product list, so prices come from the payment service. Buying requires a complete account.</summary>
public sealed class PaypalPay(IBillingClient store, PayConfig config) : PlainStoreProxy("paypal", store)
{
    const string Currency = "usd";

    /// <summary>The missing part of the account; null if it is complete.</summary>
    string? Missing
    {
        get
        {
            if (string.IsNullOrWhiteSpace(config.Environment)) return "env";
            if (string.IsNullOrWhiteSpace(config.PaypalClientId)) return "clientId";
            if (string.IsNullOrWhiteSpace(config.PaypalSecret)) return "secret";
            return null;
        }
    }

    public override string Environment => config.Environment;

    /// <summary>Returns everything that the payment service offers for this store.</summary>
    public override async Task<PayAnswer<SkuDetails>> ProductList(IReadOnlyList<string> products)
    {
        var answer = await SDKPayV3.GetBuyList(Mode);
        var code = answer.Success ? IAS_SUCCESS : IAS_ERROR_UNKNOWN_ERROR;
        return new(code, answer.Message, [.. answer.Records("buy_list").Select(DetailsOf)]);

        static SkuDetails DetailsOf(JsonMembers entry) => new(entry.Text("cp_product"), entry.Text("price"), Currency);
    }

    public override async Task<PayAnswer<StorePurchase>> Buy(BuyItemInfo info, string orderId) =>
        Missing is { } missing
            ? new(IAS_ERROR_UNKNOWN_ERROR, $"Fail init paypal while {missing} invalid.")
            : await Pay(info.CPProduct, orderId);
}
