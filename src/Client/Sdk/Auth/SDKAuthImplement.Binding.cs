using Plorn.Login;
using static Plorn.SDKAuth.AuthV3CallbackCode;

namespace Plorn;

// Linking signs in to a channel again and adds that identity to the current account.
public sealed partial class SDKAuthImplement
{
    public async Task<AuthResult> BindAccount(AuthPlatform platform, string extension)
    {
        var init = await SDKLogin.Init(platform, extension);
        return init.IsOk
            ? await Bind(platform, boundSns: "")
            : new(AUTH_BIND_ACCOUNT_THIRD_CHANNEL_INIT_ERROR, $"{platform} init error. code={init.Code} message={init.Message}", "");
    }

    public Task<AuthResult> BindAccountV3(SDKAuthInitparameter parameter)
    {
        // External channels may keep earlier parameters without a device id.
        Udid = parameter.Udid ?? Udid;
        return Bind(parameter.Platform, parameter.Platform == AuthPlatform.Email ? parameter.BoundSns : "");
    }

    async Task<AuthResult> Bind(AuthPlatform platform, string boundSns)
    {
        await SDKLogin.Logout(platform);
        if (await SDKLogin.Login(platform) is { IsOk: false } login)
        {
            return new(AUTH_BIND_ACCOUNT_THIRD_CHANNEL_LOGIN_ERROR,
                $"Fail response bind account while login fail. loginMsg={login.Message}", login.Data);
        }

        string user = Proxy.Identity.UserId;
        string password = Proxy.Identity.Token;
        if (user == "" || password == "")
            return new(AUTH_BIND_ACCOUNT_THIRD_CHANNEL_AUTHORIZE_PARAMETER_ERROR, "User id or password empty.", "");

        var account = await BindAuthorize(platform, user, password);
        if (!account.Success)
        {
            return new(
                AUTH_BIND_ACCOUNT_THIRD_CHANNEL_AUTHORIZE_ERROR, $"Fail bind authorize.message={account.Message}", account.Content ?? "");
        }

        return await GetLinkError(account) ?? await Link(platform, user, password, boundSns);
    }

    async Task<HttpAnswer> BindAuthorize(AuthPlatform platform, string user, string password)
    {
        string? channelUdid = GetSDKAuthInitialedParameter(platform)?.Udid;
        var form = Credentials(platform, user, password, string.IsNullOrEmpty(channelUdid) ? Udid : channelUdid);
        form["client_key"] = ClientKey;
        if (form.ContainsValue("")) return new(false, "param error");

        var answer = await AuthorizeWithoutStoring(platform, form);
        bool namesAccount = answer.Members?.Text("account_id") is { Length: > 0 };
        if (!answer.Success || namesAccount) return answer;

        return answer with { Success = false, Message = "auth error" };
    }

    /// <summary>Returns why the identity can't be linked, for example because it has characters of its own; null if it can.</summary>
    static async Task<AuthResult?> GetLinkError(HttpAnswer account)
    {
        string token = account.Members!.Text("jwt");
        string accountId = account.Members.Text("account_id_str");
        if (token == "") return new(AUTHBIND_ACCOUNT_THIRD_CHANNEL_JWT_ERROR, "JWT token is empty", account.Content);
        if (accountId == "") return new(AUTHBIND_ACCOUNT_THIRD_CHANNEL_JWT_ERROR, "Bind account id empty", account.Content);

        var list = await SDKCore.Send(
            Names.ServerName.GateWay, "/characters", SDKCore.Method.Post,
            new() { ["account_id"] = accountId }, SDKCore.WithBearerToken(token));
        if (!list.Success)
            return new(AUTH_BIND_ACCOUNT_THIRD_CHANNEL_GET_CHARACTER_LIST_ERROR, $"Response fail. message={list.Message}", list.Content);

        string? error = list.Members?.Text("error_code");
        if (error != "")
            return new(AUTH_BIND_ACCOUNT_THIRD_CHANNEL_GET_CHARACTER_LIST_ERROR, $"Error code. errorCode={error}", list.Content);
        return list.Members!.List("characters") is [_, ..]
            ? new(AUTH_BIND_ACCOUNT_THIRD_CHANNEL_HAS_CHARACTERS, "Has characters.", list.Content)
            : null;
    }

    static async Task<AuthResult> Link(AuthPlatform platform, string user, string password, string boundSns)
    {
        // A Facebook id can be followed by a colon and the ids of the applications.
        if (platform == AuthPlatform.Facebook) user = user.Split(':')[0];

        var answer = await PostAsAccount("/account_link", new()
        {
            ["for_user"] = "me",
            ["user"] = GetUser(platform, user),
            ["bound_sns"] = boundSns,
            ["password"] = password,
        });
        if (!answer.Success)
        {
            return new(
                AUTH_BIND_ACCOUNT_THIRD_CHANNEL_BIND_ERROR, $"Response account request fail.message={answer.Message}", answer.Content);
        }

        return IsSuccess(answer)
            ? new(AUTH_SUCCESS, "BIND_SUCCESS!", answer.Content)
            : new(AUTH_BIND_ACCOUNT_THIRD_CHANNEL_BIND_ERROR,
                $"Responds bind account without success result.result={answer.Members?.Text("success")}", answer.Content);
    }
}
