using Plorn.Utils;
using static Plorn.Names.ServerName;
using static Plorn.Tests.FakePlatform;

namespace Plorn.Tests;

public sealed class OtherStoreTests
{
    const string Receipt = """{"orderId":"store-1"}""";

    /// <summary>
    /// A purchase stays unconsumed at the store until the pay service confirms it. Some stores use their own product names.
    /// </summary>
    [Theory]
    [InlineData("flexion", BillingResponseCode.OK, true, "pack:order-1 used:token", SDKPayV3ErrorCode.IAS_SUCCESS)]
    [InlineData("flexion", BillingResponseCode.OK, false, "pack:order-1", SDKPayV3ErrorCode.IAS_SUCCESS)]
    [InlineData("flexion", BillingResponseCode.USER_CANCELED, true, "pack:order-1", SDKPayV3ErrorCode.IAS_ERROR_PAYMENT_IS_CANCEL)]
    [InlineData("flexion", BillingResponseCode.ITEM_UNAVAILABLE, true, "pack:order-1", SDKPayV3ErrorCode.IAS_ERROR_UNKNOWN_ERROR)]
    [InlineData("paypal", BillingResponseCode.OK, true, "store-pack:order-1 used:token", SDKPayV3ErrorCode.IAS_SUCCESS)]
    [InlineData("paypal without a secret", BillingResponseCode.OK, true, "", SDKPayV3ErrorCode.IAS_ERROR_UNKNOWN_ERROR)]
    public void A_purchase_runs_from_the_order_to_its_confirmation(
        string kind, BillingResponseCode answer, bool isConfirmed, string expected, SDKPayV3ErrorCode code) => Run(platform =>
    {
        string provider = kind.Split(' ')[0];
        platform.Answer(Pay, "/clientorder/create", """{"order_id":"order-1"}""");
        platform.Answer(Pay, "/order/confirm", $$"""{"confirmed":{{(isConfirmed ? "true" : "false")}}}""");
        platform.Answer(Pay, "/order/payment/state/upload", "{}");
        GlobalUtil.sCharacterJwtToken = "character";
        var store = new FakeStore(answer);
        SDKPayV3Proxy.Register(new FlexionPay(store, "corner-shop"));
        SDKPayV3Proxy.Register(new PaypalPay(store, new("client", kind == provider ? "secret" : "")));

        var purchase = SDKPayV3.BuyItem(new() { Provider = provider, ProductID = "pack", CPProduct = "store-pack" });
        Stage.Until(() => purchase.IsCompleted);

        Assert.Equal((expected, code), (string.Join(' ', store.Calls), purchase.Result.Code));
        string order = Assert.Single(platform.To(Pay, "/clientorder/create")).Body;
        Assert.Equal(provider == "flexion", order.Contains("payment_channel=corner-shop"));
        Assert.Equal(provider == "paypal", order.Contains("env=live"));
    });

    [Fact]
    public void A_purchase_continues_even_if_its_order_cant_be_saved() => Run(platform =>
    {
        platform.Answer(Pay, "/clientorder/create", """{"order_id":"order-1"}""");
        GlobalUtil.sCharacterJwtToken = "character";
        Directory.CreateDirectory(GlobalUtil.sPayOrderListPath);
        var store = new FakeStore(BillingResponseCode.OK);
        SDKPayV3Proxy.Register(new FlexionPay(store));

        var purchase = SDKPayV3.BuyItem(new() { Provider = "flexion", ProductID = "pack" });
        Stage.Until(() => purchase.IsCompleted);

        Assert.True(purchase.Result.IsSuccess);
        Assert.Equal(["pack:order-1"], store.Calls);
        Assert.Contains(Stage.TakeErrors(), error => error.Contains("SaveOrderListJson"));
    });

