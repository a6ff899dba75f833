using static Plorn.SDKAuth.AuthV3CallbackCode;

namespace Logic;

/// <summary>Passed unchanged from the caller of a sign-in to its callback.</summary>
public struct LoginUserData
{
    public SDKLoginType loginType;
    public string passport, password;

    public static LoginUserData ForDevice(SDKLoginType type) =>
        new() { loginType = type, passport = SDK.I.Udid, password = SDKAuth.AnonymousPassword };
}

public sealed class SDKLoginUserInfo
{
    public string? Token;
    public string? UserId;
    public string? UserName;
    public string? AvatarURL;
    public int ErrCode;
    public string? ExtraData;
    public string? ExpiresTime;
    public string? RefreshToken;
    public string? Email;
    public string? UserSex;

    // Leaves out the user id, since it is the only credential of an anonymous player.
    public override string ToString() => $"UserName:{UserName} AvatarURL:{AvatarURL}";
}

public delegate void SignInCallback(bool isok, SDKLoginUserInfo userInfo, LoginUserData userData);

/// <summary>The game's interface to the service platform, for sign-in, analytics and push notifications.</summary>
public sealed partial class SDK : Ins<SDK>
{
    /// <summary>The extra data of a sign-in whose account has no character.</summary>
    public const string EMPTY_CHARACTER_KEY = "AUTH_EMPTY_CHARACTER";

    const string LastLoginSDKAnonymousUDID = "LastLoginSDKAnonymousUDID";
    const string LASTLOGINTYPE = "LastLoginType";
    const string FacebookPermissions = "public_profile;email";
    const float RefreshSeconds = 15;

    readonly HashSet<AuthPlatform> initedPlatform = [];

    /// <summary>Time-out of the latest refresh.</summary>
    NTimer.Timer? timerTimeout;

    public string Udid => PlatformInfo.I.GetUDID();

    static string WEB_CLIENT_ID => BuildSettings.Get("google_web_client_id");

    /// <summary>Called when the service platform is ready. Starts the analytics and the stored sign-in channel.</summary>
    public void Init()
    {
        ClearInitedPlatform();
        InitAnalytics();
        var parameter = GetInitParameter(GetSavedLoginType());
        D.Log("登录类型_{0}", parameter.Platform);
        SDKAuth.InitV3(parameter, (code, message, _) =>
        {
            if (code == AUTH_SUCCESS)
                initedPlatform.Add(parameter.Platform);
            else
                D.Error("SDKLogin Init Faild! e = {0}", message);
        });
    }

    public SDKAuthInitparameter GetInitParameter(SDKLoginType loginType) => loginType switch
    {
        SDKLoginType.Facebook => new() { Platform = AuthPlatform.Facebook, Udid = Udid, Permissions = FacebookPermissions },
        SDKLoginType.Apple => new() { Platform = AuthPlatform.Apple, Udid = Udid },
        SDKLoginType.GooglePlusV3 => new() { Platform = AuthPlatform.GooglePlusV3, Udid = Udid, AppKey = WEB_CLIENT_ID },
        SDKLoginType.Anonymous =>
            new() { Platform = AuthPlatform.Anonymous, Udid = Udid, Account = Udid, Password = SDKAuth.AnonymousPassword },
        _ => new() { Platform = AuthPlatform.Unknown },
    };

    public SDKLoginType GetSavedLoginType() =>
        KeyStore.Has(LASTLOGINTYPE) ? (SDKLoginType)KeyStore.GetInt(LASTLOGINTYPE) : SDKLoginType.Anonymous;

    public void SaveLastLoginType(SDKLoginType type)
    {
        D.Log("保存登录类型_{0}", type);
        KeyStore.Set(LASTLOGINTYPE, (int)type);
        KeyStore.Save();
    }

    public void SaveLastLoginSDKAnoymousUDID(string userName)
    {
        KeyStore.Set(LastLoginSDKAnonymousUDID, userName);
        KeyStore.Save();
    }

    /// <summary>Signs in with a channel. If the channel can't be started, the sign-in fails.</summary>
    /// <param name="refreshToken">Whether to try to renew the channel's last sign-in first.</param>
    public void Login(SDKLoginType loginType, SignInCallback callback, LoginUserData userData, bool refreshToken)
    {
        var platform = LoginAuthType.GetAuthPlatform(loginType);
        InitAuthPlatform(platform, callback, userData, then: refreshToken ? RefreshToken : DoLogin);
    }

    public void Logout(Action<bool>? callback)
    {
        LoginTrail.Note("On SDK Logout!");
        SDKAuth.LogOutV3((code, _, _) =>
        {
            LoginTrail.Note($"On SDK Logout CallBack {code}!");
            callback?.Invoke(code == AUTH_SUCCESS);
        });
    }

    /// <summary>Stores the name that the account window shows for the channel, and clears those of all other channels.</summary>
    public void SetAccoutUserInfo(string key, SDKAuthChannelUserInfo? userInfo)
    {
        if (userInfo == null) return;

        foreach (string channel in (string[])[LoginAuthType.Facebook, LoginAuthType.GooglePlusV3, LoginAuthType.Apple])
            KeyStore.Set(channel, "");
        string fullName = $"{userInfo.LastName} {userInfo.FirstName}".Trim();
        KeyStore.Set(key, fullName != "" ? fullName : userInfo.UserName ?? "");
        KeyStore.Save();
    }

