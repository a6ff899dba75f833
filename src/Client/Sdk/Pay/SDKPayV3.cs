using static Plorn.SDKPayV3ErrorCode;

namespace Plorn;

/// <summary>A product of the payment service, with its price in the store.</summary>
public sealed record PayProduct(JsonMembers Entry, SkuDetails Details);

/// <summary>The payment service. It lists the products and creates the orders, which are then paid for in a store.</summary>
public static class SDKPayV3
{
    public static async Task<PayAnswer<PayProduct>> GetProductList(string provider)
    {
        if (SDKPayV3Proxy.P(provider) is not { } store)
            return new(PAY_CP_CHANNEL_NOT_EXIST, $"Provider :{provider} not support!");

        var listed = await GetEntries(provider);
        ReportFailure(listed, UploadLogUtil.CN_Plorn_GET_PRODUCT_LIST, provider);
        if (!listed.IsSuccess) return new(listed.Code, listed.Message);

        var entries = listed.Items.ToDictionary(ProductOf);
        var prices = await store.ProductList([.. entries.Keys]);
        ReportFailure(prices, UploadLogUtil.CN_CHANNEL_GET_PRODUCT_LIST, provider);

        var products = prices.Items
            .Where(item => entries.ContainsKey(item.Sku))
            .Select(item => new PayProduct(entries[item.Sku], item));
        return new(prices.Code, prices.Message, [.. products]);
    }

    /// <summary>Returns the products of the payment service for the given store.</summary>
    public static Task<HttpAnswer> GetBuyList(string provider) =>
        Get("/buylist", ("provider", provider), ("user_id", V3SDKManager.Instance.CharacterInfo.CharacterId));

    /// <summary>Creates an order, opens the payment and reports its outcome. Callers must only allow one purchase at a time.</summary>
    public static async Task<PayAnswer<StorePurchase>> BuyItem(BuyItemInfo info)
    {
        if (SDKPayV3Proxy.P(info.Provider) is not { } store) return new(PAY_CP_CHANNEL_NOT_EXIST, $"{info.Provider} channel not exist! ");

        var prepared = await PrepareOrder(info, store);
        ReportFailure(prepared, UploadLogUtil.CN_Plorn_BUY, info.Provider);
        if (!prepared.IsSuccess) return new(prepared.Code, prepared.Message);

        string orderId = prepared.Items[0];
        OrderList.Add(orderId, info);
        var paid = await store.Buy(info, orderId);
        ReportFailure(paid, UploadLogUtil.CN_CHANNEL_BUY, info.Provider);
        await ReportState(paid, orderId);
        return paid;
    }

    /// <summary>Cancels an order that won't be paid.</summary>
    public static async Task HandleCancelOrder(string orderId, string reason)
    {
        if (await CancelOrder(orderId, reason)) OrderList.Remove(orderId);
    }

    /// <summary>Requests the delivery of a purchase. Returns true once it has been delivered.</summary>
    public static async Task<bool> ConfirmOrder(StorePurchase purchase)
    {
        var answer = await Post("/order/confirm", ("iap_data", purchase.OriginalJson), ("signature", purchase.Signature));
        return answer.Success && answer.Members?.Get("confirmed", false) == true;
    }

    /// <summary>Reports an unexpected problem with a store to the payment service.</summary>
    /// <param name="payload">Any details that help to analyse it.</param>
    public static Task<HttpAnswer> ExceptionUpload(string provider, string payload) =>
        Post("/order/exception/upload", ("provider", provider), ("exception_payload", payload));

    public static Task<HttpAnswer> GetServerInfo() => Get("/info");

    public static Task<HttpAnswer> GetServerStatus() => Get("/status");

    /// <summary>Reports a failure and the step at which it occurred to the log collector.</summary>
    static void ReportFailure<T>(PayAnswer<T> answer, string step, string provider)
    {
        if (!answer.IsSuccess)
            UploadLogUtil.Instance.UploadCallback(step, $"{answer.Code}", answer.Message, provider);
    }

    /// <summary>Returns the products of the payment service, with one entry for each product of the store.</summary>
    static async Task<PayAnswer<JsonMembers>> GetEntries(string provider)
    {
        var answer = await GetBuyList(provider);
        if (!answer.Success)
            return new(IAS_ERROR_UNKNOWN_ERROR, $"Get Plorn product list failed! msg:{answer.Message}");

        // If several entries name the same product of the store, use the last one.
        List<JsonMembers> entries =
            [.. answer.Records("buy_list").Where(entry => ProductOf(entry) != "").GroupBy(ProductOf).Select(same => same.Last())];
        return entries is []
            ? new(IAS_ERROR_JSON_ERROR, $"Get Plorn product list is empty! msg:{answer.Message}")
            : new(IAS_SUCCESS, "", entries);
    }

