using Plorn.Login;

namespace Plorn;

/// <param name="Profile">The account as a JSON object.</param>
public sealed record GoogleAccount(string Id, string IdToken, string Email, string Profile);

/// <param name="Account">Null if the sign-in failed.</param>
/// <param name="Error">An error message. Its only digits are the status code.</param>
public sealed record GoogleResult(GoogleAccount? Account, string Error = "");

/// <summary>Interface to Google's sign-in on a device. In the game, passports take its place.</summary>
public interface IGoogleSignIn
{
    Task<bool> Initialize(string clientId);
    Task<GoogleResult> Login();
    Task<bool> Logout();
}

/// <summary>Signs in with a Google account or its replacement.</summary>
/// <param name="plugin">If null, signing in fails.</param>
public sealed class SDKAuthGoogle(IGoogleSignIn? plugin = null) : Proxy(AuthPlatform.GooglePlusV3)
{
    SDKAuthChannelUserInfo? userInfo;
    string clientId = "";
    bool isInit;

    // Also succeeds without the plugin, although signing in will fail.
    public override async Task<ChannelAnswer> Init(string? key)
    {
        clientId = string.IsNullOrEmpty(key) ? SDKAuthImplement.Instance.Extension : key;
        if (plugin == null) return ChannelAnswer.Ok();

        isInit = await plugin.Initialize(clientId);
        return isInit ? ChannelAnswer.Ok() : ChannelAnswer.Error(GlobalUtil.sGoogleServiceNotAvailable);
    }

    public override async Task<ChannelAnswer> Login()
    {
        if (plugin == null) return ChannelAnswer.Error(GlobalUtil.sGoogleServiceNotAvailable);

        var result = await plugin.Login();
        if (result.Account is not { } account) return ChannelAnswer.Error(DescribeError(result.Error));

        var profile = JsonMembers.Of(account.Profile) ?? new([]);
        userInfo = new()
        {
            UserId = $"{account.Id}@{clientId}",
            Token = account.IdToken,
            Email = account.Email,
            JsonString = account.Profile,
            UserName = profile.Text("displayName"),
            FirstName = profile.Text("givenName"),
            LastName = profile.Text("familyName"),
            AvatarURL = profile.Text("photoUrl"),
            ServerAuthCode = profile.Text("serverAuthCode"),
        };
        Identity = userInfo;
        return ChannelAnswer.Ok(account.Profile);
    }

    public override async Task<ChannelAnswer> Logout()
    {
        if (!isInit) return ChannelAnswer.Ok("None initialed.");

        Identity = new();
        return await plugin!.Logout() ? ChannelAnswer.Ok() : ChannelAnswer.Error("Google refused the sign-out.");
    }

    public override Task<ChannelAnswer> RefreshAccessToken() => ChannelAnswer.Error("Not support refresh token.");

    public override Task<ChannelAnswer> GetUserInfoWithThirdChannel() => ChannelAnswer.Ok("success", userInfo);

    static string DescribeError(string failure) => string.Concat(failure.Where(char.IsAsciiDigit)) switch
    {
        "12501" => "user canceled",
        "12500" or "10" =>
            "Please check APP SHA1 signing certificates config and make sure SHA-1 fingerprints are added to the firebase project settings",
        _ => failure,
    };
}
