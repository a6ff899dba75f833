namespace Skeln.Analytics;

/// <summary>Parameters for starting a service. Each service interprets the three strings in its own way.</summary>
public sealed record ServiceSettings(string First, string Second, string Third, bool DebugMode, List<string> Extra);

/// <summary>Receives the events of all services.</summary>
public interface IEventSink
{
    void Record(Proxy service, string name, List<SDKAnalyticsParameter> parameters);
}

/// <summary>Event sink for desktops, which only writes to the log. It omits the values, since they may contain the device id.</summary>
sealed class EventLog : IEventSink
{
    public void Record(Proxy service, string name, List<SDKAnalyticsParameter> parameters) =>
        Log.Info($"{service.mode} event {name} ({string.Join(", ", parameters.Select(parameter => parameter.ParameterName))})");
}

/// <summary>An analytics service and its current session and user.</summary>
public abstract class Proxy(SDKAnalytics.Mode mode) : ServiceProxy<SDKAnalytics.Mode, Proxy>(mode)
{
    public static IEventSink Sink { get; set; } = new EventLog();

    /// <summary>Null until the service has been started.</summary>
    public ServiceSettings? Settings { get; private set; }

    public bool CollectionEnabled { get; set; } = true;
    public TimeSpan MinimumSessionDuration { get; set; }
    public TimeSpan SessionTimeoutDuration { get; set; }
    public string UserId { get; set; } = "";
    public Dictionary<string, string> UserProperties { get; } = [];
    public Dictionary<string, string> PartnerParameters { get; } = [];
    public Dictionary<string, string> CallbackParameters { get; } = [];

    /// <summary>If the service is already running, only calls back. A failed start can be repeated.</summary>
    public void Init(SDKAnalytics.InitCallBack? cb, ServiceSettings settings)
    {
        if (Settings == null)
        {
            if (GetError(settings) is { } fault)
            {
                if (cb != null) Log.Error(fault);
                cb?.Invoke(SDKAnalytics.ResultCode.Error, fault, null);
                return;
            }

            OnStarted();
            Settings = settings;
        }

        cb?.Invoke(SDKAnalytics.ResultCode.OK, "", null);
    }

    public virtual void TraceEvent(string name, List<SDKAnalyticsParameter> parameters)
    {
        if (Settings == null)
            Log.Info($"TraceEvent{mode} name: {name}, {mode} not init?");
        else if (CollectionEnabled)
            Sink.Record(this, name, parameters);
    }

    public void ResetAnalyticsData()
    {
        UserId = "";
        UserProperties.Clear();
    }

    public virtual string GetADID() => "";

    /// <summary>Returns why the service can't be started with these settings, or null if it can.</summary>
    protected virtual string? GetError(ServiceSettings settings) => null;

    protected virtual void OnStarted() { }
}
