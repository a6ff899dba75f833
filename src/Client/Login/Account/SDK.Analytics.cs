using System.Text.Json;
using static Logic.SDKConfig;
using static Skeln.SDKAnalytics.Mode;

namespace Logic;

// Analytics. Each record is a fixed number of strings separated by "|". The last ones are empty.
public sealed partial class SDK
{
    /// <param name="args">Only the first five are used.</param>
    public void TraceEvent(string eventKey, string controlID, string fromPageID, string toPageID, string responseTime,
        string responseStatus, string[]? args)
    {
        var details = (args ?? []).Take(5);
        Trace(KinesisEventTableName, length: 24,
            [.. Head(), controlID, fromPageID, toPageID, responseTime, responseStatus, .. details]);
    }

    public void TraceEventEvent(string eventKey, string eventName, JsonBIObj? parameter) =>
        Trace(KinesisEventEventTableName, length: 21, [.. Head(), eventName, JsonSerializer.Serialize(parameter)]);

    public void TraceFTEEvent(string eventKey, string eventId, string taskId, string taskType, JsonBIObj? args)
    {
        var client = LoginMgr.I.GenerateClientInfo();
        Trace(KinesisEventFTETableName, length: 42,
        [
            .. Head(eventId, Udid), taskId, taskType, client.version, client.osVersion, Foundation.DeviceInfo(), client.publisherChannel,
            client.localLanguage, client.localLanguage, "", "-1", client.IP, client.idfa, client.idfv, client.googleAid, client.androidID,
            client.deviceID, client.macAddr, "0", "0", "0", client.networkType, client.thirdPartDeviceID, "",
            args == null ? "" : JsonSerializer.Serialize(args),
        ]);
    }

    public void TraceFPS(FPSSummaryData data) => Trace(KinesisEventFPSSummary, length: 39, [.. Head(), .. data.Fields()]);

    public void TraceFPSDetail(FPSDetailData data) => Trace(KinesisEventFPSDetail, length: 22,
    [
        KinesisData.game_cd, Skeln.Common.GetFormatUTCTime(), $"{LPlayer.I.PlayerID}", LoginMgr.I.SessionID, .. data.Fields(),
    ]);

    public void TraceDNU() => Attribute(AdjustTraceEvent.DNU);
    public void TraceLogin() => Attribute(AdjustTraceEvent.Login);
    public void TracePurchase() => Attribute(AdjustTraceEvent.Purchase);

    public void AddSessionCallbackParameter(string open_udid, string user_id = "")
    {
        SDKAnalytics.AddSessionCallbackParameter(Adjust, "open_udid", open_udid);
        if (user_id != "") SDKAnalytics.AddSessionCallbackParameter(Adjust, "user_id", user_id);
    }

    void InitAnalytics()
    {
        SDKAnalytics.Init(
            Kinesis, OnStarted, KinesisData.kinesisPoolId, KinesisData.kinesisRegion, KinesisData.StreamOf(KinesisEventTableName), IsDebug);

        void OnStarted(SDKAnalytics.ResultCode code, string message, object? data)
        {
            if (code == SDKAnalytics.ResultCode.OK)
                AddSessionCallbackParameter(PlatformInfo.I.GetUDIDForSDK());
            else
                D.Error("SDKAnalytics.Init Faild! err = {0}", message);
        }
    }

    static string?[] Head(string eventId = "-1", string? deviceId = null) =>
    [
        KinesisData.game_cd, Skeln.Common.GetFormatUTCTime(), $"{LoginMgr.I.GetLastLoginServerId()}", eventId, $"{LPlayer.I.PlayerID}",
        deviceId ?? PlatformInfo.I.GetUDIDForSDK(), Foundation.PlatformName(), AppInfo.BundleID, LoginMgr.I.SessionID,
    ];

    static void Trace(string table, int length, string?[] fields)
    {
        Array.Resize(ref fields, length);
        string record = string.Join('|', fields);
        SDKAnalytics.TraceEventS(Kinesis, KinesisData.EventNameOf(table), KinesisData.StreamOf(table), record);
        SDKAnalytics.TraceEventS(Firebase, KinesisData.EventNameOf(table), KinesisData.StreamOf(table), record);
    }

    static void Attribute(string token)
    {
        SDKAnalytics.TraceEvent(Adjust, token);
        SDKAnalytics.TraceEvent(Firebase, token);
    }
}
