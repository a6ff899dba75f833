using Skeln.Login;

namespace Skeln;

/// <summary>Sign-in with channels that don't belong to the platform. The game doesn't register any.</summary>
public sealed class SDKLogin() : ProxyModule<Login.Platform, Proxy>("SDKLogin", 1)
{
    public delegate void LoginCallBack(ResultCode code, string msg, object? data);

    public static void Init(Login.Platform platform, LoginCallBack? cb, string? key = null, string? secret = null, bool debugMode = false)
    {
        if (platform == Skeln.Login.Platform.Anonymous)
            cb?.Invoke(ResultCode.OK, "Init Anonymous Ok!", null);
        else
            GetProxyOrFail(platform, cb)?.Init(cb, key, secret, debugMode);
    }

    public static void Login(Login.Platform platform, LoginCallBack? cb, bool force = false, string pers = "") =>
        GetProxyOrFail(platform, cb)?.Login(cb, force, pers);
    public static void Logout(Login.Platform platform, LoginCallBack? cb = null) => GetProxyOrFail(platform, cb)?.Logout(cb);

    public static void RefreshAccessToken(Login.Platform platform, LoginCallBack? cb, bool force = false) =>
        GetProxyOrFail(platform, cb)?.RefreshAccessToken(cb, force);

    static Proxy? GetProxyOrFail(Login.Platform platform, LoginCallBack? cb)
    {
        if (Proxy.P(platform) == null) cb?.Invoke(ResultCode.Error, "SDKLogin Not Support!", null);
        return Proxy.P(platform);
    }
}
