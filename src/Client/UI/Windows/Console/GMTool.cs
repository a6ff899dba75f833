using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

/// <summary>Logs all messages to and from the game server, without secrets, while this is switched on in the console.</summary>
public static class GMTool
{
    static readonly string[] secrets = ["token", "password", "secret", "signature", "key", "username", "cinfo"];

    static readonly JsonSerializerOptions redactedOptions = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        NumberHandling = System.Text.Json.Serialization.JsonNumberHandling.AllowNamedFloatingPointLiterals,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver().WithAddedModifier(RemoveSecrets),
    };

    public static bool isOpenNetMsgInfo { get => MessageMgr.Trace != null; set => MessageMgr.Trace = value ? Trace : null; }

    static void Trace(string direction, IMessage message)
    {
        // A login may contain the device id as the character's name.
        string content = JsonSerializer.Serialize(message, message.GetType(), redactedOptions).Replace(SDK.I.Udid, "");
        Log.Info($"{direction} {message.GetType().Name} {content}");
    }

    static void RemoveSecrets(JsonTypeInfo type)
    {
        foreach (var member in type.Properties)
        {
            if (secrets.Any(secret => member.Name.Contains(secret, StringComparison.OrdinalIgnoreCase)))
                member.ShouldSerialize = (_, _) => false;
        }
    }
}