    public void ClearInitedPlatform() => initedPlatform.Clear();

    // The anonymous channel is started again each time, since its user may have changed.
    void InitAuthPlatform(
        AuthPlatform platform, SignInCallback callback, LoginUserData userData, Action<AuthPlatform, SignInCallback, LoginUserData> then)
    {
        if (platform != AuthPlatform.Anonymous && initedPlatform.Contains(platform))
        {
            then(platform, callback, userData);
            return;
        }

        SDKAuth.DefaultScope = ["auth", "pay", "message", "mail", "chat"];
        LoginTrail.Note("SDK Init Start !");
        SDKAuth.InitV3(platform, OnStarted, ExtensionOf(platform), userData.passport, userData.password, Udid);

        void OnStarted(SDKAuth.AuthV3CallbackCode code, string message, object? data)
        {
            LoginTrail.Note($"SDK Init End ! code:{code} msg={message}");
            if (code == AUTH_SUCCESS)
            {
                initedPlatform.Add(platform);
                then(platform, callback, userData);
                return;
            }

            LoginTrail.Error($"SDKAuth.InitV3 fail. code={code}, msg={message}");
            callback(false, new() { ErrCode = (int)code, ExtraData = message }, userData);
        }
    }

    // If a newer attempt is started, the older one only ends with its own time-out.
    void RefreshToken(AuthPlatform platform, SignInCallback callback, LoginUserData userData)
    {
        NTimer.Timer? timer = null;
        timerTimeout = timer = NTimer.CountDownNoPool(RefreshSeconds, OnTimeout);
        LoginTrail.Note("SDK RefreshToken Start !");
        SDKAuth.RefreshTokenV3(platform, OnAnswer);

        void OnTimeout()
        {
            if (timerTimeout == timer) timerTimeout = null;
            LoginTrail.Note("SDK Login Step-4 ：SDKAuth.RefreshTokenV3 trigger timeout!");
            callback(false, new() { ErrCode = 1, ExtraData = "login fail timeout" }, userData);
        }

        void OnAnswer(SDKAuth.AuthV3CallbackCode code, string message, object? data)
        {
            bool isLate = timerTimeout != timer;
            LoginTrail.Note($"SDK RefreshToken End ! code:{code} msg:{message}{(isLate ? " TimeOut" : "")}");
            if (isLate) return;

            NTimer.SafeDestroy(ref timerTimeout);
            if (code != AUTH_SUCCESS)
            {
                DoLogin(platform, callback, userData);
                return;
            }

            callback(true, SignedInUser(code, "login refresh token ok"), userData);
            FetchDisplayName(platform, userData);
        }
    }

    void DoLogin(AuthPlatform platform, SignInCallback callback, LoginUserData userData)
    {
        LoginTrail.Note("SDK Login Start !");
        SDKAuth.LoginV3(platform, OnAnswer, ExtensionOf(platform));

        void OnAnswer(SDKAuth.AuthV3CallbackCode code, string message, object? data)
        {
            LoginTrail.Note($"SDK Login End !  code:{code} msg:{message}");
            bool isok = code is AUTH_SUCCESS or AUTH_EMPTY_CHARACTER;
            if (isok)
                FetchDisplayName(platform, userData);
            else if (code != AUTH_USER_CANCEL)
                LoginTrail.Error($"SDKAuth.LoginV3 Fail! platform={platform} code={code}, msg={message}");

            string? extra = code switch
            {
                AUTH_SUCCESS => null,
                AUTH_EMPTY_CHARACTER or AUTH_USER_CANCEL => $"{code}",
                _ => message,
            };
            callback(isok, SignedInUser(code, extra), userData);
        }
    }

    void FetchDisplayName(AuthPlatform platform, LoginUserData userData) => SDKAuth.GetChannelUserInfo(
        platform, (_, _, data) => SetAccoutUserInfo(LoginAuthType.GetAuthType(userData.loginType), data as SDKAuthChannelUserInfo));

    static string ExtensionOf(AuthPlatform platform) => platform switch
    {
        AuthPlatform.Facebook => FacebookPermissions,
        AuthPlatform.GooglePlusV3 => WEB_CLIENT_ID,
        _ => "",
    };

    static SDKLoginUserInfo SignedInUser(SDKAuth.AuthV3CallbackCode code, string? extraData) => new()
    {
        ErrCode = (int)code,
        ExtraData = extraData,
        Token = SDKAuth.Token,
        UserId = SDKAuth.UserId,
        UserName = SDKAuth.UserName,
        AvatarURL = SDKAuth.AvatarURL,
        ExpiresTime = SDKAuth.ExpiresTime,
        RefreshToken = SDKAuth.RefreshToken,
        Email = SDKAuth.Email,
        UserSex = SDKAuth.UserSex,
    };
}
