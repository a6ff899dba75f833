using Plorn.Login;

namespace Plorn;

/// <summary>A channel of the platform itself, which keeps user and secret on the device so that later starts need no proof.</summary>
public abstract class RememberingProxy(AuthPlatform mode, string userKey, string secretKey) : Proxy(mode)
{
    /// <summary>Whom the device remembers; null for nobody.</summary>
    protected SDKAuthChannelUserInfo? Remembered
    {
        get
        {
            var known = new SDKAuthChannelUserInfo { UserId = KeyStore.GetString(userKey), Token = KeyStore.GetString(secretKey) };
            return known is { UserId: not "", Token: not "" } ? known : null;
        }
    }

    public override Task<ChannelAnswer> Logout()
    {
        Remember("", "");
        return ChannelAnswer.Ok();
    }

    protected static ChannelAnswer SignIn(SDKAuthChannelUserInfo user)
    {
        Identity = user;
        return ChannelAnswer.Ok();
    }

    /// <summary>Signs a user in, and lets the device remember them.</summary>
    protected void Remember(string user, string secret)
    {
        KeyStore.Set(userKey, user);
        KeyStore.Set(secretKey, secret);
        KeyStore.Save();
        Identity = new() { UserId = user, Token = secret };
    }

    /// <summary>Fails with the first of these that is blank.</summary>
    protected static ChannelAnswer Require(string subject, params (string Name, string? Value)[] needs)
    {
        var app = V3SDKManager.Instance.appInfo;
        (string Name, string? Value)[] all =
        [
            .. needs, ("game id", app.GameId), ("game version", app.GameVersion), ("client key", app.ClientKey),
        ];
        string? missing = all.FirstOrDefault(need => string.IsNullOrWhiteSpace(need.Value)).Name;
        return missing == null ? ChannelAnswer.Ok("Success") : ChannelAnswer.Error($"{subject}, {missing} is empty.");
    }
}
