namespace Skeln;

/// <summary>Represents an external service in its module.</summary>
public abstract class ServiceProxy<TMode, TProxy>(TMode mode) where TMode : struct, Enum where TProxy : ServiceProxy<TMode, TProxy>
{
    static readonly Dictionary<TMode, TProxy> proxies = [];

    public TMode mode { get; } = mode;

    /// <summary>Throws if the service already has a proxy.</summary>
    public static void Register(TProxy proxy) => proxies.Add(proxy.mode, proxy);

    public static void Unregister(TMode mode) => proxies.Remove(mode);

    public static TProxy? P(TMode mode) => proxies.GetValueOrDefault(mode);

    public static void SDKUpdate()
    {
        foreach (var proxy in proxies.Values) proxy.Update();
    }

    public static void SDKAppPauseChange(bool isPause)
    {
        foreach (var proxy in proxies.Values) proxy.OnAppPauseChange(isPause);
    }

    protected virtual void Update() { }
    protected virtual void OnAppPauseChange(bool isPause) { }
}

/// <summary>A module that forwards updates and pauses to its proxies.</summary>
public abstract class ProxyModule<TMode, TProxy>(string identifyId, int order) : SDKBase(identifyId, order)
    where TMode : struct, Enum where TProxy : ServiceProxy<TMode, TProxy>
{
    public override void SDKUpdate() => ServiceProxy<TMode, TProxy>.SDKUpdate();
    public override void SDKAppPauseChange(bool isPause) => ServiceProxy<TMode, TProxy>.SDKAppPauseChange(isPause);
}
