namespace Plorn;

/// <summary>
/// What was paid and waits for its goods. It stands in a file, so a restart loses nothing, and the pay service is asked until it has handed
/// over all.
/// </summary>
sealed class PaidPurchases
{
    /// <summary>In milliseconds.</summary>
    const int Pause = 15_000;

    readonly Repeater heartBeat;

    bool isConfirming;

    public PaidPurchases() => heartBeat = new(Pause, async () => await Confirm());

    /// <summary>False if it can't be written down.</summary>
    public bool TryAdd(StorePurchase purchase)
    {
        var waiting = Read();
        return waiting.Exists(known => known.PurchaseToken == purchase.PurchaseToken) || TryWrite([.. waiting, purchase]);
    }

    /// <summary>Asks for the goods of all, and from time to time again while any are missing.</summary>
    public async Task Confirm()
    {
        if (isConfirming) return;

        isConfirming = true;
        try
        {
            foreach (var purchase in Read())
            {
                if (await SDKPayV3.ConfirmOrder(purchase)) Remove(purchase);
            }

            if (Read() is [])
                heartBeat.Stop();
            else
                heartBeat.Start();
        }
        finally
        {
            isConfirming = false;
        }
    }

    static List<StorePurchase> Read() => JsonFile.Read<List<StorePurchase>>(GlobalUtil.sGplayCompletePaymentPath);

    static bool TryWrite(List<StorePurchase> purchases) =>
        JsonFile.TryWrite(GlobalUtil.sGplayCompletePaymentPath, purchases, "SaveCompletePayment");

    static void Remove(StorePurchase purchase) => TryWrite(Read().FindAll(other => other.PurchaseToken != purchase.PurchaseToken));
}
