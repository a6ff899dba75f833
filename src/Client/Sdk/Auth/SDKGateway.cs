using static Plorn.Names.ServerName;

namespace Plorn;

/// <summary>Requests to the platform's gateway service, which manages characters, and to the platform's log collector.</summary>
public static class SDKGateway
{
    static SDKAppInfo Application => V3SDKManager.Instance.appInfo;

    /// <summary>Fails if called twice for a character within 300 ms. Otherwise also starts the heartbeat, whatever the result.</summary>
    public static async Task<HttpAnswer> CharacterAuthorize(
        string characterID, string scope, bool needCharacterIDs = false, string? deviceID = null)
    {
        LogUtil.Log("Gateway CharacterAuthorize");
        if (CommonUtil.Instance.IsApiInvokedTooQuick($"Gateway_CharacterAuth_{characterID}", 300))
            return new(false, GlobalUtil.sApiRequestInProgress);

        var answer = await SDKCore.SendAsAccount(GateWay, "/authorize/character", SDKCore.Method.Post, new()
        {
            ["current_character_id"] = characterID,
            ["need_character_ids"] = needCharacterIDs ? "true" : "false",
            ["scope"] = scope,
            ["device_id"] = deviceID ?? KRVOpenUDID.GetDeviceUniqueIdentifier(),
            ["bundle_id"] = Foundation.BundleIdentifier(),
            ["extra_info"] = GetLogExtraInfo(),
        });
        CommonUtil.Instance.InitLogHeartBeat();
        return answer;
    }

    /// <summary>The response contains the list as "characters".</summary>
    public static async Task<HttpAnswer> CharacterList(string? accountID, string? accountName = null)
    {
        if (AccountField(accountID, accountName) is not (var name, var value)) return MissingAccountError;

        return await SDKCore.SendAsAccount(GateWay, "/characters", SDKCore.Method.Post, new() { [name] = value });
    }

    /// <summary>Gets the characters of an account other than the signed-in one.</summary>
    public static async Task<HttpAnswer> BindCharacterList(string? accountID, string accesstoken, string? accountName = null)
    {
        if (AccountField(accountID, accountName) is not (var name, var value)) return MissingAccountError;

        string url = $"{Names.SharedInstance.GetServerUrl(GateWay)}/characters";
        return await Http2.PostForm(url, GateWay, new() { ["access_token"] = accesstoken, [name] = value });
    }

    public static Task<HttpAnswer> CharacterCreate(string accountID, string serverID, string? metaInfo = null)
    {
        Dictionary<string, object?> fields = new() { ["account_id"] = accountID, ["server_id"] = serverID };
        if (!string.IsNullOrEmpty(metaInfo)) fields["meta_info"] = metaInfo;
        return SDKCore.SendAsAccount(GateWay, "/character_create", SDKCore.Method.Post, fields);
    }

    public static void SendHeartBeatLog() =>
        SDKCore.PlornCharacterRequest(GateWay, "/character/heartbeat", SDKCore.Method.Post, null, null);

    public static void GetEntrance(Http2.RequestCallBack callBack) =>
        SDKCore.PlornResuest(GateWay, "/entrance", SDKCore.Method.Get, new() { ["bundle_id"] = Foundation.BundleIdentifier() }, callBack);

    public static void GetLogConfig(Http2.RequestCallBack callback)
    {
        string bundle = Foundation.BundleIdentifier();
        string client = Application.ClientId;
        string game = Application.GameVersion;
        string sdk = V3SDKManager.Version;
        string query =
            $"client_id={client}&bundle_id={bundle}&sdk_version={sdk}&game_version={game}&sign={Signature(bundle + client + game + sdk)}";
        Http2.Get($"{Names.SharedInstance.GetServerUrl(Collector)}/sdklog/config?{query}", Collector, callback);
    }

    public static void UploadLogInfo(
        string action, string code, string msg, string platform, string commonParam, Http2.RequestCallBack? callback)
    {
        string body = JsonMembers.Write(
            ("action", action), ("code", code), ("msg", msg), ("platform", platform), ("common_param", commonParam));
        string query = $"client_id={Application.ClientId}&sign={Signature(Application.ClientId + body)}";
        Http2.Post($"{Names.SharedInstance.GetServerUrl(Collector)}/sdklog/upload?{query}", Collector, body, callback,
            new() { ["Content-Type"] = "application/json" });
    }

    static HttpAnswer MissingAccountError => new(false, "AccountID 和 AccountName 不能同时为空,必须有一个参数");

    static (string, string)? AccountField(string? id, string? name) =>
        !string.IsNullOrEmpty(id) ? ("account_id", id)
        : !string.IsNullOrEmpty(name) ? ("account_name", name)
        : null;

    static string Signature(string text) => CommonUtil.GetMd5(text + GlobalUtil.sLogSecretKey);

    static string GetLogExtraInfo() => JsonMembers.Write(
        ("pf_open_udid", Foundation.GetUDID()),
        ("open_udid", SDKAuth.GetSDKAuthInitialedParameter(AuthPlatform.Unknown)?.Udid ?? ""),
        ("platform", Foundation.PlatformName()),
        ("bundle_id", Foundation.BundleIdentifier()),
        ("app_version", Foundation.AppVersion()),
        ("os_version", Foundation.OSVersion()),
        ("device_name", Foundation.DeviceInfo()),
        ("locale_country", Foundation.LocaleCountryCode()),
        ("locale_language", Foundation.LocaleLanguageCode()),
        ("device_state", ""),
        ("google_aid", Foundation.GoogleAdvertisingID()),
        ("android_id", KRVOpenUDID.GetAndroidID()),
        ("device_id", KRVOpenUDID.GetDeviceUniqueIdentifier()),
        ("mac_address", Foundation.MACAddress()),
        ("latitude", $"{Foundation.Latitude()}"),
        ("longitude", $"{Foundation.Longitude()}"),
        ("altitude", $"{Foundation.Altitude()}"),
        ("network_type", Foundation.GetNetworkState()),
        ("third_part_device_id", ""),
        ("firebase_instance_id", Foundation.FireBaseInstanceID()),
        ("oaid", ""));
}
