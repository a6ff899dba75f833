using System.Diagnostics.CodeAnalysis;
using static Plorn.SDKPayV3ErrorCode;

namespace Logic;

/// <summary>Buys packs for money, or for what the store takes in its place, and tells who asked when the goods are there.</summary>
public sealed class LPay : Ins<LPay>
{
    const string Provider = "gplay";
    const int FirstDiamondPack = 101001, LastDiamondPack = 101006;

    /// <summary>
    /// Purchases whose goods are awaited, and goods that came before the store's answer, by the number that the store gave the order.
    /// </summary>
    readonly Dictionary<string, TaskCompletionSource> deliveries = [];

    /// <summary>How often the connection has come back.</summary>
    int reconnects;

    readonly List<GooglePlayProductItem> productItems = [];
    Task<SDKPayV3ErrorCode>? fetching;

    /// <summary>Whether the player has signed in at the service platform, which may come later than the game.</summary>
    bool isReady;

    /// <summary>Whether a purchase has taken the player to the store.</summary>
    public bool buyState;

    /// <summary>True from the click until the goods are there. There is one purchase at a time, whoever asks.</summary>
    public bool IsBuying { get; private set; }

    public void Init()
    {
        MessageMgr.RegisterMsg<IAPNtf>(this, OnIAPNtf);
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, OnReconnected, this);
        EventMgr.RegisterEvent(TEventType.ApplicationResume, OnResume, this);
        SDKPayV3Proxy.Register(new SDKPayGplayProxy(new LocalStore()));
        SDKPayV3Proxy.Register(new FlexionPay(new LocalStore()));
        SDKPayV3Proxy.Register(new PaypalPay(new LocalStore(), new()));
    }

    public void Clear()
    {
        foreach (var waiting in deliveries.Values) waiting.TrySetCanceled();
        deliveries.Clear();
    }

    /// <summary>Loads the prices, and with them comes what an earlier run has paid for and not received.</summary>
    public void DoInitSDK()
    {
        isReady = true;
        _ = FetchProductList();
    }

    /// <param name="productKey">The pack.</param>
    /// <param name="productID">Its price row, which is also the store's product.</param>
    /// <param name="onItemBought">Always called, once: true when the goods are there.</param>
    /// <param name="skipCheck">Ignored: what is no longer on offer can't be bought.</param>
    public async void BuyItem(string productKey, string productID, Action<bool>? onItemBought, bool skipCheck)
    {
        if (IsBuying)
        {
            FloatTips.FloatKey("pay_tip_6");
            onItemBought?.Invoke(false);
            return;
        }

        bool isBought = false;
        IsBuying = true;
        buyState = true;
        ShopBIMgr.SendGiftBI(productKey);
        try
        {
            isBought = await Buy(productKey, productID);
        }
        catch (OperationCanceledException)
        {
            // The game starts anew, and the goods come with the next login.
        }
        catch (Exception failure)
        {
            D.Error($"A purchase failed: {failure}");
            Report("BuyItem exception", $"BuyItem exception {failure.Message}");
            SayFailed("Gift_purchase_fail", failure.Message);
        }

        // The sheet lies over the game, so there is no return from the store that would do this.
        IsBuying = false;
        buyState = false;
        onItemBought?.Invoke(isBought);
    }

    public bool TryGetProductItem(string productID, [NotNullWhen(true)] out IProductItem? item)
    {
        item = productItems.Find(product => product.productID == productID);
        return item != null;
    }

    /// <summary>Whether the product can be ordered.</summary>
    static bool CheckBuyError(string productKey)
    {
        if (!int.TryParse(productKey, out int id)) return true;

        bool isDiamondPack = id is >= FirstDiamondPack and <= LastDiamondPack;
        return isDiamondPack || GiftGameData.I.GetPeriodGiftData(id) != null;
    }

    async Task<bool> Buy(string productKey, string productID)
    {
        if (!CheckBuyError(productKey))
        {
            FloatTips.FloatKey("pay_tip_7");
            return false;
        }

        if (!isReady)
        {
            Report("InitSDK", "SDK Pay is not initialized");
            FloatTips.FloatKey("pay_tip_1");
            return false;
        }

        var prices = productItems is [] ? await AwaitPrices() : IAS_SUCCESS;
        if (prices != IAS_SUCCESS)
        {
            SayFailed("pay_tip_2", (int)prices);
            return false;
        }

        AskToWait("pay_tip_6");
        int reconnectsBefore = reconnects;
        var answer = await Order(productKey, productID);
        if (!answer.IsSuccess)
        {
            Explain(answer);
            return false;
        }

        bool noticeComes = reconnects == reconnectsBefore;
        if (noticeComes && answer.Items is [{ StoreOrderId: { Length: > 0 } id }, ..])
        {
            await Delivery(id).Task;
            deliveries.Remove(id);
        }

        return true;
    }

    static void AskToWait(string reasonKey) => FloatTips.FloatMsg(LocalizationMgr.Format("pay_tip_4", LocalizationMgr.Get(reasonKey)));

    /// <param name="code">Tells support what has happened.</param>
    static void SayFailed(string key, object code) => FloatTips.FloatMsg($"{LocalizationMgr.Get(key)}    Errcode:{code}");

    Task<SDKPayV3ErrorCode> AwaitPrices()
    {
        AskToWait("pay_tip_5");
        if (fetching != null) EventMgr.FireEvent(TEventType.FetchingProductList);
        return FetchProductList();
    }

    /// <summary>Orders at the store. What the purchase brings makes no dots in the bag.</summary>
    static async Task<PayAnswer<StorePurchase>> Order(string productKey, string productID)
    {
        ShopBagMgr.I.EnableSyncRedInfo(false);
        try
        {
            return await SDKPayV3.BuyItem(new()
            {
                ClientID = PlatformInfo.I.clientID,
                AccountID = $"{PlatformInfo.I.accountID}",
                ServerID = $"{LoginMgr.I.GetLastLoginServerId()}",
                Provider = Provider,
                PayToken = PlatformInfo.I.payToken,
                ProductID = productID,
                CPProduct = productID,
                CharacterID = $"{LPlayer.I.PlayerID}",
                ExtensionInfo = JsonMembers.Write(("ShopProductKey", productKey)),
            });
        }
        finally
        {
            ShopBagMgr.I.EnableSyncRedInfo(true);
        }
    }

    static void Explain(PayAnswer<StorePurchase> answer)
    {
        Log.Info($"SDKPayV3.BuyItem Fail.{answer.Code}:{answer.Message}! ");
        Report("BuyItem Fail", $"BuyItem Fail {answer.Code}:{answer.Message}!");
        string key = answer.Code switch
        {
            IAS_ERROR_PAYMENT_IS_CANCEL => "pay_tip_3",
            IAS_IN_PROGRESS or IAS_ERROR_PAYMENT_IS_PAYING => "pay_tip_6",
            _ => "Gift_purchase_fail",
        };
        SayFailed(key, answer.Code);
    }

    /// <summary>Reports a failed purchase. Each is a loss, so it is looked into.</summary>
    static void Report(string step, string what) => BILog.UserFte("PayError", step, new($"PayError:{what}", BILogInfo.GetBIFTEInfo()));

    /// <summary>Whoever needs the list while it is loading waits for the same answer.</summary>
    async Task<SDKPayV3ErrorCode> FetchProductList()
    {
        try
        {
            return await (fetching ??= Fetch());
        }
        finally
        {
            fetching = null;
        }
    }

    async Task<SDKPayV3ErrorCode> Fetch()
    {
        var answer = await SDKPayV3.GetProductList(Provider);
        if (!answer.IsSuccess)
        {
            Log.Warning($"SDKPayV3.GetProductList failed => code={answer.Code} msg={answer.Message}");
            Report("FetchProductList Fail", $"FetchProductList Fail {answer.Code}:{answer.Message}!");
            return answer.Code;
        }

        List<GooglePlayProductItem> products = [.. answer.Items.Select(GooglePlayProductItem.Of)];
        productItems.Clear();
        productItems.AddRange(products);
        return IAS_SUCCESS;
    }

    TaskCompletionSource Delivery(string storeOrderId) => deliveries.GetOrAdd(storeOrderId);

    /// <summary>Called when the player is back from the store or from an advert.</summary>
    void OnResume()
    {
        if (buyState)
            buyState = false;
        else
            AdTimingMgr.I.adState = false;
    }

    /// <summary>Ends the wait for notices: one that fell into the gap never comes, and the client now asks for all that it owns.</summary>
    void OnReconnected()
    {
        reconnects++;
        foreach (var waiting in deliveries.Values) waiting.TrySetResult();
    }

    /// <summary>Called when goods are there, perhaps those of an earlier run.</summary>
    void OnIAPNtf(IAPNtf notice)
    {
        if (productItems.Find(product => product.productID == notice.productID) is { } bought)
        {
            FBTrackEvent.I.TrackPurchase(
                bought.productID, bought.name, bought.name, bought.price, itemNum: 1, purchaseToken: "", notice.orderId);
        }

        Delivery(notice.orderId).TrySetResult();
    }
}

/// <summary>What a store says of a product.</summary>
public interface IProductItem
{
    /// <summary>The price as the store writes it, with its currency.</summary>
    string formattedPrice { get; }
}

sealed record GooglePlayProductItem(string productID, string name, string formattedPrice, float price, string currency) : IProductItem
{
    /// <exception cref="FormatException">The pay service has sent no price.</exception>
    public static GooglePlayProductItem Of(PayProduct product) =>
        new(product.Entry.Text("product_id"), product.Entry.Text("name"), product.Details.Price, product.Entry.Required<float>("price"),
            product.Details.PriceCurrencyCode);
}
