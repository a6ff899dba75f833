namespace Logic;

/// <summary>A service for usage statistics. None is connected by default: to add one, set <see cref="FBTrackEvent.Service"/>.</summary>
public interface IAppEvents
{
    bool IsInitialized { get; }

    /// <summary>Whether the service can record events on its own.</summary>
    bool AutoLog { set; }

    void ActivateApp();

    void LogPurchase(decimal amount, string currency, IReadOnlyDictionary<string, object> details);
}

/// <summary>Reports purchases, and when the player returns to the game, to the service.</summary>
public sealed class FBTrackEvent : Ins<FBTrackEvent>
{
    const string CURRENCY = "Currency";
    const string CURRENCY_USD = "USD";
    const string PRODUCT_ID = "product_id";
    const string PRODUCT_NAME = "product_title";
    const string PRODUCT_DESCRIPTION = "product_description";
    const string ITEM_NUM = "item_num";
    const string PURCHASE_TOKEN = "purchase_token";
    const string ORDER_ID = "order_id";

    public IAppEvents? Service { get; set; }

    public bool IsInited { get; private set; }

    public void Init()
    {
        if (Service is not { IsInitialized: true } || IsInited) return;

        Service.AutoLog = false;
        IsInited = true;
    }

    public void ActivateApp(bool paused)
    {
        if (!paused && IsInited) Service?.ActivateApp();
    }

    public void TrackPurchase(
        string productId, string productName, string productDesc, float price, int itemNum, string purchaseToken, string orderId)
    {
        // Without a service there is nothing to do. If the service isn't ready, the event is lost, which is worth logging.
        if (Service == null) return;

        if (!Service.IsInitialized)
        {
            Log.Error(" TrackPurchase FB IsInitialized = false ");
            return;
        }

        Init();
        if (productId == "") return;

        Service.LogPurchase((decimal)price, CURRENCY_USD, new Dictionary<string, object>
        {
            [CURRENCY] = CURRENCY_USD,
            [PRODUCT_ID] = productId,
            [PRODUCT_NAME] = productName,
            [PRODUCT_DESCRIPTION] = productDesc,
            [ITEM_NUM] = itemNum,
            [PURCHASE_TOKEN] = purchaseToken,
            [ORDER_ID] = orderId,
        });
    }
}
