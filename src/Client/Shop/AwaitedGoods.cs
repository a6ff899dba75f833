namespace Logic;

/// <summary>
/// Lets a purchase wait until the server has brought its goods. The server's notice may come before the store's answer. There is one
/// purchase at a time.
/// </summary>
sealed class AwaitedGoods
{
    /// <summary>By the number that the store gave the order.</summary>
    readonly Dictionary<string, TaskCompletionSource> notices = [];

    /// <summary>Whether the connection has come back since the purchase began.</summary>
    bool isNoticeLost;

    public void BeginPurchase() => isNoticeLost = false;

    public async Task Arrive(string storeOrderId)
    {
        if (isNoticeLost) return;

        await notices.GetOrAdd(storeOrderId).Task;
        notices.Remove(storeOrderId);
    }

    public void OnNotice(string storeOrderId) => notices.GetOrAdd(storeOrderId).TrySetResult();

    /// <summary>Ends the wait for notices: one that fell into the gap never comes, and the client now asks for all that it owns.</summary>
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
