namespace Script.Logo;

/// <summary>The parameter of an analytics event.</summary>
public sealed record JsonBIObj(string key, string value)
{
    public string ToJson() => MiniJSON.Serialize(new Dictionary<string, object> { ["key"] = key, ["value"] = value });
}

/// <summary>
/// Reports the player's actions, the loading process and the frame rate to the analytics. Events with <c>isModuleBI</c> false aren't sent.
/// </summary>
public static class BILog
{
    public static bool IsUseBI { get; set; } = true;
    public static bool IsUseShopBI { get; set; }
    public static bool isUseFPSBI { get; set; } = true;

    /// <summary>Whether first-time-experience events and named events are also written to the log.</summary>
    public static bool IsDebug { get; set; }
    public static bool fpsIsDebug { get; set; }

    /// <summary>Shared by all first-time-experience events until the login is restarted.</summary>
    public static string EventId { get => field ??= $"{GameTime.Time}"; private set; }

    /// <summary>The task of the last first-time-experience event. Cleared on logout.</summary>
    public static string FTEStage { get; set; } = "";

    public static void UpdateBIEventId() => EventId = $"{GameTime.Time}";

    /// <summary>Stores and reports a step of the loading process, such as "loading_3".</summary>
    public static void Stage(string stage)
    {
        BILogInfo.UpdateFTEStageParameter(stage);
        UserFte(stage, "2");
    }

    public static void UserClick(string controlID, string fromPageID, string toPageID, string[]? args = null, bool isModuleBI = true)
    {
        if (!IsUseBI || !isModuleBI) return;

        D.Log("<color=white>BILog.UserClick</color>");
        SDK.I.TraceEvent("", controlID, fromPageID, toPageID, "", "200", args);
    }

    public static void UserFte(string taskId, string taskType, JsonBIObj? args = null, bool isModuleBI = true)
    {
        if (!IsUseBI || !isModuleBI) return;

        if (IsDebug) Log.Info($"UserFte:taskID {taskId} taskTyype {taskType} args {args?.ToJson()}");
        FTEStage = taskId;
        SDK.I.TraceFTEEvent("", EventId, taskId, taskType, args);
    }

    public static void UserEvent(string eventName, JsonBIObj? eventParamter, bool isModuleBI = true)
    {
        if (!IsUseBI || !isModuleBI) return;

        if (IsDebug) Log.Info($"User:eventName {eventName}  eventParamter {eventParamter?.ToJson()}");
        SDK.I.TraceEventEvent("", eventName, eventParamter);
    }

    public static void FPS(FPSSummaryData record)
    {
        if (!isUseFPSBI) return;

        LogIfDebugging(record);
        SDK.I.TraceFPS(record);
    }

    public static void FPSDetail(FPSDetailData record)
    {
        if (!isUseFPSBI) return;

        LogIfDebugging(record);
        SDK.I.TraceFPSDetail(record);
    }

    static void LogIfDebugging(object record)
    {
        if (fpsIsDebug) Log.Info($"User:FPSSummary eventParamter {System.Text.Json.JsonSerializer.Serialize(record)}");
    }
}
