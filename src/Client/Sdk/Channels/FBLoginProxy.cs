using Plorn.Login;

namespace Plorn;

public sealed record FacebookToken(string Token, string UserId, DateTime Expires);

public sealed record FacebookResult(FacebookToken? Token, string Error = "", bool Cancelled = false);

/// <summary>Interface to Facebook's sign-in on a device. In the game, passports take its place.</summary>
public interface IFacebookSignIn
{
    IReadOnlyList<string> AppIds { get; }

    /// <summary>Null if nobody is signed in.</summary>
    FacebookToken? Current { get; }
    string GraphAddress { get; }

    Task Initialize();
    Task<FacebookResult> LogIn(string[] permissions);
    Task<FacebookResult> Refresh();
    void LogOut();
    Task<HttpAnswer> Query(string path);
    Task<string> AppLink();
}

/// <summary>Used until the game registers another sign-in. Refuses all players.</summary>
sealed class NoFacebookSignIn : IFacebookSignIn
{
    const string NotAvailable = "Facebook Service Not Available";

    public IReadOnlyList<string> AppIds => [];
    public FacebookToken? Current => null;
    public string GraphAddress => "";

    public Task Initialize() => Task.CompletedTask;
    public Task<FacebookResult> LogIn(string[] permissions) => Refresh();
    public Task<FacebookResult> Refresh() => Task.FromResult(new FacebookResult(null, NotAvailable));
    public void LogOut() { }
    public Task<HttpAnswer> Query(string path) => Task.FromResult(new HttpAnswer(false, NotAvailable));
    public Task<string> AppLink() => Task.FromResult("");
}

/// <summary>Signs in with a Facebook account or its replacement.</summary>
public sealed class FBLoginProxy(IFacebookSignIn sdk) : Proxy(AuthPlatform.Facebook)
{
    public override async Task<ChannelAnswer> Init(string? key)
    {
        await sdk.Initialize();
        return ChannelAnswer.Ok();
    }

    public override async Task<ChannelAnswer> Login()
    {
        if (CurrentParam is not { InitSuccess: true } given)
            return ChannelAnswer.Error("FB login,Parameter is empty");

        string permissions = string.IsNullOrEmpty(given.Permissions) ? "public_profile;email" : given.Permissions;
        var result = await sdk.LogIn(permissions.Split(';'));
        return Take(result.Token)
            ? ChannelAnswer.Ok($"FB normal login,Error={result.Error}")
            : ChannelAnswer.Error(result.Cancelled ? "FB normal login,User canceled" : $"FB normal login, Unknown error={result.Error}");
    }

    public override async Task<ChannelAnswer> RefreshAccessToken()
    {
        var result = await sdk.Refresh();
        return Take(result.Token)
            ? ChannelAnswer.Ok($"FB refresh token while already login,Error={result.Error}")
            : ChannelAnswer.Error($"FB refresh token with Unknown platform,Error={result.Error}");
    }

    public override Task<ChannelAnswer> Logout()
    {
        if (sdk.Current != null) sdk.LogOut();
        return ChannelAnswer.Ok();
    }

    public override async Task<ChannelAnswer> GetUserInfoWithThirdChannel()
    {
        var answer = await sdk.Query("/me?fields=first_name,last_name,email");
        if (!answer.Success || answer.Members is not { } profile || sdk.Current is not { } token)
            return ChannelAnswer.Error($"Fail get normal fb user info.Error={answer.Message}");

        string first = profile.Text("first_name");
        string last = profile.Text("last_name");
        Identity = Identity with
        {
            FirstName = first,
            LastName = last,
            UserName = $"{first}:{last}",
            Email = profile.Text("email"),
            AvatarURL = $"{sdk.GraphAddress}{token.UserId}/picture?access_token={token.Token}",
            UserProfile = answer.Content!,
            JsonString = answer.Content!,
        };
        return ChannelAnswer.Ok("success", Identity with { UserId = token.UserId, Token = token.Token });
    }

    /// <summary>Stores the link with which Facebook opened the game.</summary>
    public async Task FBGetAPPLinkUrl() => Identity.AppLinkUrl = await sdk.AppLink();

    bool Take(FacebookToken? token)
    {
        if (token != null)
            Identity = new() { UserId = getFbCustomUserId(token.UserId), Token = token.Token, ExpiresTime = $"{token.Expires.Ticks}" };
        return token != null;
    }

    // Users have a different Facebook id in each application.
    string getFbCustomUserId(string userId) => sdk.AppIds.Count > 1 ? $"{userId}:{string.Join('_', sdk.AppIds)}" : userId;
}
