using Plorn.Login;

namespace Plorn;

/// <summary>A channel of the platform itself. Stores the user and their secret for the next sign-in.</summary>
public abstract class StoredLoginProxy(AuthPlatform mode, string userKey, string secretKey) : Proxy(mode)
{
    /// <summary>The stored identity; null if there is none.</summary>
    protected SDKAuthChannelUserInfo? StoredUser
    {
        get
        {
            var stored = new SDKAuthChannelUserInfo { UserId = KeyStore.GetString(userKey), Token = KeyStore.GetString(secretKey) };
            return stored is { UserId: not "", Token: not "" } ? stored : null;
        }
    }

    public override Task<ChannelAnswer> Logout()
    {
        StoreCredentials("", "");
        return ChannelAnswer.Ok();
    }

    protected static ChannelAnswer SignIn(SDKAuthChannelUserInfo user)
    {
        Identity = user;
        return ChannelAnswer.Ok();
    }

    /// <summary>Stores a user's credentials and makes them the current identity. Empty ones clear both.</summary>
    protected void StoreCredentials(string user, string secret)
    {
        KeyStore.Set(userKey, user);
        KeyStore.Set(secretKey, secret);
        KeyStore.Save();
        Identity = new() { UserId = user, Token = secret };
    }

    /// <summary>Returns an error for the first value that is empty, among these and the application's own.</summary>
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
