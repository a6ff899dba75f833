using Plorn.Login;

namespace Plorn;

/// <summary>Forwards each step of a sign-in to the proxy of its channel, and reports failures to the log collector.</summary>
public static class SDKLogin
{
    static readonly Dictionary<AuthPlatform, Proxy> proxies = new Proxy[]
    {
        new FBLoginProxy(new NoFacebookSignIn()), new SDKAuthGoogle(), new AMLoginProxy(), new PhoneLoginProxy(), new MailboxLoginProxy(),
    }.ToDictionary(proxy => proxy.mode);

    public static IEnumerable<AuthPlatform> Platforms => proxies.Keys;

    /// <summary>Replaces the existing proxy of the channel.</summary>
    public static void Register(Proxy proxy) => proxies[proxy.mode] = proxy;

    public static Task<ChannelAnswer> Init(AuthPlatform platform, string? key = null) =>
        Run(platform, "init", UploadLogUtil.CN_CHANNEL_LOGIN_INIT, proxy => proxy.Init(key));

    public static Task<ChannelAnswer> Login(AuthPlatform platform) =>
        Run(platform, "Login", UploadLogUtil.CN_CHANNEL_LOGIN, proxy => proxy.Login());

    public static Task<ChannelAnswer> Logout(AuthPlatform platform) =>
        Run(platform, "Logout", UploadLogUtil.CN_CHANNEL_LOGOUT, proxy => proxy.Logout());

    public static Task<ChannelAnswer> RefreshAccessToken(AuthPlatform platform) =>
        Run(platform, "RefreshAccessToken", UploadLogUtil.CN_CHANNEL_REFRESH_TOKEN, proxy => proxy.RefreshAccessToken());

    public static Task<ChannelAnswer> GetUserInfoWithThirdChannel(AuthPlatform platform) =>
        Run(platform, "GetUserInfoWithThirdChannel", UploadLogUtil.CN_CHANNEL_GET_USER_INFO, proxy => proxy.GetUserInfoWithThirdChannel());

    static async Task<ChannelAnswer> Run(AuthPlatform platform, string step, string action, Func<Proxy, Task<ChannelAnswer>> work)
    {
        string subject = $"SDKLogin third sdk platform:{platform} {step}";
        LogUtil.Log(subject);
        var answer = proxies.TryGetValue(platform, out var proxy)
            ? await work(proxy)
            : ChannelAnswer.Error($"{subject} error:method does not exist");

        // After a success, the message may contain the player's profile.
        LogUtil.Log($"{subject} finished, code:{answer.Code}, msg:{(answer.IsOk ? "" : answer.Message)}");
        if (!answer.IsOk)
            UploadLogUtil.Instance.UploadCallback(action, $"{answer.Code}", answer.Message, $"{platform}");
        return answer;
    }
}
