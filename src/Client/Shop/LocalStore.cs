namespace Logic;

/// <summary>The player's remaining paper suns.</summary>
/// <param name="Rising">Number of suns that will be added next.</param>
/// <param name="RisesAt">When they will be added, in milliseconds; 0 if the player has the maximum.</param>
public sealed record SunCredit(int Suns, int Rising, long RisesAt);

/// <summary>The store's information about a pack, shown before it is bought.</summary>
/// <param name="Pack">The pack's id.</param>
/// <param name="Name">A text key.</param>
/// <param name="Suns">Number of paper suns that the player has.</param>
/// <param name="AffordableAt">When the player will have enough for the price, in milliseconds.</param>
public sealed record StoreOffer(int Pack, string Name, string Picture, int Price, int Suns, long AffordableAt);

/// <summary>The store of the server on this machine. It sells for paper suns: no money moves.</summary>
sealed class LocalStore : IBillingClient
{
    /// <summary>The player's credit, as last reported by the store; null before the first report.</summary>
    public static SunCredit? Credit { get; private set; }

    public async Task<BillingAnswer<StorePurchase>> StartConnection() => await QueryPurchases() with { Items = [] };

    public async Task<BillingAnswer<SkuDetails>> QuerySkuDetails(IReadOnlyList<string> skus)
    {
        var answer = await Ask("products");
        var products = answer.Records("products")
            .Select(record => new SkuDetails(record.Text("product_id"), record.Text("price"), record.Text("currency")));
        return AnswerOf(answer, products.Where(product => skus.Contains(product.Sku)));
    }

    public async Task<BillingAnswer<StorePurchase>> QueryPurchases() => Purchases(await Ask("purchases"));

    public async Task<BillingAnswer<StorePurchase>> LaunchBillingFlow(SkuDetails details, string profileId)
    {
        (string, object?)[] order = [("product_id", details.Sku), ("order_id", profileId)];
        var answer = await RequestOffer();
        if (answer.Items is not [var offer]) return new(answer.Code, "The order can't be paid.");

        var sheet = new StoreSheetData { Offer = offer, ReloadOffer = RequestOffer, Take = async () => Purchases(await Ask("buy", order)) };
        PopupManager.I.ShowDialog<StoreSheet>(sheet);
        return await sheet.Result;

        async Task<BillingAnswer<StoreOffer>> RequestOffer()
        {
            var offered = await Ask("offer", order);
            bool isOffered = CodeOf(offered) == BillingResponseCode.OK;
            return AnswerOf<StoreOffer>(offered, isOffered ? [ParseOffer(offered.Members!)] : []);
        }
    }

    public Task Consume(string purchaseToken) => Ask("consume", ("token", purchaseToken));

    /// <summary>Requests the player's credit. If the store doesn't answer, the last known credit is kept.</summary>
    public static async Task QueryCredit()
    {
        var answer = await Ask("credit");
        if (CodeOf(answer) != BillingResponseCode.OK || answer.Members is not { } credit) return;

        Credit = new(credit.Get("suns", 0), credit.Get("rising", 0), credit.Get("rises_at", 0L));
        EventMgr.FireEvent(TEventType.SunsChanged);
    }

    static StoreOffer ParseOffer(JsonMembers offer) => new(
        offer.Get("pack", 0), offer.Text("name"), offer.Text("picture"), offer.Get("price", 0), offer.Get("suns", 0),
        offer.Get("enough_at", 0L));

    static StorePurchase ParsePurchase(JsonMembers purchase) => new(
        purchase.Text("product_id"), purchase.Text("order_id"), purchase.Text("purchase_token"), purchase.Get("purchase_state", 0),
        purchase.Text("signature"), purchase.Text("iap_data"));

    static Task<HttpAnswer> Ask(string call, params (string Name, object? Value)[] fields) => MessageMgr.Await(SDKCore.SendAsCharacter(
        Names.ServerName.Pay, $"/store/{call}", SDKCore.Method.Post, fields.ToDictionary(field => field.Name, field => field.Value)));

    /// <summary>A missing answer counts as a lost connection, since the call may have been carried out.</summary>
    static BillingResponseCode CodeOf(HttpAnswer answer) =>
        answer.Success && answer.Members is { } members
            ? (BillingResponseCode)members.Get("code", (int)BillingResponseCode.ERROR)
            : BillingResponseCode.SERVICE_DISCONNECTED;

    static BillingAnswer<StorePurchase> Purchases(HttpAnswer answer) =>
        AnswerOf(answer, answer.Records("purchases").Select(ParsePurchase));

    static BillingAnswer<T> AnswerOf<T>(HttpAnswer answer, IEnumerable<T> items) => new(CodeOf(answer), answer.Message, [.. items]);
}
