namespace Logic;

/// <summary>
/// Makes a purchase wait until the server has delivered its goods. The server's notice can arrive before the store's answer. There is only
/// one purchase at a time.
/// </summary>
sealed class PendingDeliveries
{
    /// <summary>By the store's order ids.</summary>
    readonly Dictionary<string, TaskCompletionSource> notices = [];

    /// <summary>Whether there has been a reconnect since the purchase began.</summary>
    bool isNoticeLost;

    public void BeginPurchase() => isNoticeLost = false;

    public async Task WaitForDelivery(string storeOrderId)
    {
        if (isNoticeLost) return;

        await notices.GetOrAdd(storeOrderId).Task;
        notices.Remove(storeOrderId);
    }

    public void OnNotice(string storeOrderId) => notices.GetOrAdd(storeOrderId).TrySetResult();

    /// <summary>Stops waiting, since notices sent while disconnected never arrive.</summary>
    public void OnReconnected()
    {
        isNoticeLost = true;
        foreach (var waiting in notices.Values) waiting.TrySetResult();
    }

    public void Clear()
    {
        foreach (var waiting in notices.Values) waiting.TrySetCanceled();
        notices.Clear();
    }
}
