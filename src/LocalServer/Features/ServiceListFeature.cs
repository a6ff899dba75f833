namespace LocalServer;

/// <summary>Tells the client where the platform's services are: all of them are on this server. The client's log isn't collected.</summary>
sealed class ServiceListFeature(World world)
{
    const string CollectorRoot = "/plorn/Collector";

    [Route("/batchlocate")]
    public object Locate(WebCall call) => new
    {
        servers = new Dictionary<string, object>
        {
            ["auth2"] = HostsOf(SignInFeature.AuthRoot),
            ["gateway2"] = HostsOf(SignInFeature.GatewayRoot),
            ["collector"] = HostsOf(CollectorRoot),
            ["mailserver"] = HostsOf(MailServiceFeature.Root),
            ["pay2"] = HostsOf(PayFeature.Root),
            ["translate"] = HostsOf(TranslationFeature.Root),
            ["fileserver"] = HostsOf(FileFeature.Root),
            ["message"] = HostsOf(MessageServiceFeature.Root),
            [LocalHost.ChatDomain] = ChatHost(),
        },
    };

    [Route($"{CollectorRoot}/sdklog/config")]
    public object LogConfig(WebCall call) => new { info = new { enable_log_collect = false } };

    // The client doesn't put a colon before the port, so the port is part of the host.
    Dictionary<string, string> HostsOf(string path)
    {
        var root = new Uri(world.Addresses.Web);
        return Host(root.Scheme, root.Authority, "", root.AbsolutePath + path);
    }

    Dictionary<string, string> ChatHost() =>
        world.Addresses.Chat.Split(':') is [var host, var port] ? Host("tcp", host, port, "") : Host("", "", "", "");

    /// <summary>The client also expects the members for a second and third host.</summary>
    static Dictionary<string, string> Host(string schema, string host, string port, string path)
    {
        string[] members = ["host", "https_port", "port", "path", "schema"];
        string[] endings = ["", "2", "3"];
        var hosts = endings.SelectMany(ending => members.Select(member => member + ending)).ToDictionary(member => member, _ => "");
        hosts["schema"] = schema;
        hosts["host"] = host;
        hosts["https_port"] = port;
        hosts["path"] = path;
        return hosts;
    }
}
