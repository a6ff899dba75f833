using Plorn.Login;
using static Plorn.SDKAuth.AuthV3CallbackCode;

namespace Plorn;

/// <summary>Signs players in, in two steps: a channel proves their identity, then the platform issues an account token for it.</summary>
public sealed partial class SDKAuthImplement
{
    const string UserCanceled = "user canceled";

    readonly Dictionary<AuthPlatform, SDKAuthInitparameter> initialized = [];

    public static SDKAuthImplement Instance { get; } = new();
    public static SDKAuthImplement SharedManager => Instance;

    public List<string> DefaultScope { get; set; } = ["auth", "pay", "message"];
    public AuthPlatform CurrentPlatform { get; private set; }
    public string? Udid { get; set; }

    /// <summary>Facebook's permissions or Google's client id.</summary>
    public string Extension { get; private set; } = "";

    public string ClientID => V3SDKManager.Instance.appInfo.ClientId;
    public string ClientKey => V3SDKManager.Instance.appInfo.ClientKey;
    public string CurrentAccountID => V3SDKManager.Instance.AccountId;
    public string AnonymousUserID => GetSDKAuthInitialedParameter(AuthPlatform.Anonymous)?.Account ?? "";
    public string AnonymousPassword => GetSDKAuthInitialedParameter(AuthPlatform.Anonymous)?.Password ?? "";

    internal string Scope => string.Join(',', DefaultScope);

    public SDKAuthInitparameter? GetSDKAuthInitialedParameter(AuthPlatform platform) =>
        initialized.GetValueOrDefault(platform == AuthPlatform.Unknown ? CurrentPlatform : platform);

    /// <summary>
    /// The platform's own channels accept new parameters every time. External channels keep those of the first successful initialisation.
    /// </summary>
    public async Task<AuthResult> InitV3(SDKAuthInitparameter parameter)
    {
        var platform = parameter.Platform;
        LogUtil.Log($"Auth InitV3, platform:{platform}");
        bool outside = platform is not (AuthPlatform.Anonymous or AuthPlatform.Phone or AuthPlatform.Email);
        if (outside && initialized.GetValueOrDefault(platform)?.InitSuccess == true)
            return new(AUTH_SUCCESS, "Already init.", "");

        initialized[platform] = parameter;
        Extension = (platform == AuthPlatform.Facebook ? parameter.Permissions : parameter.AppKey) ?? "";

        var channel = await SDKLogin.Init(platform);
        if (channel.IsOk)
        {
            CurrentPlatform = platform;
            parameter.InitSuccess = true;
        }

        return AuthResult.Of(channel.IsOk, channel.Message, channel.Data);
    }

    public async Task<AuthResult> LoginV3(AuthPlatform platform)
    {
        LogUtil.Log($"Auth Platform:{platform} LoginV3");
        var channel = await SDKLogin.Login(platform);
        if (!channel.IsOk)
        {
            return platform == AuthPlatform.Anonymous
                ? RespondsLoginError(platform, channel.Message, channel.Data as string)
                : Refusal(channel);
        }

        CurrentPlatform = platform;
        var result = await Authorize(platform);
        if (!result.Succeeded || platform == AuthPlatform.Anonymous) return result;

        return await CheckTheAccountHasCharacter(CurrentAccountID);
    }

    public async Task<AuthResult> RefreshTokenV3(AuthPlatform platform)
    {
        LogUtil.Log($"Auth platform:{platform} RefreshTokenV3");
        var channel = await SDKLogin.RefreshAccessToken(platform);
        return channel.IsOk ? await Authorize(platform) : Refusal(channel);
    }

    public async Task<AuthResult> Login_V3(SDKAuthInitparameter parameter)
    {
        var platform = parameter.Platform;
        if (await InitV3(parameter) is { Succeeded: false } init)
            return init with { Message = $"请添加登录实现: code={ResultCode.Error} platform={platform} message={init.Message}" };

        var channel = await SDKLogin.RefreshAccessToken(platform);
        if (!channel.IsOk) channel = await SDKLogin.Login(platform);
        return channel.IsOk
            ? await Authorize(platform)
            : new(AUTH_UNKNOWN_ERROR, $"{platform} login error : \n message -> {channel.Message}", channel.Data);
    }

    /// <summary>Doesn't reset <see cref="SDKAuth.AuthResultInfo"/>, which contains the reason for a refused sign-in.</summary>
    public void LogOutV3()
    {
        V3SDKManager.Instance.Logout();
        foreach (var platform in SDKLogin.Platforms) _ = SDKLogin.Logout(platform);
    }

    public async Task<AuthResult> GetUserInfoWithThirdChannel(AuthPlatform platform)
    {
        var channel = await SDKLogin.GetUserInfoWithThirdChannel(platform);
        return AuthResult.Of(channel.IsOk, channel.Message, channel.Data);
    }

    /// <summary>Authorizes a user without storing the result.</summary>
    public async Task<HttpAnswer> PublicAuthorize(
        string clientId, string user, string password, string udid, AuthPlatform platform, string? scope = null)
    {
        var form = Credentials(platform, user, password, udid);
        form["client_id"] = clientId;
        form["scope"] = scope ?? Scope;
        return await AuthorizeWithoutStoring(platform, form);
    }

    public static string GetUser(AuthPlatform platform, string userId) => $"{platform}".ToLowerInvariant() + $":{userId}";

    internal Task<HttpAnswer> PostToAuth(string path, Dictionary<string, string> form) =>
        Http2.PostForm(
            $"{Names.SharedInstance.GetServerUrl(Names.ServerName.Auth)}{path}?client_id={ClientID}", Names.ServerName.Auth, form);

