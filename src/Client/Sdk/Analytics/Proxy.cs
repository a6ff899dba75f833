namespace Skeln.Analytics;

/// <summary>What a service is started with. The meaning of the three texts is up to each service.</summary>
public sealed record ServiceSettings(string First, string Second, string Third, bool DebugMode, List<string> Extra);

/// <summary>What receives the events of all services.</summary>
public interface IEventSink
{
    void Record(Proxy service, string name, List<SDKAnalyticsParameter> parameters);
}

/// <summary>The desktop's sink: nothing leaves the machine. Values stay out of the log, since records hold the device id.</summary>
sealed class EventLog : IEventSink
{
    public void Record(Proxy service, string name, List<SDKAnalyticsParameter> parameters) =>
        Log.Info($"{service.mode} event {name} ({string.Join(", ", parameters.Select(parameter => parameter.ParameterName))})");
}

/// <summary>One analytics service, with what it has been told about session and user.</summary>
public abstract class Proxy(SDKAnalytics.Mode mode) : ServiceProxy<SDKAnalytics.Mode, Proxy>(mode)
{
    public static IEventSink Sink { get; set; } = new EventLog();

    /// <summary>Null until the service is started.</summary>
    public ServiceSettings? Settings { get; private set; }

    public bool CollectionEnabled { get; set; } = true;
    public TimeSpan MinimumSessionDuration { get; set; }
    public TimeSpan SessionTimeoutDuration { get; set; }
    public string UserId { get; set; } = "";
    public Dictionary<string, string> UserProperties { get; } = [];
    public Dictionary<string, string> PartnerParameters { get; } = [];
    public Dictionary<string, string> CallbackParameters { get; } = [];

    /// <summary>A second start only answers; one that failed may be tried again.</summary>
    public void Init(SDKAnalytics.InitCallBack? cb, ServiceSettings settings)
    {
        if (Settings == null)
        {
            if (FaultOf(settings) is { } fault)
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

    /// <summary>Why the service can't start with these; null when it can.</summary>
    protected virtual string? FaultOf(ServiceSettings settings) => null;

    protected virtual void OnStarted() { }
}
