using System.Security.Cryptography;
using System.Text;

namespace Plorn;

/// <summary>Hosts of the platform's services, up to three for each, from a single lookup. If one fails, the next takes its place.</summary>
public sealed class Names
{
    public enum Env { gold, beta, dev }

    public enum ServerName
    {
        Name = -2, Undefined, Auth, Chat, Translate, GateWay, Message, Fileserver, Pay, ChatServer, Mailserver,
        Collector
    }

    public delegate void NamesInitCallBack(bool success, string message);

    /// <summary>Longest pause in milliseconds between two lookups.</summary>
    public const int IntervalTime = 30_000;

    /// <summary>First pause in milliseconds. Each further one is twice as long, up to <see cref="IntervalTime"/>.</summary>
    const int InitialRetryDelay = 500;

    /// <summary>Addresses up to this length contain little more than "https://".</summary>
    const int EmptyUrlLength = 9;

    Dictionary<string, ServersNameModel[]> servicesDict = [];

    /// <summary>Number of the latest lookup. Earlier ones aren't retried any more.</summary>
    int latestLookup;

    public static Names SharedInstance { get; } = new();

    public Env env { get; set; }

    /// <summary>The platform's names for the services, in the order of <see cref="ServerName"/> from Auth on.</summary>
    public IReadOnlyList<string> ServersList =>
        ["auth2", "chat2", "translate", "gateway2", "message", "fileserver", "pay2", Setting("chat_server"), "mailserver", "collector"];

    /// <summary>Calls back after every attempt. If the request succeeds, the message is a JSON object with "message" and "data".</summary>
    public async void Init(string gameID, string gameVersion, Env env, NamesInitCallBack? callBack)
    {
        Log.Info($"Init plorn sdk.gameId={gameID} env={env} version={V3SDKManager.Version}");
        this.env = env;
        string clientId = $"{gameID}:{gameVersion}";

        int pause = InitialRetryDelay;
        int lookup = ++latestLookup;
        while (lookup == latestLookup)
        {
            var answer = await Http2.PostForm($"{GetNames($"{env}", gameID)}/batchlocate?client_id={clientId}", ServerName.Name,
                new() { ["client_id"] = clientId, ["services"] = string.Join(',', ServersList), ["user"] = "game:mytype" });
            LogUtil.Log($"Names init finished, success:{answer.Success}, message:{answer.Message}");

            bool done = answer.Success && Read(answer.Members);
            string report = answer.Success ? JsonMembers.Write(("message", answer.Message), ("data", answer.Content)) : answer.Message;
            callBack?.Invoke(done, report);
            if (done) return;

            await Wait.RealSeconds(pause / 1000f);
            pause = Math.Min(2 * pause, IntervalTime);
        }
    }

    /// <summary>Returns the base address of a service, or the fallback from the settings if the lookup didn't return one.</summary>
    public string GetServerUrl(ServerName serverName) =>
        CurrentHost(serverName)?.GetURL() is { Length: > EmptyUrlLength } url ? url : $"{Setting("service_fallback")}/plorn/{serverName}";

    /// <summary>Switches a service to its next host. Returns the address on that host, or "" if there is none.</summary>
    public string RetryGetServerUrl(ServerName serverName, string oldUrl)
    {
        var hosts = HostsOf(serverName);

        // Another request may already have switched to the next host.
        int failed = Array.FindIndex(hosts, host => host.IsValid && oldUrl.StartsWith(host.GetURL() + '/'));
        if (failed < 0 || hosts.Skip(failed + 1).FirstOrDefault(host => host.IsValid) is not { } next)
            return "";

        if (hosts[failed].isCurrentUsing)
        {
            hosts[failed].isCurrentUsing = false;
            next.isCurrentUsing = true;
        }

        return next.GetURL() + oldUrl[hosts[failed].GetURL().Length..];
    }

    public Dictionary<string, string> GetChatServer()
    {
        var host = HostsOf(ServerName.ChatServer) is []
            ? new ServersNameModel(Setting("chat_fallback"), https_port: "7666", port: "", path: "", schema: "tcp")
            : CurrentHost(ServerName.ChatServer);
        if (host == null) return [];

        return new()
        {
            ["host"] = host.host,
            ["https_port"] = host.https_port,
            ["path"] = host.path,
            ["schema"] = host.schema,
        };
    }

    /// <summary>Returns the address of the name service.</summary>
    public static string GetNames(string? env, string gameId) =>
        BuildSettings.Get("name_service", string.IsNullOrEmpty(env) ? "gold" : env);

    public static string GetPrefix(string gameId, string service)
    {
        byte[] digest = SHA1.HashData(Encoding.UTF8.GetBytes(BuildSettings.Get("service_name_salt") + gameId + service));
        return (Convert.ToHexStringLower(digest) + gameId + service)[^16..];
    }

    string Setting(string name) => BuildSettings.Get(name, $"{env}");

    ServersNameModel[] HostsOf(ServerName name) => servicesDict.GetValueOrDefault(ServersList.ElementAtOrDefault((int)name) ?? "", []);

    ServersNameModel? CurrentHost(ServerName name) => HostsOf(name).FirstOrDefault(host => host.isCurrentUsing);

    bool Read(JsonMembers? answer)
    {
        if (answer?.Has("servers") != true) return false;

        servicesDict = [];
        var servers = answer.Object("servers");
        try
        {
            foreach (string service in servers.Names)
            {
                ServersNameModel[] hosts =
                [
                    .. new[] { "", "2", "3" }.Select(suffix => ServersNameModel.Read(servers.Object(service), suffix)),
                ];
                hosts.FirstOrDefault(host => host.IsValid)?.isCurrentUsing = true;
                servicesDict[service] = hosts;
            }

            return true;
        }
        catch (FormatException fault)
        {
            LogUtil.Log($"Exception parse init data.{fault.Message}");
            return false;
        }
    }

    public sealed record ServersNameModel(string host, string https_port, string port, string path, string schema)
    {
        public bool isCurrentUsing { get; set; }
        public bool IsValid => schema != "" && host != "";

        /// <summary>The port must include its colon, except for 443, which is omitted.</summary>
        public string GetURL()
        {
            string colonAndPort = https_port == "443" ? "" : https_port.Trim();
            return $"{schema}://{host}{colonAndPort}{path.Trim()}";
        }

        internal static ServersNameModel Read(JsonMembers service, string suffix) => new(
            service.Required<string>("host" + suffix), service.Required<string>("https_port" + suffix),
            service.Required<string>("port" + suffix), service.Required<string>("path" + suffix),
            service.Required<string>("schema" + suffix));
    }
}
