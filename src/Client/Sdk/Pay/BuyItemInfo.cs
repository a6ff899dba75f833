namespace Plorn;

/// <summary>A product to buy and the player it is for.</summary>
public sealed record BuyItemInfo
{
    public string ClientID { get; init; } = "";
    public string AccountID { get; init; } = "";
    public string ServerID { get; init; } = "";
    public string Provider { get; init; } = "";
    public string PayToken { get; init; } = "";

    /// <summary>Product id of the payment service.</summary>
    public string ProductID { get; init; } = "";

    /// <summary>Product id of the store.</summary>
    public string CPProduct { get; init; } = "";

    public string Quantity { get; init; } = "1";
    public string CharacterID { get; init; } = "";

    /// <summary>Added to the order unchanged. Identifies the pack.</summary>
    public string ExtensionInfo { get; init; } = "";
}
