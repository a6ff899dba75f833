using System.Net;

namespace LocalServer;

/// <summary>Tells clients where the gateway is, and which key it uses.</summary>
sealed class EntranceFeature(World world, CdnFeature cdn)
{
    /// <summary>Values that are added to the reply, or replace others in it, such as a CDN or a maintenance window.</summary>
    public Dictionary<string, object> ReplyOverrides { get; } = [];

    [Route(LocalHost.EntrancePath)]
    public Dictionary<string, object> Reply(WebCall call)
    {
        var reply = new Dictionary<string, object>
        {
            ["gate_addr"] = world.Addresses.Gate,
            ["sign"] = world.Addresses.PublicKey,
            ["client_ip"] = $"{IPAddress.Loopback}",
            ["server_now_ts_millisecond"] = world.NowMilliseconds,
            ["min_compatible_version"] = "1.0.0",

            // Empty, so that the client uses the resources that it was shipped with. It logs an error if one of the last three is missing.
            ["cdn_url"] = "",
            ["res_version"] = "",
            ["remote_dyn_res_version"] = "",
            ["flag_debug"] = "",
            ["sdk_config"] = "",
        };
        if (cdn.Version is { Length: > 0 } version)
        {
            // The fourth part of flag_debug is the build number under which the client stores hot patches.
            reply["cdn_url"] = world.Addresses.Web + CdnFeature.Route;
            reply["res_version"] = version;
            reply["flag_debug"] = $"0.0.0.{version}";
        }

        foreach (var (key, value) in ReplyOverrides) reply[key] = value;
        return reply;
    }
}
