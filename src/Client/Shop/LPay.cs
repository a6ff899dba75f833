using System.Diagnostics.CodeAnalysis;
using static Plorn.SDKPayV3ErrorCode;

namespace Logic;

/// <summary>Buys packs for money, or for another currency that the store accepts.</summary>
public sealed class LPay : Ins<LPay>
{
    const string Provider = "gplay";
    const int FirstDiamondPack = 101001, LastDiamondPack = 101006;

    readonly PriceList prices = new(Provider);
    readonly PendingDeliveries goods = new();

    /// <summary>Whether the player has signed in to the service platform, which can happen after the game has started.</summary>
    bool isReady;

    /// <summary>True from the start of a purchase until it ends or the game resumes.</summary>
    public bool buyState;

    /// <summary>Whether a purchase is in progress. There can only be one at a time.</summary>
    public bool IsBuying { get; private set; }

    public void Init()
    {
        MessageMgr.RegisterMsg<IAPNtf>(this, OnIAPNtf);
        EventMgr.RegisterEvent(TEventType.ReconnectSuccess, goods.OnReconnected, this);
        EventMgr.RegisterEvent(TEventType.ApplicationResume, OnResume, this);
        EventMgr.RegisterEvent(TEventType.CommonGiftRefresh, RequestSuns, this);
        SDKPayV3Proxy.Register(new SDKPayGplayProxy(new LocalStore()));
        SDKPayV3Proxy.Register(new FlexionPay(new LocalStore()));
        SDKPayV3Proxy.Register(new PaypalPay(new LocalStore(), new()));
    }

    public void Clear() => goods.Clear();

    /// <summary>Loads the prices. This also delivers goods that were paid for in a previous run but not received.</summary>
    public void DoInitSDK()
    {
        isReady = true;
        _ = prices.Fetch();
        RequestSuns();
    }

    /// <param name="productKey">The pack's id.</param>
    /// <param name="productID">Row of the price, which is also the product id in the store.</param>
    /// <param name="onItemBought">Always called, exactly once. True if the pack was bought.</param>
    /// <param name="skipCheck">Ignored, since packs that aren't on offer can't be bought.</param>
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
            // The game is restarting. The goods will arrive after the next login.
        }
        catch (Exception failure)
        {
            D.Error($"A purchase failed: {failure}");
            Report("BuyItem exception", $"BuyItem exception {failure.Message}");
            ShowFailure("Gift_purchase_fail", failure.Message);
        }

        IsBuying = false;
        buyState = false;
        onItemBought?.Invoke(isBought);
    }

    public bool TryGetProductItem(string productID, [NotNullWhen(true)] out IProductItem? item)
    {
        item = prices.Find(productID);
        return item != null;
    }

    static bool CanOrder(string productKey)
    {
        if (!int.TryParse(productKey, out int id)) return true;

        bool isDiamondPack = id is >= FirstDiamondPack and <= LastDiamondPack;
        return isDiamondPack || GiftGameData.I.GetPeriodGiftData(id) != null;
    }

    async Task<bool> Buy(string productKey, string productID)
    {
        if (!CanOrder(productKey))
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

        var priced = prices.IsEmpty ? await WaitForPrices() : IAS_SUCCESS;
        if (priced != IAS_SUCCESS)
        {
            ShowFailure("pay_tip_2", (int)priced);
            return false;
        }

        ShowWaitMessage("pay_tip_6");
        goods.BeginPurchase();
        var answer = await Order(productKey, productID);
        if (!answer.IsSuccess)
        {
            ShowPaymentError(answer);
            return false;
        }

        if (answer.Items is [{ StoreOrderId: { Length: > 0 } id }, ..]) await goods.WaitForDelivery(id);
        return true;
    }

    /// <summary>
    /// Requests the player's paper suns, so that prices they can't pay are shown in red. Called after a login and whenever packs have
    /// changed, for example after a purchase or when a new day has begun.
    /// </summary>
    void RequestSuns()
    {
        if (isReady) _ = LocalStore.QueryCredit();
    }

    static void ShowWaitMessage(string reasonKey) =>
        FloatTips.FloatMsg(LocalizationMgr.Format("pay_tip_4", LocalizationMgr.Get(reasonKey)));

    /// <param name="code">Shown to the player, for use by the support team.</param>
    static void ShowFailure(string key, object code) => FloatTips.FloatMsg($"{LocalizationMgr.Get(key)}    Errcode:{code}");

    Task<SDKPayV3ErrorCode> WaitForPrices()
    {
        ShowWaitMessage("pay_tip_5");
        if (prices.IsFetching) EventMgr.FireEvent(TEventType.FetchingProductList);
        return prices.Fetch();
    }

    /// <summary>Orders a product from the store. The bag's red dot isn't updated until the order is finished.</summary>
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

    static void ShowPaymentError(PayAnswer<StorePurchase> answer)
    {
        Log.Info($"SDKPayV3.BuyItem Fail.{answer.Code}:{answer.Message}! ");
        Report("BuyItem Fail", $"BuyItem Fail {answer.Code}:{answer.Message}!");
        string key = answer.Code switch
        {
            IAS_ERROR_PAYMENT_IS_CANCEL => "pay_tip_3",
            IAS_IN_PROGRESS or IAS_ERROR_PAYMENT_IS_PAYING => "pay_tip_6",
            _ => "Gift_purchase_fail",
        };
        ShowFailure(key, answer.Code);
    }

    /// <summary>Reports a problem with the store: a failed or cancelled purchase, or missing prices.</summary>
    internal static void Report(string step, string what) =>
        BILog.UserFte("PayError", step, new($"PayError:{what}", BILogInfo.GetBIFTEInfo()));

    /// <summary>Called when the game resumes. The player may be returning from a store or an advert.</summary>
    void OnResume()
    {
        if (buyState)
            buyState = false;
        else
            AdTimingMgr.I.adState = false;
    }

    /// <summary>Called when goods have arrived, possibly from a purchase in a previous run.</summary>
    void OnIAPNtf(IAPNtf notice)
    {
        if (prices.Find(notice.productID) is { } bought)
        {
            FBTrackEvent.I.TrackPurchase(
                bought.productID, bought.name, bought.name, bought.price, itemNum: 1, purchaseToken: "", notice.orderId);
        }

        goods.OnNotice(notice.orderId);
    }
}
