namespace Logic;

/// <summary>The store of the server on this machine. It sells for play credit: no money moves.</summary>
sealed class LocalStore : IBillingClient
{
    public async Task<BillingAnswer<StorePurchase>> StartConnection() => await QueryPurchases() with { Items = [] };

    public async Task<BillingAnswer<SkuDetails>> QuerySkuDetails(IReadOnlyList<string> skus)
    {
        var answer = await Ask("products");
        return new(CodeOf(answer), answer.Message,
            [.. answer.Records("products").Select(item => new SkuDetails(
                item.Text("product_id"), item.Text("price"), item.Text("currency"))).Where(item => skus.Contains(item.Sku))]);
    }

    public async Task<BillingAnswer<StorePurchase>> QueryPurchases() => Purchases(await Ask("purchases"));

    public async Task<BillingAnswer<StorePurchase>> LaunchBillingFlow(SkuDetails details, string profileId)
    {
        (string, object?)[] order = [("product_id", details.Sku), ("order_id", profileId)];
        var offer = await Ask("offer", order);
        if (CodeOf(offer) is not BillingResponseCode.OK and var refusal) return new(refusal, "The order can't be paid.");

        var sheet = new StoreSheetData
        {
            Name = offer.Members!.Text("name"),
            Picture = offer.Members.Text("picture"),
            Price = offer.Members.Text("price"),
            Credit = offer.Members.Text("credit"),
            IsCovered = offer.Members.Get("is_covered", true),
            Take = async () => Purchases(await Ask("buy", order)),
        };
        PopupManager.I.ShowDialog<StoreSheet>(sheet);
        return await sheet.Answer;
    }

    public Task Consume(string purchaseToken) => Ask("consume", ("token", purchaseToken));

    /// <summary>The play credit that is left; null when the store doesn't answer.</summary>
    public static async Task<string?> QueryCredit() => (await Ask("credit")).Members?.Text("credit");

    static Task<HttpAnswer> Ask(string call, params (string Name, object? Value)[] fields) => SDKCore.SendAsCharacter(
        Names.ServerName.Pay, $"/store/{call}", SDKCore.Method.Post, fields.ToDictionary(field => field.Name, field => field.Value));

    /// <summary>No answer is a lost connection: the call may have been carried out.</summary>
    static BillingResponseCode CodeOf(HttpAnswer answer) =>
        answer.Success && answer.Members is { } members
            ? (BillingResponseCode)members.Get("code", (int)BillingResponseCode.ERROR)
            : BillingResponseCode.SERVICE_DISCONNECTED;

    static BillingAnswer<StorePurchase> Purchases(HttpAnswer answer) => new(CodeOf(answer), answer.Message,
    [
        .. answer.Records("purchases").Select(record => new StorePurchase(
            record.Text("product_id"), record.Text("order_id"), record.Text("purchase_token"), record.Get("purchase_state", 0),
            record.Text("signature"),
            record.Text("iap_data"))),
    ]);
}
