namespace Skeln;

/// <summary>Names in the entrance's reply.</summary>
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

/// <summary>Asks the entrance service where the gateway and the CDN are, and keeps the reply for the whole run.</summary>
public sealed partial class Entrance : Component
{
    public const string EnvironmentPrefKey = "EntranceType";

    const float TimeoutSeconds = 3;

    /// <summary>A server on this machine is never out of reach, only busy.</summary>
    const float OwnTimeoutSeconds = 15;

    static readonly Dictionary<string, string> entranceInfo = [];
    static Entrance? entrance;

    /// <summary>Fires once for each accepted reply, with the table of its values.</summary>
    public static event Action<Dictionary<string, string>>? OnEntrance;

    /// <summary>Whether no usable reply has come, and trying again may bring one.</summary>
    public static bool NeedDoEntranceReq { get; set; } = true;

    /// <summary>Host and port, joined by a colon.</summary>
    public static string? GatewayAddress => GetEntranceInfo("gate_addr");

    public static string ClientIP => GetEntranceInfo("client_ip") ?? NetUtils.GetIPAddress();

    static string EntranceQuery => $"{AppInfo.ClientID}&bundle_id={AppInfo.BundleID}";

    /// <summary>Called at the program's start, once the first scene has loaded.</summary>
    public static void CheckInstance()
    {
        if (entrance != null) return;

        entrance = new SceneObject(nameof(Entrance)).Add<Entrance>();
        entrance.SceneObject.KeepOnLoad();
    }

    public static string? GetEntranceInfo(string key) => entranceInfo.GetValueOrDefault(key);

    public static void SetEntranceInfo(string key, string value) => entranceInfo[key] = value;

    /// <summary>
    /// One attempt. Without an answer it sets <see cref="NeedDoEntranceReq"/> again; one that isn't a JSON object cancels it.
    /// </summary>
    public static async Task EntranceReq()
    {
        NeedDoEntranceReq = false;
        if (await RequestWeb($"{AppInfo.EntranceUrl}?{EntranceQuery}") is { } reply)
            OnEntranceAck(reply);
        else
            NeedDoEntranceReq = true;
    }

    // The reply holds the server's key, so the log gets only its names.
    static void OnEntranceAck(string json)
    {
        entranceInfo.Clear();
        if (MiniJSON.Deserialize(json) is not Dictionary<string, object?> reply)
        {
            D.Error($"The entrance's reply of {json.Length} characters is no JSON object.");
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

        D.Error($"The CDN {cdn} is not used: it is not reached over HTTPS.");
        entranceInfo[EntranceKey.CDNUrl] = "";
    }

    /// <summary>Gives the body, or null after a second's pause. What was asked and how it ended stands in the reports to support.</summary>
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
        if (!NetUtils.IsSecureAddress(url)) return (null, "only HTTPS may leave this machine");

        float timeout = new Uri(url).IsLoopback ? OwnTimeoutSeconds : TimeoutSeconds;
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
