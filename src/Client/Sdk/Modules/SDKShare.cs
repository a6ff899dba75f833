using System.Runtime.CompilerServices;
using Skeln.Share;

namespace Skeln;

/// <summary>Sharing on social platforms. If a platform has no proxy, the callback gets an error.</summary>
public sealed class SDKShare() : ProxyModule<SDKShare.Platform, Proxy>("SDKShare", 8)
{
    public enum Platform { Facebook = 1, GooglePlay, WeiXin, QQ, WeiBo }

    public enum ResultCode { OK = 1, Error }

    public delegate void ShareCallBack(ResultCode code, string msg);

    public static void Init(Platform platform, ShareCallBack? cb, string? key, string? secret, bool debugMode) =>
        GetProxyOrFail(platform, cb)?.Init(cb, key, secret, debugMode);

    public static void ShareText(
        Platform platform, string title, string description, bool flag, ShareCallBack? cb, string contentUrl, string imageWebUrl,
        string userId) =>
        GetProxyOrFail(platform, cb)?.ShareText(title, description, flag, cb, contentUrl, imageWebUrl, userId);

    public static void ShareLinkUrl(
        Platform platform, string title, string description, string url, bool flag, ShareCallBack? cb, string imageWebUrl, string userId) =>
        GetProxyOrFail(platform, cb)?.ShareLinkUrl(title, description, url, flag, cb, imageWebUrl, userId);

    public static void ShareImage(Platform platform, string imagePath, bool flag, ShareCallBack? cb, string message, string userId) =>
        GetProxyOrFail(platform, cb)?.ShareImage(imagePath, flag, cb, message, userId);

    public static void Request(
        Platform platform, string message, ShareCallBack? cb, string title, int actionType, string objectId,
        string listTo, string listFilters, string listExcludeIds, int maxRecipients, string data) =>
        GetProxyOrFail(platform, cb)?.Request(
            message, cb, title, actionType, objectId, listTo, listFilters, listExcludeIds, maxRecipients, data);

    public static void Invite(Platform platform, string appUrl, string imageUrl, ShareCallBack? cb) =>
        GetProxyOrFail(platform, cb)?.Invite(appUrl, imageUrl, cb);
    public static void GetFriendsList(Platform platform, ShareCallBack? cb) => GetProxyOrFail(platform, cb)?.GetFriendsList(cb);

    public static void DoAPI(Platform platform, string query, int methodType, ShareCallBack? cb, string jsonData) =>
        GetProxyOrFail(platform, cb)?.DoAPI(query, methodType, cb, jsonData);

    public static void Ok(ShareCallBack? cb, string msg) => cb?.Invoke(ResultCode.OK, msg);
    public static void Error(ShareCallBack? cb, string msg) => cb?.Invoke(ResultCode.Error, msg);

    static Proxy? GetProxyOrFail(Platform platform, ShareCallBack? cb, [CallerMemberName] string call = "")
    {
        Log.Info($"SDKShare {call} with platform: {platform}");
        if (Proxy.P(platform) == null) Error(cb, "SDKShare Not Support!");
        return Proxy.P(platform);
    }
}
