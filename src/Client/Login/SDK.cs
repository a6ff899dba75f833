namespace Logic;

[Later("Login")]
public sealed class SDK : Ins<SDK>
{
    public void Init() { }
    public void TraceEvent(string eventId, string controlID, string fromPageID, string toPageID, string stay, string result, string[]? args) { }
    public void TraceFTEEvent(string name, string eventId, string taskId, string taskType, JsonBIObj? args) { }
    public void TraceEventEvent(string eventId, string eventName, JsonBIObj? parameter) { }
    public void TraceFPS(FPSSummaryData record) { }
    public void TraceFPSDetail(FPSDetailData record) { }
}
