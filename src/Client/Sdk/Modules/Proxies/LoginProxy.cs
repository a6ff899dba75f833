namespace Skeln.Login;

public enum Platform { Facebook = 1, GooglePlay, GooglePlus, WeiXin, QQ, WeiBo, Anonymous }

public enum ResultCode { OK = 1, Error }

/// <summary>A sign-in channel. The game doesn't register any, but uses <see cref="Plorn.Login.Proxy"/>.</summary>
public abstract class Proxy(Platform mode) : ServiceProxy<Platform, Proxy>(mode)
{
    /// <summary>Identity from the last sign-in with any of these channels.</summary>
    public static SDKAuthChannelUserInfo Identity { get; protected set; } = new();

    public static bool IsTokenExpires() =>
        !long.TryParse(Identity.ExpiresTime, out long ticks) || ticks <= Clock.UtcNow.ToLocalTime().Ticks;

    public abstract void Init(SDKLogin.LoginCallBack? cb, string? key, string? secret, bool debugMode);
    public abstract void Login(SDKLogin.LoginCallBack? cb, bool force, string pers);
    public abstract void Logout(SDKLogin.LoginCallBack? cb);
    public abstract void RefreshAccessToken(SDKLogin.LoginCallBack? cb, bool force);
}
