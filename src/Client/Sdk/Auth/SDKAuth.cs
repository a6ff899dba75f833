using Plorn.Login;
using static Plorn.SDKAuth.AuthV3CallbackCode;

namespace Plorn;

/// <summary>The game's interface for accounts: signing in and out, linking sign-in channels, and authorizing a character.</summary>
public static class SDKAuth
{
    public enum AuthV3CallbackCode
    {
        AUTH_SUCCESS, AUTH_UNKNOWN_ERROR, AUTH_MISSING_PARAMTERS,

        /// <summary>The sign-in succeeded, but the account has no character.</summary>
        AUTH_EMPTY_CHARACTER,
        AUTH_HAS_CHARACTER, AUTH_USER_CANCEL, AUTH_SET_CHARACTER_SUCCESS, AUTH_SET_CHARACTER_ERROR, AUTH_THIRD_CHANNEL_LOGIN_ERROR,

        AUTH_BIND_ACCOUNT_THIRD_CHANNEL_INIT_ERROR = 100,
        AUTH_BIND_ACCOUNT_THIRD_CHANNEL_LOGIN_ERROR,
        AUTH_BIND_ACCOUNT_THIRD_CHANNEL_AUTHORIZE_PARAMETER_ERROR,
        AUTH_BIND_ACCOUNT_THIRD_CHANNEL_AUTHORIZE_ERROR,
        AUTHBIND_ACCOUNT_THIRD_CHANNEL_AUTHORIZE_JSON_ERROR,
        AUTHBIND_ACCOUNT_THIRD_CHANNEL_JWT_ERROR,
        AUTH_BIND_ACCOUNT_THIRD_CHANNEL_GET_CHARACTER_LIST_ERROR,
        AUTH_BIND_ACCOUNT_THIRD_CHANNEL_HAS_CHARACTERS,
        AUTH_BIND_ACCOUNT_THIRD_CHANNEL_BIND_ERROR,
        AUTH_PHONE_LOGIN_PASSWORD_INVALID,
        AUTH_MAILBOX_LOGIN_PASSWORD_INVALID,

        AUTH_DEVICE_BANNED_ERROR = 9006,
        AUTH_ACCOUNT_BANNED_ERROR = 9011,
    }

    public enum AccountBannedType { AccountBannedTypeNone = -1, AccountBannedTypeTime, AccountBannedTypePermanent }

    public enum AccountBannedStatus { AccountNormal, AccountBanned, DeviceBanned }

    /// <param name="data">Usually the response of the service. It may contain tokens, so never log it.</param>
    public delegate void AuthCallBack(AuthV3CallbackCode code, string message, object? data);
    public delegate void AuthLoginCallBack(bool success, string message, object? data);

    static SDKAuthImplement Engine => SDKAuthImplement.Instance;

    /// <summary>The platform's response to a sign-in; null before the first one and after <see cref="LogOutV3(AuthCallBack?)"/>.</summary>
    public static AuthAccountInfo? AuthResultInfo { get; internal set; }

    public static List<string> DefaultScope { get => Engine.DefaultScope; set => Engine.DefaultScope = value; }

    /// <summary>Sent with anonymous sign-ins, along with the device id.</summary>
    public static string AnonymousPassword => BuildSettings.Get("anonymous_password");

    // The player's identity according to a sign-in channel
    public static string Token => Proxy.Identity.Token;
    public static string IdToken => Proxy.Identity.IdToken;
    public static string ServerAuthCode => Proxy.Identity.ServerAuthCode;
    public static string ExpiresTime => Proxy.Identity.ExpiresTime;
    public static string RefreshToken => Proxy.Identity.RefreshToken;
    public static string AppLinkUrl => Proxy.Identity.AppLinkUrl;
    public static string Email => Proxy.Identity.Email;
    public static string UserName => Proxy.Identity.UserName;
    public static string UserId => Proxy.Identity.UserId;
    public static string AvatarURL => Proxy.Identity.AvatarURL;
    public static string UserSex => Proxy.Identity.UserSex;
    public static string UserProfile => Proxy.Identity.UserProfile;

    public static void InitV3(SDKAuthInitparameter parameter, AuthCallBack? callback) => Engine.InitV3(parameter).Report(callback);

    /// <param name="extension">Facebook's permissions or Google's client id.</param>
    public static void InitV3(
        AuthPlatform platform, AuthCallBack? callback, object? extension, string? user, string? password, string? udid)
    {
        bool anonymous = platform == AuthPlatform.Anonymous;
        string? missing = string.IsNullOrEmpty(udid) ? "udid"
            : anonymous && string.IsNullOrEmpty(user) ? "user"
            : anonymous && string.IsNullOrEmpty(password) ? "password"
            : null;

        if (!string.IsNullOrEmpty(udid)) Engine.Udid = udid;
        if (missing != null)
            callback?.Invoke(AUTH_MISSING_PARAMTERS, $"Missing parameter : {missing}", "");
        else
            InitV3(ParameterFor(platform, extension, user, password, udid), callback);
    }

