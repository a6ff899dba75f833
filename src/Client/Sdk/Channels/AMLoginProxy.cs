using Plorn.Login;

namespace Plorn;

/// <summary>Signs in anonymously, without asking the player.</summary>
public sealed class AMLoginProxy() : StoredLoginProxy(AuthPlatform.Anonymous, "login_last_key_user", "login_last_key_token")
{
    public override Task<ChannelAnswer> Init(string? key) => CurrentParam is { } given
        ? Require("Anonymous init", ("account", given.Account), ("password", given.Password), ("uuid", given.Udid))
        : ChannelAnswer.Error("Anonymous init, config is empty.");

    public override async Task<ChannelAnswer> Login()
    {
        if (CurrentParam is not { } given) return ChannelAnswer.Error("Anonymous login, config is empty.");
        if (!given.InitSuccess) return ChannelAnswer.Error("Anonymous login,not initialed?");

        var engine = SDKAuthImplement.Instance;
        var answer = await engine.PostToAuth("/authorize/anonymous", new()
        {
            ["client_id"] = engine.ClientID,
            ["client_key"] = engine.ClientKey,
            ["device_id"] = KRVOpenUDID.GetDeviceUniqueIdentifier(),
            ["user"] = given.Account!,
            ["password"] = given.Password!,
            ["scope"] = "auth,pay,message",
            ["udid"] = given.Udid!,
            ["bundle_id"] = Foundation.BundleIdentifier(),
        });
        if (!answer.Success) return ChannelAnswer.Error($"HTTP Error {answer.Message}", answer.Content);
        if (answer.Members?.Text("jwt") is null or "") return ChannelAnswer.Error($"Plorn Request error {answer.Message}", answer.Content);

        StoreCredentials(given.Account!, given.Password!);
        return ChannelAnswer.Ok($"success {answer.Message}", answer.Content);
    }

    public override Task<ChannelAnswer> RefreshAccessToken()
    {
        if (CurrentParam is not { } given)
            return ChannelAnswer.Error("Anonymous refresh token, config is empty.");

        return StoredUser is { } stored && stored.UserId == given.Account && stored.Token == given.Password
            ? SignIn(stored)
            : ChannelAnswer.Error("Not matched");
    }
}