    [Fact]
    public void Each_purchase_that_a_store_hands_over_is_reported_for_its_own_order() => Run(platform =>
    {
        platform.Answer(Pay, "/clientorder/create", """{"order_id":"new-order"}""");
        platform.Answer(Pay, "/order/confirm", """{"confirmed":true}""");
        platform.Answer(Pay, "/order/payment/state/upload", "{}");
        GlobalUtil.sCharacterJwtToken = "character";
        var left = new StorePurchase("pack", "old-order", "token", PurchaseState: 1, "signature", """{"orderId":"store-0"}""");
        SDKPayV3Proxy.Register(new FlexionPay(new FakeStore(BillingResponseCode.OK) { Left = [left] }));

        var purchase = SDKPayV3.BuyItem(new() { Provider = "flexion", ProductID = "pack" });
        Stage.Until(() => purchase.IsCompleted);

        string[] reports = [.. platform.To(Pay, "/order/payment/state/upload").Select(call => call.Body)];
        Assert.Collection(reports,
            report => Assert.Contains("client_order_id=old-order&channel_order_id=store-0", report),
            report => Assert.Contains("client_order_id=new-order&channel_order_id=store-1", report));
    });

    [Fact]
    public void Without_a_store_catalogue_the_pay_service_provides_the_prices() => Run(platform =>
    {
        platform.Answer(Pay, "/buylist", """{"buy_list":[{"cp_product":"pack","price":"0.50"},{"cp_product":"pack","price":"0.99"}]}""");
        GlobalUtil.sCharacterJwtToken = "character";
        SDKPayV3Proxy.Register(new PaypalPay(new FakeStore(BillingResponseCode.ERROR), new()));

        var list = SDKPayV3.GetProductList("paypal");
        Stage.Until(() => list.IsCompleted);
        Assert.Equal(new("pack", "0.99", "usd"), list.Result.Items[^1].Details);

        // Two products of the pay service may share one of the store's.
        Assert.All(list.Result.Items, item => Assert.Equal("0.99", item.Entry.Text("price")));
    });

    [Fact]
    public void Purchases_made_elsewhere_are_delivered_when_the_game_returns_to_the_foreground() => Run(platform =>
    {
        platform.Answer(Pay, "/order/confirm", """{"confirmed":true}""");
        platform.Answer(Pay, "/order/payment/state/upload", "{}");
        GlobalUtil.sCharacterJwtToken = "character";
        var store = new FakeStore(BillingResponseCode.OK);
        var proxy = new SDKPayGplayProxy(store);
        Stage.Until(() => proxy.ProductList(["pack"]).IsCompleted);

        store.Held.Add(new("pack", "order-1", "token", PurchaseState: 1, "signature", Receipt));
        ForegroundChangeTool.OnForegroundChanged(false);
        Assert.Empty(store.Calls);
        ForegroundChangeTool.OnForegroundChanged(true);

        Stage.Until(() => platform.To(Pay, "/order/payment/state/upload").Length > 0);
        Assert.Equal(["used:token"], store.Calls);
        Assert.Single(platform.To(Pay, "/order/confirm"));
    });

    sealed class FakeStore(BillingResponseCode answer) : IBillingClient
    {
        public List<string> Calls { get; } = [];

        /// <summary>Purchases that were sold but not consumed.</summary>
        public List<StorePurchase> Held { get; } = [];

        /// <summary>Earlier purchases, which the store returns with the next one.</summary>
        public StorePurchase[] Left { get; init; } = [];

        public Task<BillingAnswer<StorePurchase>> StartConnection() => Task.FromResult(new BillingAnswer<StorePurchase>(answer));

        public Task<BillingAnswer<SkuDetails>> QuerySkuDetails(IReadOnlyList<string> skus) =>
            Task.FromResult(new BillingAnswer<SkuDetails>(answer));

        public Task<BillingAnswer<StorePurchase>> QueryPurchases() =>
            Task.FromResult(new BillingAnswer<StorePurchase>(answer, "", [.. Held]));

        public Task<BillingAnswer<StorePurchase>> LaunchBillingFlow(SkuDetails details, string profileId)
        {
            Calls.Add($"{details.Sku}:{profileId}");
            StorePurchase[] sold =
                answer == BillingResponseCode.OK ? [new(details.Sku, profileId, "token", PurchaseState: 1, "signature", Receipt)] : [];
            sold = [.. Left, .. sold];
            return Task.FromResult(new BillingAnswer<StorePurchase>(answer, "", sold));
        }

        public Task Consume(string purchaseToken)
        {
            Calls.Add($"used:{purchaseToken}");
            return Task.CompletedTask;
        }
    }
}