    public static async void InitAndLoginV3(SDKAuthInitparameter parameter, AuthCallBack? callback)
    {
        LogUtil.Log($"Auth platform:{parameter.Platform} InitAndLoginV3");
        var result = V3SDKManager.Instance.isInit
            ? await Engine.InitV3(parameter)
            : new(AUTH_UNKNOWN_ERROR, "Fail InitAndLoginV3,None init?", null);
        if (result.Succeeded) result = await RefreshOrLogin(parameter.Platform);
        result.InvokeCallback(callback);
    }

    /// <summary>Signs in with the channel, then with the platform.</summary>
    public static void LoginV3(AuthPlatform platform, AuthCallBack? callback, object? extension) =>
        Engine.LoginV3(platform).Report(callback);

    /// <summary>Signs in with the channel's stored identity, or anew if that fails. A refused phone password is an error.</summary>
    public static void LoginV3(AuthPlatform platform, AuthCallBack? callback) => RefreshOrLogin(platform).Report(callback);

    /// <summary>Signs in to the platform with the stored identity of the channel.</summary>
    public static void RefreshTokenV3(AuthPlatform platform, AuthCallBack? callback, object? extension = null) =>
        Engine.RefreshTokenV3(platform).Report(callback);

    /// <summary>Initialises the channel and signs in, with the stored identity if possible. Doesn't check for characters.</summary>
    public static async void Login(
        AuthPlatform platform, AuthLoginCallBack? callback, string? user, string? password, string? udid, object? extension = null)
    {
        Engine.Udid = udid;
        var result = await Engine.Login_V3(ParameterFor(platform, extension, user, password, udid));
        callback?.Invoke(result.Succeeded, result.Message, result.Data);
    }

    /// <summary>Signs out of the platform and all channels.</summary>
    public static void LogOutV3(AuthCallBack? callback)
    {
        Engine.LogOutV3();
        AuthResultInfo = null;
        callback?.Invoke(AUTH_SUCCESS, "success", "");
    }

    public static void LogOutV3(AuthPlatform platform, AuthCallBack? callback, object? extension = null) => LogOutV3(callback);

    public static void LogOut(AuthPlatform platform) => LogOutV3(null);

    /// <summary>If successful, calls back with an <see cref="SDKAuthChannelUserInfo"/>, or null if the channel has no profile.</summary>
    public static void GetChannelUserInfo(AuthPlatform platform, AuthCallBack? callback, object? extension = null) =>
        Engine.GetUserInfoWithThirdChannel(platform).Report(callback);

    /// <summary>Selects and authorizes a character. If successful, starts to renew the tokens of account and character regularly.</summary>
    public static async void SetCharacterInfo(SDKCharacterInfo character, AuthCallBack? callback)
    {
        LogUtil.Log("Auth SetCharacterInfo");
        if (string.IsNullOrWhiteSpace(character.CharacterId))
        {
            callback?.Invoke(AUTH_SET_CHARACTER_ERROR, "Plorn SDK Error: SetCharacterInfo character is empty!", "");
            return;
        }

        SDKAuthRefreshManager.Instance.Stop();
        V3SDKManager.Instance.CharacterInfo = character;
        var answer = await AuthorizeCharacter(character.CharacterId);
        if (answer.Success)
        {
            SDKAuthRefreshManager.Instance.Init();
            SDKPush.PushAutoInit();
        }

        var code = answer.Success ? AUTH_SET_CHARACTER_SUCCESS : AUTH_SET_CHARACTER_ERROR;
        callback?.Invoke(code, answer.Message, answer.Content ?? "");
    }

    public static void DoCharacterAuthorize(string characterId, AuthLoginCallBack? callback) =>
        AuthorizeCharacter(characterId).Report((success, message, content) => callback?.Invoke(success, message, content));

    /// <summary>Links an identity to the signed-in account, unless that identity has characters of its own.</summary>
    public static void BindAccount(AuthPlatform platform, AuthCallBack? callback, string extension = "") =>
        Engine.BindAccount(platform, extension).Report(callback);

    public static void BindAccountV3(AuthPlatform platform, AuthCallBack? callback, string extension = "") =>
        BindAccount(platform, callback, extension);

    public static async void BindAccountV3(SDKAuthInitparameter parameter, AuthCallBack? callback)
    {
        var result = await Engine.InitV3(parameter);
        if (result.Succeeded) result = await Engine.BindAccountV3(parameter);
        result.InvokeCallback(callback);
    }

    /// <summary>If successful, calls back with a list of <see cref="ChannelAccount"/>.</summary>
    public static void AccountFind(AuthCallBack? callback) => Engine.AccountFind().Report(callback);

