namespace Plorn;

/// <summary>
/// Purchases that have been paid for but not delivered. They are stored in a file, so that they survive a restart, and the payment service
/// is asked repeatedly until it has delivered all of them.
/// </summary>
sealed class PaidPurchases
{
    /// <summary>In milliseconds.</summary>
    const int Interval = 15_000;

    readonly Repeater heartBeat;

    bool isConfirming;

    public PaidPurchases() => heartBeat = new(Interval, async () => await Confirm());

    /// <summary>Returns false if the purchase can't be saved.</summary>
    public bool TryAdd(StorePurchase purchase)
    {
        var waiting = Read();
        return waiting.Exists(existing => existing.PurchaseToken == purchase.PurchaseToken) || TryWrite([.. waiting, purchase]);
    }

    /// <summary>Requests the delivery of all purchases, and repeats this regularly while any are missing.</summary>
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
