namespace Plorn.Utils;

/// <summary>Reports failures to the platform's log collector if it has requested that. Reports that can't be sent are lost.</summary>
public sealed class UploadLogUtil
{
    public const string CN_CHANNEL_LOGIN_INIT = "channel_login_init";
    public const string CN_CHANNEL_LOGIN = "channel_login";
    public const string CN_CHANNEL_LOGOUT = "channel_logout";
    public const string CN_CHANNEL_REFRESH_TOKEN = "channel_refresh_token";
    public const string CN_CHANNEL_GET_USER_INFO = "channel_get_user_info";
    public const string CN_CHANNEL_PAY_INIT = "channel_pay_init";
    public const string CN_CHANNEL_GET_PRODUCT_LIST = "channel_gpl";
    public const string CN_CHANNEL_BUY = "channel_buy";
    public const string CN_Plorn_LOGIN = "plorn_login";
    public const string CN_Plorn_GET_PRODUCT_LIST = "plorn_gpl";
    public const string CN_Plorn_BUY = "plorn_buy";

    public static UploadLogUtil Instance { get; } = new();

    /// <summary>Whether the collector has requested reports.</summary>
    public bool IsUploadLog { get; private set; }

    /// <summary>Asks the collector whether it wants reports.</summary>
    public void SetLogConfig()
    {
        LogUtil.Log("GetLogConfig");
        SDKGateway.GetLogConfig((success, message, content) =>
        {
            LogUtil.Log($"GetLogConfig success:{success}, message:{message}, content:{content}");
            if (success && bool.TryParse(JsonMembers.Of(content)?.Object("info").Text("enable_log_collect"), out bool isEnabled))
                IsUploadLog = isEnabled;
            LogUtil.Log($"GetLogConfig _isUploadLog:{IsUploadLog}");
        });
    }

    public void UploadCallback(string action, string code, string msg, string platform)
    {
        if (!IsUploadLog)
        {
            LogUtil.Log($"UploadCallback return, do nothing, _isUploadLog:{IsUploadLog}");
            return;
        }

        LogUtil.Log($"UploadCallback action:{action}, code:{code}, msg:{msg}, platform:{platform}");
        var sdk = V3SDKManager.Instance;
        string common = JsonMembers.Write(
            ("client_id", sdk.appInfo.ClientId),
            ("character_id", sdk.CharacterInfo.CharacterId is "" ? null : sdk.CharacterInfo.CharacterId),
            ("bundle_id", Foundation.BundleIdentifier()),
            ("sdk_version", V3SDKManager.Version),
            ("device_info", GlobalUtil.sDeviceInfo));
        SDKGateway.UploadLogInfo(action, code, msg, platform, common, (success, message, content) =>
            LogUtil.Log($"UploadLogInfo success:{success}, message:{message}, content:{content}"));
    }
}
