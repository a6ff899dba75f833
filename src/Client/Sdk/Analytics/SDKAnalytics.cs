using Skeln.Analytics;

namespace Skeln;

/// <summary>Forwards each event to the proxy of its service. Events sent before that proxy has started are dropped.</summary>
public sealed class SDKAnalytics() : ProxyModule<SDKAnalytics.Mode, Proxy>("SDKAnalytics", 6)
{
    public enum Mode { Firebase = 1, Facebook, AWS, Kinesis, Adjust, AppsFlyer, Bugly }

    public enum ResultCode { OK = 1, Error }

    public delegate void InitCallBack(ResultCode code, string message, object? data);

    static SDKAnalytics()
    {
        Proxy[] all =
        [
            new FirebaseAnalyticsProxy(), new MobileAnalyticsProxy(), new KinesisAnalyticsProxy(), new AdjustAnalyticsProxy(),
            new BuglyAnalyticsProxy(),
        ];
        foreach (var proxy in all) Proxy.Register(proxy);
    }

    /// <summary>Each service interprets the three strings in its own way. If the service has no proxy, the callback isn't called.</summary>
    public static void Init(
        Mode mode, InitCallBack? cb, string first = "", string second = "", string third = "", bool debugMode = false,
        List<string>? extraInitArgs = null) =>
        P(mode)?.Init(cb, new(first, second, third, debugMode, extraInitArgs ?? []));

    public static void TraceEvent(Mode mode, string name) => TraceEventList(mode, name, null);
    public static void TraceEventI(Mode mode, string name, string parameterName, int value) =>
        TraceEventList(mode, name, [new(parameterName, value)]);
    public static void TraceEventL(Mode mode, string name, string parameterName, long value) =>
        TraceEventList(mode, name, [new(parameterName, value)]);
    public static void TraceEventD(Mode mode, string name, string parameterName, double value) =>
        TraceEventList(mode, name, [new(parameterName, value)]);
    public static void TraceEventS(Mode mode, string name, string parameterName, string value) =>
        TraceEventList(mode, name, [new(parameterName, value)]);
    public static void TraceEventList(Mode mode, string name, List<SDKAnalyticsParameter>? value) => P(mode)?.TraceEvent(name, value ?? []);

    public static void AddSessionPartnerParameter(Mode mode, string key, string value) => P(mode)?.PartnerParameters[key] = value;
    public static void AddSessionCallbackParameter(Mode mode, string key, string value) => P(mode)?.CallbackParameters[key] = value;
    public static void RemoveSessionPartnerParameter(Mode mode, string key) => P(mode)?.PartnerParameters.Remove(key);
    public static void RemoveSessionCallbackParameter(Mode mode, string key) => P(mode)?.CallbackParameters.Remove(key);
    public static void ResetSessionPartnerParameters(Mode mode) => P(mode)?.PartnerParameters.Clear();
    public static void ResetSessionCallbackParameters(Mode mode) => P(mode)?.CallbackParameters.Clear();

    public static void ResetAnalyticsData(Mode mode) => P(mode)?.ResetAnalyticsData();
    public static void SetAnalyticsCollectionEnabled(Mode mode, bool enabled) => P(mode)?.CollectionEnabled = enabled;
    public static void SetMinimumSessionDuration(Mode mode, TimeSpan span) => P(mode)?.MinimumSessionDuration = span;
    public static void SetSessionTimeoutDuration(Mode mode, TimeSpan span) => P(mode)?.SessionTimeoutDuration = span;
    public static void SetUserId(Mode mode, string userId) => P(mode)?.UserId = userId;
    public static void SetUserProperty(Mode mode, string name, string property) => P(mode)?.UserProperties[name] = property;

    /// <summary>Returns the device id assigned by an attribution service, or an empty string.</summary>
    public static string GetADID(Mode mode) => P(mode)?.GetADID() ?? "";

    static Proxy? P(Mode mode) => Proxy.P(mode);
}

/// <summary>A named event parameter, which can be a number or a string.</summary>
public sealed record SDKAnalyticsParameter(string ParameterName, IConvertible Value)
{
    public string Text => Value.ToString() ?? "";
}