    async Task<AuthResult> Authorize(AuthPlatform platform)
    {
        var answer = await PrivateAuthorize(platform);
        LogUtil.Log($"Auth platform:{platform} PrivateAuthorize success:{answer.Success}, message:{answer.Message}");

        // Check the token in this response, since the stored one may be from an earlier sign-in.
        if (!answer.Success || answer.Members?.Text("jwt") is not { Length: >= 2 })
        {
            string problem = answer.Success ? answer.Message : $"Private authorize fail. platform= {platform}, msg={answer.Message}";
            return RespondsLoginError(platform, problem, answer.Content);
        }

        V3SDKManager.Instance.AuthResultInfo.SetAuth2Info(answer.Content);
        SDKAuth.SetAuthAccountInfo(answer.Content);
        return new(AUTH_SUCCESS, answer.Message, answer.Content);
    }

    Task<HttpAnswer> PrivateAuthorize(AuthPlatform platform)
    {
        var parameter = GetSDKAuthInitialedParameter(platform);
        var form = Credentials(platform, Proxy.Identity.UserId, Proxy.Identity.Token, parameter?.Udid ?? Udid);
        form["iso_country_code"] = parameter?.IsoCountryCode ?? "";
        form["bundle_id"] = Foundation.BundleIdentifier();
        return PostToAuth("/authorize", form);
    }

    async Task<HttpAnswer> AuthorizeWithoutStoring(AuthPlatform platform, Dictionary<string, string> form)
    {
        var answer = await PostToAuth(platform == AuthPlatform.Anonymous ? "/authorize/anonymous" : "/authorize", form);
        return answer with { Message = answer.Success ? "success" : $"{platform} Authorize error, {answer.Message}" };
    }

    Dictionary<string, string> Credentials(AuthPlatform platform, string user, string password, string? udid) => new()
    {
        ["client_id"] = ClientID,
        ["user"] = GetUser(platform, user),
        ["password"] = password,
        ["scope"] = Scope,
        ["device_id"] = KRVOpenUDID.GetDeviceUniqueIdentifier(),
        ["udid"] = udid ?? "",
    };

    static async Task<AuthResult> CheckTheAccountHasCharacter(string accountId)
    {
        var answer = await SDKGateway.CharacterList(accountId);
        var (code, verdict) =
            !answer.Success ? (AUTH_UNKNOWN_ERROR, "Character list fail!")
            : answer.Members?.Names.Contains("characters") != true ? (AUTH_UNKNOWN_ERROR, "Get Character list error!")
            : answer.Members.List("characters") is [_, ..] ? (AUTH_SUCCESS, "Has character!")
            : (AUTH_EMPTY_CHARACTER, "Character list is empty!");
        return new(code, $"{verdict} message={answer.Message}", answer.Content);
    }

    /// <summary>Handles a refused sign-in.</summary>
    /// <param name="answer">The platform's response, which is stored in <see cref="SDKAuth.AuthResultInfo"/>.</param>
    AuthResult RespondsLoginError(AuthPlatform platform, string message, string? answer)
    {
        SDKAuth.SetAuthAccountInfo(answer);
        int error = SDKAuth.AuthResultInfo!.error_code;
        var refusal = new AuthResult(CodeOf(error, platform), message, answer ?? "");

        SignOutIfPasswordInvalid(refusal.Code);
        ReportRefusal(platform, refusal, error);
        return refusal;
    }

    /// <summary>Signs out if the stored password is no longer valid. The player then needs a new code.</summary>
    void SignOutIfPasswordInvalid(SDKAuth.AuthV3CallbackCode code)
    {
        if (code is AUTH_MAILBOX_LOGIN_PASSWORD_INVALID or AUTH_PHONE_LOGIN_PASSWORD_INVALID) LogOutV3();
    }

    /// <summary>Logs the refusal. Unknown errors are also sent to the log collector.</summary>
    static void ReportRefusal(AuthPlatform platform, AuthResult refusal, int error)
    {
        string report = $"Plorn login failed, message:{refusal.Message}, code:{error}";
        LogUtil.Log(report);
        if (refusal.Code == AUTH_UNKNOWN_ERROR)
            UploadLogUtil.Instance.UploadCallback(UploadLogUtil.CN_Plorn_LOGIN, $"{refusal.Code}", report, $"{platform}");
    }

    /// <param name="error">Error code of the service.</param>
    static SDKAuth.AuthV3CallbackCode CodeOf(int error, AuthPlatform platform)
    {
        bool isPasswordRefused = error is 5005 or 5006 or 6014;
        return platform switch
        {
            AuthPlatform.Email when isPasswordRefused => AUTH_MAILBOX_LOGIN_PASSWORD_INVALID,
            AuthPlatform.Phone when isPasswordRefused => AUTH_PHONE_LOGIN_PASSWORD_INVALID,
            _ when error == (int)AUTH_DEVICE_BANNED_ERROR => AUTH_DEVICE_BANNED_ERROR,
            _ when error == (int)AUTH_ACCOUNT_BANNED_ERROR => AUTH_ACCOUNT_BANNED_ERROR,
            _ => AUTH_UNKNOWN_ERROR,
        };
    }

    static AuthResult Refusal(ChannelAnswer channel)
    {
        bool isCancelled = channel.Message.EndsWith(UserCanceled, StringComparison.OrdinalIgnoreCase);
        return new(isCancelled ? AUTH_USER_CANCEL : AUTH_THIRD_CHANNEL_LOGIN_ERROR, channel.Message, channel.Data);
    }
}
