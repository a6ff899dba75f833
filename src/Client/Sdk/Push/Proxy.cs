namespace Plorn.Push;

/// <summary>A push service. Its handlers are called on the main thread.</summary>
public abstract class Proxy(SDKPush.Mode mode) : ServiceProxy<SDKPush.Mode, Proxy>(mode)
{
    SDKPush.OnTokenReceived? tokenReceived;
    SDKPush.OnMessageReceived? messageReceived;

    public abstract void Init(SDKPush.InitCallBack? cb, string key, string secret, bool debugMode);

    public void AddTokenReceived(SDKPush.OnTokenReceived handler) => tokenReceived += handler;
    public void RemoveTokenReceived(SDKPush.OnTokenReceived handler) => tokenReceived -= handler;
    public void AddMessageReceived(SDKPush.OnMessageReceived handler) => messageReceived += handler;
    public void RemoveMessageReceived(SDKPush.OnMessageReceived handler) => messageReceived -= handler;

    // Can be called from any thread
    protected void ReceiveToken(string token) => ThreadMgr.RunInMainThread(() => tokenReceived?.Invoke(this, new(token)));
    protected void ReceiveMessage(object? message) => ThreadMgr.RunInMainThread(() => messageReceived?.Invoke(this, new(message)));
}
