using static Plorn.SDKPayV3ErrorCode;
using static Plorn.V3SDKManager;

namespace Plorn;

/// <summary>
/// Buys in the store behind a billing client. What that still holds from an earlier run is taken up at the first connection.
/// </summary>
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
            return await GiveUp(orderId, new(BillingResponseCode.ITEM_UNAVAILABLE, $"Product {info.CPProduct} not exist! "));

        await QueryPurchase();
        var answer = await OpenSheet(product, orderId);
        if (answer.Code != BillingResponseCode.OK) return await GiveUp(orderId, answer);

        // What isn't paid yet comes with a later connection.
        if (!answer.Items.Any(purchase => purchase.IsPaid))
            return new(IAS_ERROR_PAYMENT_IS_PAYING, "The payment is under way.");

        await Settle(answer.Items);
        return new(IAS_SUCCESS, "", answer.Items);
    }

    /// <summary>Takes up what the store has sold and the game hasn't consumed.</summary>
    public async Task<IReadOnlyList<StorePurchase>> QueryPurchase()
    {
        var answer = await store.QueryPurchases();
        await Settle(answer.Items);

        // The pay service was never told how these purchases ended. Nothing here waits until it has heard.
        foreach (var purchase in answer.Items.Where(purchase => purchase.IsPaid))
            _ = SDKPayV3.ReportState(new(IAS_SUCCESS, "", [purchase]), purchase.ProfileId);
        return answer.Items;
    }

    /// <summary>Looks for a payment that has gone through meanwhile. While the sheet is open, its own answer will tell.</summary>
    async void OnForegroundChanged()
    {
        if (isConnected && !isSheetOpen) await QueryPurchase();
    }

    static SDKPayV3ErrorCode CodeOf(BillingResponseCode code) =>
        code == BillingResponseCode.USER_CANCELED ? IAS_ERROR_PAYMENT_IS_CANCEL : IAS_ERROR_GOOGLE_SDK_ERROR;

    static string Describe<T>(BillingAnswer<T> answer) => $"Google responseCode:{(int)answer.Code}, debugMessage:{answer.DebugMessage}";

    static async Task<PayAnswer<StorePurchase>> GiveUp(string orderId, BillingAnswer<StorePurchase> answer)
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

    /// <summary>Called when the connection broke while the sheet was open. The purchase may have been made all the same.</summary>
    async Task<BillingAnswer<StorePurchase>> BuyAgain(SkuDetails product, string orderId)
    {
        isConnected = false;
        var found = await Connect();
        if (found.Code != BillingResponseCode.OK) return found;

        var made = found.Items.Where(purchase => purchase.ProfileId == orderId).ToList();
        return made is [] ? await store.LaunchBillingFlow(product, orderId) : new(BillingResponseCode.OK, "", made);
    }

    /// <summary>Connects first where that is needed, and asks once more when the connection breaks.</summary>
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

    /// <summary>A new connection also brings what the store still holds.</summary>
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
            // What can't be written down stays in the store until the goods are there.
            if (paid.TryAdd(purchase) || await SDKPayV3.ConfirmOrder(purchase))
                await store.Consume(purchase.PurchaseToken);
        }

        if (purchases.Count > 0) await paid.Confirm();
    }
}
