using System.Buffers.Text;
using System.Text;
using static Plorn.V3SDKManager;

namespace Plorn.Utils;

/// <summary>What the platform's modules need of clock, texts and channel names; and the sign of life of a playing character.</summary>
public sealed class CommonUtil
{
    /// <summary>In milliseconds.</summary>
    const int logHeartInterval = 30_000;

    /// <summary>Where a part of a name fits several channels, the first of these is meant.</summary>
    static readonly AuthPlatform[] searchOrder =
    [
        AuthPlatform.GooglePlusV3, AuthPlatform.Facebook, AuthPlatform.Anonymous, AuthPlatform.Apple,
        AuthPlatform.HuaweiHms, AuthPlatform.OpenWeixin, AuthPlatform.Email,
    ];

    readonly Repeater logHeartTimer = new(logHeartInterval, SDKGateway.SendHeartBeatLog);
    readonly Dictionary<string, long> sApiInvokedTimeCache = [];

    public static CommonUtil Instance { get; } = new();

    /// <summary>Tells the platform every 30 s that the character is still playing.</summary>
    public void InitLogHeartBeat()
    {
        logHeartTimer.Start();
        V3SDKManager.Instance.RegisterEvent(V3EventType.OnApplicationPause, OnApplicationPause, this);
        V3SDKManager.Instance.RegisterEvent(V3EventType.OnApplicationQuit, _ => logHeartTimer.Stop(), this);
    }

    /// <summary>
    /// Whether a call of that name was let through within so many milliseconds. A refused call doesn't put the next one off.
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

    void OnApplicationPause(object?[] args)
    {
        if (args is [true])
            logHeartTimer.Stop();
        else
            logHeartTimer.Start();
    }
}
