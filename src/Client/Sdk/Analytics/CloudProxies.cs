using Skeln.Analytics;

namespace Skeln;

/// <summary>
/// A cloud service, accessed with an identity pool in a region. The region can be two, joined by ";": for the pool and the service.
/// </summary>
public abstract class CloudAnalyticsProxy(SDKAnalytics.Mode mode) : Proxy(mode)
{
    protected string? GetError(string region, params string[] others) =>
        SDKMgr.sSDKSceneObject == null ? $"Init{mode} null == SDKMgr.sSDKSceneObject"
        : others.Append(region).Any(string.IsNullOrEmpty) ? "Some Param is Null!"
        : region.Split(';').Length > 2 ? "regs == null || regs.Length != 2!"
        : null;
}

/// <summary>
/// Started with a pool id and a region. An event's name is the partition key, and its parameter consists of stream name and record.
/// </summary>
public sealed class KinesisAnalyticsProxy() : CloudAnalyticsProxy(SDKAnalytics.Mode.Kinesis)
{
    const string KinesisDefaultSource = "default";

    public override void TraceEvent(string name, List<SDKAnalyticsParameter> parameters) =>
        base.TraceEvent(name, parameters is [] ? [new(KinesisDefaultSource, "")] : parameters);

    protected override string? GetError(ServiceSettings settings) => GetError(region: settings.Second, settings.First);
}

/// <summary>Started with a pool id, an application id and a region.</summary>
public sealed class MobileAnalyticsProxy() : CloudAnalyticsProxy(SDKAnalytics.Mode.AWS)
{
    protected override string? GetError(ServiceSettings settings) => GetError(region: settings.Third, settings.First, settings.Second);
}

public sealed class FirebaseAnalyticsProxy() : Proxy(SDKAnalytics.Mode.Firebase);

/// <summary>A service for crash reports.</summary>
public sealed class BuglyAnalyticsProxy() : Proxy(SDKAnalytics.Mode.Bugly);
