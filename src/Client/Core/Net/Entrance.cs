namespace Skeln;

/// <summary>Keys in the response of the entrance service.</summary>
public static class EntranceKey
{
    public const string CDNUrl = "cdn_url";
    public const string ResourceVersion = "res_version";
    public const string MinCompatibleVersion = "min_compatible_version";
    public const string RemoteDynamicResVersion = "remote_dyn_res_version";
    public const string ConfigCodeDynamicVersion = "flag_debug";
    public const string RandomMapVersion = "sdk_config";
    public const string serverOpenTime = "open_ts";
    public const string rsaPK = "sign";
}

/// <summary>Gets the addresses of the gateway and the CDN from the entrance service.</summary>
public sealed partial class Entrance : Component
{
    public const string EnvironmentPrefKey = "EntranceType";

    const float TimeoutSeconds = 3;

    /// <summary>Timeout for a server on this machine. If it is running but doesn't answer, it is only busy.</summary>
    const float LocalTimeoutSeconds = 15;

    static readonly Dictionary<string, string> entranceInfo = [];
    static Entrance? entrance;

    /// <summary>Raised once for each valid response, with its values.</summary>
    public static event Action<Dictionary<string, string>>? OnEntrance;

    /// <summary>True if there is no valid response yet and it makes sense to try again.</summary>
    public static bool NeedDoEntranceReq { get; set; } = true;

    /// <summary>In the form "host:port".</summary>
    public static string? GatewayAddress => GetEntranceInfo("gate_addr");

    public static string ClientIP => GetEntranceInfo("client_ip") ?? NetUtils.GetIPAddress();

    static string EntranceQuery => $"{AppInfo.ClientID}&bundle_id={AppInfo.BundleID}";

    /// <summary>Creates the component if there is none.</summary>
    public static void CheckInstance()
    {
        if (entrance != null) return;

        entrance = new SceneObject(nameof(Entrance)).Add<Entrance>();
        entrance.SceneObject.KeepOnLoad();
    }

    public static string? GetEntranceInfo(string key) => entranceInfo.GetValueOrDefault(key);

    public static void SetEntranceInfo(string key, string value) => entranceInfo[key] = value;

    /// <summary>
    /// Makes one attempt. Sets <see cref="NeedDoEntranceReq"/> if the request fails, and throws if the response isn't a JSON object.
    /// </summary>
    public static async Task EntranceReq()
    {
        NeedDoEntranceReq = false;
        if (await RequestWeb($"{AppInfo.EntranceUrl}?{EntranceQuery}") is { } reply)
            OnEntranceAck(reply);
        else
            NeedDoEntranceReq = true;
    }

    // The response contains the server's key, so only log the names.
    static void OnEntranceAck(string json)
    {
        entranceInfo.Clear();
        if (MiniJSON.Deserialize(json) is not Dictionary<string, object?> reply)
        {
            D.Error($"The entrance's reply of {json.Length} characters isn't a JSON object.");
            throw new OperationCanceledException();
        }

        D.Log("OnEntranceAck:{0}", string.Join(", ", reply.Keys));
        foreach (string key in reply.Keys) entranceInfo[key] = MiniJSON.SafeGetString(reply, key);
        DropInsecureCdn();
        OnEntrance?.Invoke(entranceInfo);
    }

    static void DropInsecureCdn()
    {
        string? cdn = GetEntranceInfo(EntranceKey.CDNUrl);
        if (string.IsNullOrEmpty(cdn) || NetUtils.IsSecureAddress(cdn)) return;

        D.Error($"The CDN {cdn} isn't used, because its address isn't HTTPS.");
        entranceInfo[EntranceKey.CDNUrl] = "";
    }

    /// <summary>Returns the body, or null after a delay of one second. The request and its outcome are recorded for support.</summary>
    static async Task<string?> RequestWeb(string url)
    {
        D.Log("RequestWeb: {0}", url);
        BILogInfo.UpdateFTEEntranceReq(url);
        var (body, outcome) = await Fetch(url);
        BILogInfo.UpdateFTEEntranceAck(outcome);
        if (body != null) return body;

        D.Error("WebReq Error:" + outcome);
        await Wait.RealSeconds(1);
        return null;
    }

    static async Task<(string? Body, string Outcome)> Fetch(string url)
    {
        if (!NetUtils.IsSecureAddress(url)) return (null, "only HTTPS is allowed for other machines");

        float timeout = new Uri(url).IsLoopback ? LocalTimeoutSeconds : TimeoutSeconds;
        try
        {
            var reply = (await Web.Get(url, timeout))!;
            string? body = reply.Status < 400 && reply.Text != "" ? reply.Text : null;
            return (body, $"HTTP {reply.Status} with {reply.Bytes.Length} bytes");
        }
        catch (LoadingException error)
        {
            return (null, error.Message);
        }
    }
}
