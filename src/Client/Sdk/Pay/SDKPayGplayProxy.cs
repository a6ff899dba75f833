using static Plorn.SDKPayV3ErrorCode;
using static Plorn.V3SDKManager;

namespace Plorn;

/// <summary>Makes purchases through a billing client. Unfinished purchases from earlier sessions are processed after connecting.</summary>
public sealed class SDKPayGplayProxy : SDKPayV3Proxy
{
    readonly IBillingClient store;
    readonly PaidPurchases paid = new();

    IReadOnlyList<SkuDetails> skuDetailsList = [];
    bool isConnected;
    bool isSheetOpen;

    public SDKPayGplayProxy(IBillingClient store) : base("gplay")
    {
        this.store = store;
        Instance.RegisterEvent(V3EventType.OnApplicationEnterForeground, _ => OnForegroundChanged(), Mode);
    }

    public override async Task<PayAnswer<SkuDetails>> ProductList(IReadOnlyList<string> products)
    {
        var answer = await Ask(() => store.QuerySkuDetails(products));
        if (answer.Code != BillingResponseCode.OK)
            return new(CodeOf(answer.Code), $"Get Google product list error, {Describe(answer)}");

        skuDetailsList = answer.Items;
        return new(IAS_SUCCESS, "Get Google product list success", answer.Items);
    }

    public override async Task<PayAnswer<StorePurchase>> Buy(BuyItemInfo info, string orderId)
    {
        if (skuDetailsList.LastOrDefault(item => item.Sku == info.CPProduct) is not { } product)
            return await CancelOrder(orderId, new(BillingResponseCode.ITEM_UNAVAILABLE, $"Product {info.CPProduct} not exist! "));

        await QueryPurchase();
        var answer = await OpenSheet(product, orderId);
        if (answer.Code != BillingResponseCode.OK) return await CancelOrder(orderId, answer);

        // Pending payments are processed by a later QueryPurchase.
        if (!answer.Items.Any(purchase => purchase.IsPaid))
            return new(IAS_ERROR_PAYMENT_IS_PAYING, "The payment is under way.");

        await Settle(answer.Items);
        return new(IAS_SUCCESS, "", answer.Items);
    }

    /// <summary>Processes all purchases that the store has completed but the game hasn't consumed.</summary>
    public async Task<IReadOnlyList<StorePurchase>> QueryPurchase()
    {
        var answer = await store.QueryPurchases();
        await Settle(answer.Items);

        // The payment service may not have been informed of the outcome yet. There is no need to wait for its response.
        foreach (var purchase in answer.Items.Where(purchase => purchase.IsPaid))
            _ = SDKPayV3.ReportState(new(IAS_SUCCESS, "", [purchase]), purchase.ProfileId);
        return answer.Items;
    }

    /// <summary>
    /// Checks for payments completed in the meantime. An open payment sheet returns its own result, and a new connection checks anyway.
    /// </summary>
    async void OnForegroundChanged()
    {
        if (isConnected && !isSheetOpen) await QueryPurchase();
    }

    static SDKPayV3ErrorCode CodeOf(BillingResponseCode code) =>
        code == BillingResponseCode.USER_CANCELED ? IAS_ERROR_PAYMENT_IS_CANCEL : IAS_ERROR_GOOGLE_SDK_ERROR;

    static string Describe<T>(BillingAnswer<T> answer) => $"Google responseCode:{(int)answer.Code}, debugMessage:{answer.DebugMessage}";

    static async Task<PayAnswer<StorePurchase>> CancelOrder(string orderId, BillingAnswer<StorePurchase> answer)
    {
        await SDKPayV3.HandleCancelOrder(orderId, answer.DebugMessage);
        return new(CodeOf(answer.Code), $"Google purchase, {Describe(answer)}");
    }

    async Task<BillingAnswer<StorePurchase>> OpenSheet(SkuDetails product, string orderId)
    {
        isSheetOpen = true;
        var answer = await store.LaunchBillingFlow(product, orderId);
        if (answer.Code == BillingResponseCode.SERVICE_DISCONNECTED)
            answer = await BuyAgain(product, orderId);
        isSheetOpen = false;
        return answer;
    }

    /// <summary>Called if the connection was lost during a purchase, which may still have succeeded.</summary>
    async Task<BillingAnswer<StorePurchase>> BuyAgain(SkuDetails product, string orderId)
    {
        isConnected = false;
        var found = await Connect();
        if (found.Code != BillingResponseCode.OK) return found;

        var existing = found.Items.Where(purchase => purchase.ProfileId == orderId).ToList();
        return existing is [] ? await store.LaunchBillingFlow(product, orderId) : new(BillingResponseCode.OK, "", existing);
    }

    /// <summary>Connects first if necessary. If the connection is lost, tries once more.</summary>
    async Task<BillingAnswer<T>> Ask<T>(Func<Task<BillingAnswer<T>>> question)
    {
        for (int tries = 0; ; tries++)
        {
            if (await Connect() is { Code: not BillingResponseCode.OK } failure)
                return new(failure.Code, failure.DebugMessage);

            var answer = await question();
            if (answer.Code != BillingResponseCode.SERVICE_DISCONNECTED || tries > 0) return answer;

            isConnected = false;
        }
    }

    /// <summary>After connecting, also processes unfinished purchases.</summary>
    async Task<BillingAnswer<StorePurchase>> Connect()
    {
        if (isConnected) return new(BillingResponseCode.OK);

        var answer = await store.StartConnection();
        isConnected = answer.Code == BillingResponseCode.OK;
        if (!isConnected) return answer;

        await paid.Confirm();
        return answer with { Items = await QueryPurchase() };
    }

    async Task Settle(IReadOnlyList<StorePurchase> purchases)
    {
        foreach (var purchase in purchases.Where(purchase => purchase.IsPaid))
        {
            // If the purchase can't be saved, it must stay in the store until it has been delivered.
            if (paid.TryAdd(purchase) || await SDKPayV3.ConfirmOrder(purchase))
                await store.Consume(purchase.PurchaseToken);
        }

        if (purchases.Count > 0) await paid.Confirm();
    }
}
