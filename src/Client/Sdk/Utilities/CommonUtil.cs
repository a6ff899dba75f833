using System.Buffers.Text;
using System.Text;

namespace Plorn.Utils;

/// <summary>Helpers for the platform's modules.</summary>
public sealed class CommonUtil
{
    /// <summary>If part of a name matches several channels, the first one in this list is used.</summary>
    static readonly AuthPlatform[] searchOrder =
    [
        AuthPlatform.GooglePlusV3, AuthPlatform.Facebook, AuthPlatform.Anonymous, AuthPlatform.Apple,
        AuthPlatform.HuaweiHms, AuthPlatform.OpenWeixin, AuthPlatform.Email,
    ];

    readonly HeartbeatLogger heartbeatLogger = new();
    readonly Dictionary<string, long> lastCallTimes = [];

    public static CommonUtil Instance { get; } = new();

    public void InitLogHeartBeat() => heartbeatLogger.Start();

    /// <summary>
    /// Whether the last permitted call with this name was within the given number of milliseconds. Refused calls don't count.
    /// </summary>
    public bool IsApiInvokedTooQuick(string apiName, int apiInvokeInterval)
    {
        // A negative value means that the clock was set back. This must not block any calls.
        long now = CurrentTimeMillis();
        long since = now - lastCallTimes.GetValueOrDefault(apiName);
        if (since >= 0 && since <= apiInvokeInterval) return true;

        lastCallTimes[apiName] = now;
        return false;
    }

    public long CurrentTimeMillis() => ToUnixMillis(Clock.UtcNow);

    public long ToUnixMillis(DateTime time) => new DateTimeOffset(time.ToUniversalTime()).ToUnixTimeMilliseconds();

    public bool isGooglePlayServicesAvailable() => !GlobalUtil.sGooglePlayServiceCheck || Foundation.IsPlayServicesAvailable();

    public static string EncodeBase64(string? text, string fallback) =>
        text == null ? fallback : Convert.ToBase64String(Encoding.UTF8.GetBytes(text));

    public static string DecodeBase64(string? text, string fallback) =>
        text != null && Base64.IsValid(text) ? Encoding.UTF8.GetString(Convert.FromBase64String(text)) : fallback;

    public static string GetMd5(string text) => NetUtils.GetMd5(text).ToLowerInvariant();

    /// <summary>Returns the channel in <see cref="searchOrder"/> whose name contains the text, such as "google", or Unknown.</summary>
    public static AuthPlatform GetPlatformFromType(string? text) => string.IsNullOrEmpty(text)
        ? AuthPlatform.Unknown
        : searchOrder.FirstOrDefault(platform => $"{platform}".Contains(text, StringComparison.OrdinalIgnoreCase), AuthPlatform.Unknown);
}
