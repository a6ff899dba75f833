namespace Logic;

/// <summary>The paper suns that are left.</summary>
/// <param name="Rising">The number of suns that come next.</param>
/// <param name="RisesAt">When that is, in milliseconds; 0 while no more fit.</param>
public sealed record SunCredit(int Suns, int Rising, long RisesAt);

/// <summary>What the store says before anything is bought.</summary>
/// <param name="Pack">The pack's id.</param>
/// <param name="Name">A text key.</param>
/// <param name="Suns">The paper suns that the player has.</param>
/// <param name="EnoughAt">When the player will have as many as it costs, in milliseconds.</param>
public sealed record StoreOffer(int Pack, string Name, string Picture, int Price, int Suns, long EnoughAt);

/// <summary>The store of the server on this machine. It sells for paper suns: no money moves.</summary>
sealed class LocalStore : IBillingClient
{
    /// <summary>What it has told last.</summary>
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
        var answer = await AskOffer();
        if (answer.Items is not [var offer]) return new(answer.Code, "The order can't be paid.");

        var sheet = new StoreSheetData { Offer = offer, AskAgain = AskOffer, Take = async () => Purchases(await Ask("buy", order)) };
        PopupManager.I.ShowDialog<StoreSheet>(sheet);
        return await sheet.Answer;

        async Task<BillingAnswer<StoreOffer>> AskOffer()
        {
            var offered = await Ask("offer", order);
            bool isOffered = CodeOf(offered) == BillingResponseCode.OK;
            return AnswerOf<StoreOffer>(offered, isOffered ? [OfferIn(offered.Members!)] : []);
        }
    }

    public Task Consume(string purchaseToken) => Ask("consume", ("token", purchaseToken));

    /// <summary>While the store doesn't answer, what it has told before still holds.</summary>
    public static async Task QueryCredit()
    {
        var answer = await Ask("credit");
        if (CodeOf(answer) != BillingResponseCode.OK || answer.Members is not { } credit) return;

        Credit = new(credit.Get("suns", 0), credit.Get("rising", 0), credit.Get("rises_at", 0L));
        EventMgr.FireEvent(TEventType.SunsChanged);
    }

    static StoreOffer OfferIn(JsonMembers offer) => new(
        offer.Get("pack", 0), offer.Text("name"), offer.Text("picture"), offer.Get("price", 0), offer.Get("suns", 0),
        offer.Get("enough_at", 0L));

    static StorePurchase PurchaseIn(JsonMembers purchase) => new(
        purchase.Text("product_id"), purchase.Text("order_id"), purchase.Text("purchase_token"), purchase.Get("purchase_state", 0),
        purchase.Text("signature"), purchase.Text("iap_data"));

    static Task<HttpAnswer> Ask(string call, params (string Name, object? Value)[] fields) => MessageMgr.Await(SDKCore.SendAsCharacter(
        Names.ServerName.Pay, $"/store/{call}", SDKCore.Method.Post, fields.ToDictionary(field => field.Name, field => field.Value)));

    /// <summary>No answer is a lost connection: the call may have been carried out.</summary>
    static BillingResponseCode CodeOf(HttpAnswer answer) =>
        answer.Success && answer.Members is { } members
            ? (BillingResponseCode)members.Get("code", (int)BillingResponseCode.ERROR)
            : BillingResponseCode.SERVICE_DISCONNECTED;

    static BillingAnswer<StorePurchase> Purchases(HttpAnswer answer) =>
        AnswerOf(answer, answer.Records("purchases").Select(PurchaseIn));

    static BillingAnswer<T> AnswerOf<T>(HttpAnswer answer, IEnumerable<T> items) => new(CodeOf(answer), answer.Message, [.. items]);
}
