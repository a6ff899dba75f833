namespace Plorn;

/// <summary>What is to be bought, and for whom.</summary>
public sealed record BuyItemInfo
{
    public string ClientID { get; init; } = "";
    public string AccountID { get; init; } = "";
    public string ServerID { get; init; } = "";
    public string Provider { get; init; } = "";
    public string PayToken { get; init; } = "";

    /// <summary>The pay service's name of the product.</summary>
    public string ProductID { get; init; } = "";

    /// <summary>The store's name of the product.</summary>
    public string CPProduct { get; init; } = "";

    public string Quantity { get; init; } = "1";
    public string CharacterID { get; init; } = "";

    /// <summary>Handed to the order as it is; it names the pack.</summary>
    public string ExtensionInfo { get; init; } = "";
}
