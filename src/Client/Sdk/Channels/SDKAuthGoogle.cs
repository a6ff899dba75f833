using Plorn.Login;

namespace Plorn;

/// <summary>Google's sign-in on a device.</summary>
public interface IGoogleSignIn
{
    Task<bool> Initialize(string clientId);

    /// <summary>The extension is the account as a JSON object; after a failure, a text with the status code as its only digits.</summary>
    Task<(bool Success, string Id, string IdToken, string Email, string Extension)> Login();
    Task<bool> Logout();
}

/// <param name="plugin">None on a desktop, where a sign-in reports that the service is not available.</param>
public sealed class SDKAuthGoogle(IGoogleSignIn? plugin = null) : Proxy(AuthPlatform.GooglePlusV3)
{
    SDKAuthChannelUserInfo? userInfo;
    string clientId = "";
    bool isInit;

    // Succeeds without the plugin too: it is the sign-in that tells the player.
    public override async Task<ChannelAnswer> Init(string? key)
    {
        clientId = string.IsNullOrEmpty(key) ? SDKAuthImplement.Instance.Extension : key;
        isInit = plugin != null && await plugin.Initialize(clientId);
        return isInit || plugin == null ? ChannelAnswer.Ok() : ChannelAnswer.Error(GlobalUtil.sGoogleServiceNotAvailable);
    }

    public override async Task<ChannelAnswer> Login()
    {
        if (plugin == null) return ChannelAnswer.Error(GlobalUtil.sGoogleServiceNotAvailable);

        var (success, id, idToken, email, extension) = await plugin.Login();
        if (!success) return ChannelAnswer.Error(Explain(extension));

        var account = JsonMembers.Of(extension) ?? new([]);
        userInfo = new()
        {
            UserId = $"{id}@{clientId}",
            Token = idToken,
            Email = email,
            JsonString = extension,
            UserName = account.Text("displayName"),
            FirstName = account.Text("givenName"),
            LastName = account.Text("familyName"),
            AvatarURL = account.Text("photoUrl"),
            ServerAuthCode = account.Text("serverAuthCode"),
        };
        Identity = userInfo;
        return ChannelAnswer.Ok(extension);
    }

    public override async Task<ChannelAnswer> Logout()
    {
        if (!isInit) return ChannelAnswer.Ok("None initialed.");

        Identity = new();
        return await plugin!.Logout() ? ChannelAnswer.Ok() : ChannelAnswer.Error("Google refused the sign-out.");
    }

    public override Task<ChannelAnswer> RefreshAccessToken() => ChannelAnswer.Error("Not support refresh token.");

    public override Task<ChannelAnswer> GetUserInfoWithThirdChannel() => ChannelAnswer.Ok("success", userInfo);

    static string Explain(string failure) => string.Concat(failure.Where(char.IsAsciiDigit)) switch
    {
        "12501" => "user canceled",
        "12500" or "10" =>
            "Please check APP SHA1 signing certificates config and make sure SHA-1 fingerprints are added to the firebase project settings",
        _ => failure,
    };
}
