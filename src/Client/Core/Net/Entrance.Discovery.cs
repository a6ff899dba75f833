using JsonObject = System.Collections.Generic.Dictionary<string, object?>;

namespace Skeln;

// An indirect way to find an entrance: the environment service lists the name services, and these return its address. The game doesn't use
// it: the boot only calls EntranceReq.
public sealed partial class Entrance
{
    const string EveUrlPrefKey = "Entrance_EntranceEveURL";
    const int MaxAttempts = 3;

    /// <summary>Address of the entrance from the last discovery, or else the configured one.</summary>
    public static string? EntranceEveUrl => KeyStore.GetString(EveUrlPrefKey) is { Length: > 0 } found ? found : AppInfo.EntranceUrl;

    /// <summary>Like <see cref="EntranceReq"/>, but looks for another entrance if the known one doesn't respond.</summary>
    public static async Task EveEntranceReq()
    {
        NeedDoEntranceReq = false;
        for (int attempt = 1; ; attempt++)
        {
            if (await RequestWeb($"{EntranceEveUrl}?{EntranceQuery}") is { } reply)
            {
                OnEntranceAck(reply);
                return;
            }

            if (attempt == MaxAttempts || await Discover() is not { } found) break;

            KeyStore.Set(EveUrlPrefKey, found);
        }

        NeedDoEntranceReq = true;
    }

    static async Task<string?> Discover()
    {
        if (await RequestWeb($"{AppInfo.EveUrl}?{AppInfo.ClientID}") is not { } environments) return null;
        if (ParseObject(environments, "OnEveAck. json content error; ") is not { } entries) return null;

        var nameServices = entries.Values.OfType<JsonObject>()
            .Where(entry => MiniJSON.SafeGetString(entry, "env") == "gold")
            .Select(entry => MiniJSON.SafeGetString(entry.GetValueOrDefault("servers") as JsonObject, "name"))
            .Where(name => name != "")
            .ToList();
        if (nameServices.Count == 0) D.Error("OnEveAck. No Server");

        foreach (string nameService in nameServices)
        {
            if (await RequestWeb($"{nameService}/locate?{AppInfo.ClientID}&service=gateway") is { } located)
                return ConfigUrl(ParseObject(located, "OnNameAck json content error:"));
        }

        return null;
    }

    static string? ConfigUrl(JsonObject? located)
    {
        string Part(string name) => MiniJSON.SafeGetString(located, name);

        string[] needed = ["schema", "host", "https_port", "path"];
        if (located == null || !needed.All(located.ContainsKey) || !Part("schema").Contains("https"))
            return null;

        string path = Part("path") == "" ? "" : "/" + Part("path");
        return $"https://{Part("host")}:{Part("https_port")}{path}/client/config";
    }

    static JsonObject? ParseObject(string json, string complaint)
    {
        var parsed = MiniJSON.Deserialize(json) as JsonObject;
        if (parsed == null) D.Error(complaint + json);
        return parsed;
    }
}
