using static Plorn.SDKPayV3ErrorCode;

namespace Logic;

/// <summary>The products of a store, with its own prices.</summary>
sealed class PriceList(string provider)
{
    readonly List<GooglePlayProductItem> products = [];

    Task<SDKPayV3ErrorCode>? fetching;

    public bool IsEmpty => products is [];

    public bool IsFetching => fetching != null;

    public GooglePlayProductItem? Find(string productId) => products.Find(product => product.productID == productId);

    /// <summary>Requests the list from the store. Calls that are made while it is loading wait for the same answer.</summary>
    public async Task<SDKPayV3ErrorCode> Fetch()
    {
        try
        {
            return await (fetching ??= Refetch());
        }
        finally
        {
            fetching = null;
        }
    }

    async Task<SDKPayV3ErrorCode> Refetch()
    {
        var answer = await SDKPayV3.GetProductList(provider);
        if (!answer.IsSuccess)
        {
            Log.Warning($"SDKPayV3.GetProductList failed => code={answer.Code} msg={answer.Message}");
            LPay.Report("FetchProductList Fail", $"FetchProductList Fail {answer.Code}:{answer.Message}!");
            return answer.Code;
        }

        List<GooglePlayProductItem> items = [.. answer.Items.Select(GooglePlayProductItem.Of)];
        products.Clear();
        products.AddRange(items);
        return IAS_SUCCESS;
    }
}

/// <summary>A product as described by a store.</summary>
public interface IProductItem
{
    /// <summary>The price as formatted by the store, with its currency.</summary>
    string formattedPrice { get; }
}

sealed record GooglePlayProductItem(string productID, string name, string formattedPrice, float price, string currency) : IProductItem
{
    /// <exception cref="FormatException">The pay service has sent no price.</exception>
    public static GooglePlayProductItem Of(PayProduct product) =>
        new(product.Entry.Text("product_id"), product.Entry.Text("name"), product.Details.Price, product.Entry.Required<float>("price"),
            product.Details.PriceCurrencyCode);
}
