namespace Plorn;

/// <summary>How a call of the pay client or of a store has ended. These are the numbers that support is told.</summary>
public enum SDKPayV3ErrorCode
{
    IAS_ERROR_UNKNOWN_ERROR = -1,
    IAS_SUCCESS = 0,
    IAS_ERROR_PAYMENT_IS_PAYING = 1,
    IAS_ERROR_PAYMENT_IS_CANCEL = 2,
    IAS_ERROR_GOOGLE_SDK_ERROR = 4,
    IAS_ERROR_JSON_ERROR = 6,
    IAS_ERROR_CREATE_ORDER_FAILURE = 8,
    PAY_CP_CHANNEL_NOT_EXIST = 11,
    IAS_IN_PROGRESS = 12,
}

public sealed record PayAnswer<T>(SDKPayV3ErrorCode Code, string Message, IReadOnlyList<T> Items)
{
    public PayAnswer(SDKPayV3ErrorCode code, string message) : this(code, message, []) { }

    public bool IsSuccess => Code == SDKPayV3ErrorCode.IAS_SUCCESS;
}

/// <summary>The way to one kind of store.</summary>
public abstract class SDKPayV3Proxy(string mode)
{
    static readonly Dictionary<string, SDKPayV3Proxy> proxies = [];

    /// <summary>The store's name at the pay service.</summary>
    public string Mode => mode;

    public static SDKPayV3Proxy? P(string mode) => proxies.GetValueOrDefault(mode);

    public static void Register(SDKPayV3Proxy proxy) => proxies[proxy.Mode] = proxy;

    /// <summary>
    /// Which of the store's worlds the orders are for: the real one, or one to try things in. Empty where it has but one.
    /// </summary>
    public virtual string Environment => "";

    /// <summary>What only this store's orders tell the pay service.</summary>
    public virtual IEnumerable<(string Name, object? Value)> OrderFields => [];

    /// <summary>The store's own prices for these products.</summary>
    public abstract Task<PayAnswer<SkuDetails>> ProductList(IReadOnlyList<string> products);

    public abstract Task<PayAnswer<StorePurchase>> Buy(BuyItemInfo info, string orderId);
}