    static string ProductOf(JsonMembers entry) => entry.Text("cp_product");

    /// <summary>Returns the id of the order.</summary>
    static async Task<PayAnswer<string>> PrepareOrder(BuyItemInfo info, SDKPayV3Proxy store)
    {
        if (!await ClosePreviousOrder())
            return new(IAS_ERROR_CREATE_ORDER_FAILURE, "Cancel order failure, can not create new order");

        var created = await CreateOrder(info, store);
        if (!created.Success)
            return new(IAS_ERROR_CREATE_ORDER_FAILURE, $"Create Plorn order failed: {created.Message}");
        if (created.Members?.Text("order_id") is { Length: > 1 } orderId)
            return new(IAS_SUCCESS, "", [orderId]);

        string reason = created.Members?.Text("error_msg") ?? "";
        if (reason.Contains("already has unpaid")) await CancelUnpaid(info);
        return new(IAS_ERROR_UNKNOWN_ERROR, $"Create order failed, try again later, message: {reason}");
    }

    static Task<HttpAnswer> CreateOrder(BuyItemInfo info, SDKPayV3Proxy store) => Post("/clientorder/create",
    [
        ("account_id", info.AccountID),
        ("server_id", info.ServerID),
        ("provider", info.Provider),
        ("pay_token", info.PayToken),
        ("product_id", info.ProductID),
        ("quantity", info.Quantity),
        ("shop_product_key", ""),
        ("cp_product", info.CPProduct),
        ("character_id", info.CharacterID),
        ("ext_info", info.ExtensionInfo),
        ("env", store.Environment),
        .. store.OrderFields,
    ]);

    /// <summary>Cancels an open order from an earlier purchase, since it could prevent a new one.</summary>
    static async Task<bool> ClosePreviousOrder()
    {
        if (OrderList.FindOpen() is not { } open)
        {
            OrderList.RemoveExpired();
            return true;
        }

        bool ended = await CancelOrder(open, "Prevent the inability to create a new order and cancel the current order.");
        if (ended) OrderList.MarkCancelled(open);
        return ended;
    }

    /// <summary>Cancels the player's open orders, including those made on other devices, so that the next purchase can succeed.</summary>
    static async Task CancelUnpaid(BuyItemInfo info)
    {
        var answer =
            await Get("/unpaid/clientorder", ("account_id", info.AccountID), ("server_id", info.ServerID), ("provider", info.Provider));
        foreach (var order in answer.Records("order_list")) await CancelOrder(order.Text("order_id"), "");
    }

    static async Task<bool> CancelOrder(string orderId, string reason) =>
        (await Post("/cancel/clientorder", ("order_id", orderId), ("reason", reason))).Success;

    internal static async Task ReportState(PayAnswer<StorePurchase> answer, string orderId)
    {
        const int failed = 0, paid = 1, cancelled = 2;
        int state = answer.Code switch
        {
            IAS_SUCCESS => paid,
            IAS_ERROR_PAYMENT_IS_CANCEL => cancelled,
            _ => failed,
        };

        // The store may have returned older purchases along with this one. Each belongs to its own order.
        (string Order, string StoreOrder)[] orders = answer.Items is []
            ? [(orderId, "")]
            : [.. answer.Items.Select(purchase => (purchase.ProfileId is "" ? orderId : purchase.ProfileId, purchase.StoreOrderId))];
        foreach (var (order, storeOrder) in orders)
        {
            await Post("/order/payment/state/upload",
                ("pay_status", state), ("client_order_id", order), ("channel_order_id", storeOrder));
        }
    }

    static Task<HttpAnswer> Get(string path, params (string Name, object? Value)[] fields) => Send(path, SDKCore.Method.Get, fields);

    static Task<HttpAnswer> Post(string path, params (string Name, object? Value)[] fields) => Send(path, SDKCore.Method.Post, fields);

    static Task<HttpAnswer> Send(string path, SDKCore.Method method, (string Name, object? Value)[] fields) =>
        SDKCore.SendAsCharacter(Names.ServerName.Pay, path, method, fields.ToDictionary(field => field.Name, field => field.Value));
}
