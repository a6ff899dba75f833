namespace Plorn;

/// <summary>Result codes of the payment client and the stores. Players see them after a failure and can give them to support.</summary>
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

/// <summary>Access to a type of store.</summary>
public abstract class SDKPayV3Proxy(string mode)
{
    static readonly Dictionary<string, SDKPayV3Proxy> proxies = [];

    /// <summary>The store's name in the payment service.</summary>
    public string Mode => mode;

    public static SDKPayV3Proxy? P(string mode) => proxies.GetValueOrDefault(mode);

    public static void Register(SDKPayV3Proxy proxy) => proxies[proxy.Mode] = proxy;

    /// <summary>The store's environment for the orders, such as live or test. Empty if the store has only one.</summary>
    public virtual string Environment => "";

    /// <summary>Additional order fields for this store.</summary>
    public virtual IEnumerable<(string Name, object? Value)> OrderFields => [];

    /// <summary>Returns the prices of these products, possibly among others.</summary>
    public abstract Task<PayAnswer<SkuDetails>> ProductList(IReadOnlyList<string> products);

    public abstract Task<PayAnswer<StorePurchase>> Buy(BuyItemInfo info, string orderId);
}
