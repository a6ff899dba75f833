using System.Buffers.Text;
using System.Text;

namespace Plorn.Utils;

/// <summary>What the platform's modules need of clock, texts and channel names.</summary>
public sealed class CommonUtil
{
    /// <summary>Where a part of a name fits several channels, the first of these is meant.</summary>
    static readonly AuthPlatform[] searchOrder =
    [
        AuthPlatform.GooglePlusV3, AuthPlatform.Facebook, AuthPlatform.Anonymous, AuthPlatform.Apple,
        AuthPlatform.HuaweiHms, AuthPlatform.OpenWeixin, AuthPlatform.Email,
    ];

    readonly SignOfLife signOfLife = new();
    readonly Dictionary<string, long> sApiInvokedTimeCache = [];

    public static CommonUtil Instance { get; } = new();

    /// <summary>Called when a character has signed in.</summary>
    public void InitLogHeartBeat() => signOfLife.Start();

    /// <summary>
    /// Whether a call of that name was let through within that many milliseconds. A refused call doesn't put the next one off.
    /// </summary>
    public bool IsApiInvokedTooQuick(string apiName, int apiInvokeInterval)
    {
        // Below 0 the clock was set back, which must not lock anything.
        long now = CurrentTimeMillis();
        long since = now - sApiInvokedTimeCache.GetValueOrDefault(apiName);
        if (since >= 0 && since <= apiInvokeInterval) return true;

        sApiInvokedTimeCache[apiName] = now;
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

    /// <summary>Finds a channel by any part of its name, such as "google".</summary>
    public static AuthPlatform GetPlatformFromType(string? text) => string.IsNullOrEmpty(text)
        ? AuthPlatform.Unknown
        : searchOrder.FirstOrDefault(platform => $"{platform}".Contains(text, StringComparison.OrdinalIgnoreCase), AuthPlatform.Unknown);
}