    public static void makeCertification(string name, string idCard, AuthCallBack? callback) =>
        Engine.MakeCertification(name, idCard).Report(callback);
    public static AntiAddictionInfo GetCertificationInfo() => Engine.GetCertificationInfo();
    public static void RequestPhoneCode(string phone, AuthCallBack? callback) => Engine.RequestPhoneCode(phone).Report(callback);
    public static void GetMailboxCode(string mailAddress, AuthCallBack? callback) => Engine.GetMailboxCode(mailAddress).Report(callback);

    // Whether the player can sign in without requesting a new code
    public static bool CheckLocalPhoneData() => PhoneLoginProxy.CheckPassWordIsSaved();
    public static bool CheckLocalMailboxData() => MailboxLoginProxy.IsMailboxPasswordSaved();

    /// <summary><see cref="AuthPlatform.Unknown"/> means the current channel.</summary>
    public static SDKAuthInitparameter? GetSDKAuthInitialedParameter(AuthPlatform platform) =>
        Engine.GetSDKAuthInitialedParameter(platform);

    public static void SetAuthAccountInfo(string? answer)
    {
        AuthResultInfo = new();
        if (JsonMembers.Of(answer) == null)
            LogUtil.Log("Auth content is null while set auth account info.");
        else
            AuthResultInfo.SetAuth2Info(answer);
    }

    public static AccountBannedType GetCurrentAccountBannedType() => AuthResultInfo?.forbid_type switch
    {
        "0" => AccountBannedType.AccountBannedTypeTime,
        "1" => AccountBannedType.AccountBannedTypePermanent,
        _ => AccountBannedType.AccountBannedTypeNone,
    };

    /// <summary>Returns 0 if the service sent no ban or no end. Otherwise returns the end, or -1 if the ban is permanent.</summary>
    public static long GetCurrentAccountBannedTime() => (GetCurrentAccountBannedType(), AuthResultInfo?.forbid_until ?? 0) switch
    {
        (AccountBannedType.AccountBannedTypeTime, var until) => until,
        (AccountBannedType.AccountBannedTypePermanent, not 0) => -1,
        _ => 0,
    };

    internal static async Task<HttpAnswer> AuthorizeCharacter(string characterId)
    {
        var answer = await SDKGateway.CharacterAuthorize(characterId, Engine.Scope);
        LogUtil.Log($"Auth DoCharacterAuthorize finished, success:{answer.Success}, message:{answer.Message}");
        if (!answer.Success) return answer;

        // The player may have signed out or changed characters in the meantime.
        string current = V3SDKManager.Instance.CharacterInfo.CharacterId;
        bool hasChanged = current != "" && current != characterId;
        if (hasChanged || V3SDKManager.Instance.AccountToken == "") return answer with { Success = false };

        V3SDKManager.Instance.GateWayResultInfo.SetGateway2Info(answer.Content);
        return answer with { Success = answer.Members?.Text("jwt") is { Length: > 0 } };
    }

    /// <summary>Signs in again with the current channel.</summary>
    internal static Task SignInAgain() => RefreshOrLogin(Engine.CurrentPlatform);

    static async Task<AuthResult> RefreshOrLogin(AuthPlatform platform)
    {
        var refreshed = await Engine.RefreshTokenV3(platform);
        if (refreshed.Code is AUTH_SUCCESS or AUTH_PHONE_LOGIN_PASSWORD_INVALID) return refreshed;

        LogUtil.Log($"Auth platform:{platform} RefreshTokenV3 failed, start AuthImplement LoginV3");
        return await Engine.LoginV3(platform);
    }

    static SDKAuthInitparameter ParameterFor(
        AuthPlatform platform, object? extension, string? user, string? password, string? udid) => platform switch
        {
            AuthPlatform.Facebook => new() { Platform = platform, Udid = udid, Permissions = extension?.ToString() },
            AuthPlatform.GooglePlusV3 => new() { Platform = platform, Udid = udid, AppKey = extension?.ToString() },
            AuthPlatform.Anonymous => new() { Platform = platform, Udid = udid, Account = user, Password = password },
            _ => new() { Platform = platform, Udid = udid },
        };

    static async void Report(this Task<AuthResult> work, AuthCallBack? callback) => (await work).InvokeCallback(callback);
}

/// <summary>Result of a sign-in or another request for an account.</summary>
public readonly record struct AuthResult(SDKAuth.AuthV3CallbackCode Code, string Message, object? Data)
{
    public bool Succeeded => Code == AUTH_SUCCESS;

    public static AuthResult Of(bool success, string message, object? data) =>
        new(success ? AUTH_SUCCESS : AUTH_UNKNOWN_ERROR, message, data);

    public void InvokeCallback(SDKAuth.AuthCallBack? callback)
    {
        if (!Succeeded) LogUtil.Log($"Auth ended, code:{Code}, message:{Message}");
        callback?.Invoke(Code, Message, Data);
    }
}
