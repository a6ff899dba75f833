using System.Diagnostics.CodeAnalysis;

namespace Logic;

[Later("Shop")]
public sealed class LPay : Ins<LPay>
{
    /// <summary>A purchase has taken the player to the store.</summary>
    public bool buyState;

    public void Init() { }
    public void Clear() { }
    public void DoInitSDK() { }

    public void BuyItem(string productKey, string productID, Action<bool>? onItemBought, bool skipCheck) => FloatTips.FloatNotOpenYet();

    public bool TryGetProductItem(string productID, [NotNullWhen(true)] out IProductItem? item)
    {
        item = null;
        return false;
    }
}

/// <summary>What a store says of a product.</summary>
public interface IProductItem
{
    string formattedPrice { get; }
}
