using System.Text.Json;
using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>What players show each other may name files, and the program of every reader fetches them.</summary>
static class SharedFiles
{
    /// <summary>The members whose texts are addresses, alone or by language.</summary>
    static readonly string[] addresses = ["mediaUrl", "mediaUrlTranslated", "customHead"];

    /// <summary>A letter may also hold numbers that are written as words, such as NaN.</summary>
    static readonly JsonSerializerOptions letterFormat = new() { NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals };

    /// <summary>The game's own programs pack one text into another three times.</summary>
    const int MostWrappings = 8;

    /// <summary>The addresses of all files in a post or a line, however deep they are packed in.</summary>
    /// <exception cref="InvalidOperationException">A text holds half a letter, or one text the next without end.</exception>
    public static IEnumerable<string> In(string json) => In(json, wrappings: 0);

    static IEnumerable<string> In(string json, int wrappings)
    {
        if (wrappings > MostWrappings) throw new InvalidOperationException("It is packed too often.");

        return In(Parse(json), wrappings);
    }

    static IEnumerable<string> In(JsonElement content, int wrappings) => content.ValueKind switch
    {
        JsonValueKind.Array => content.EnumerateArray().SelectMany(element => In(element, wrappings)),
        JsonValueKind.Object => content.EnumerateObject().SelectMany(member => In(member, wrappings)),
        JsonValueKind.String when content.GetString()!.TrimStart() is ['{' or '[', ..] packed => In(packed, wrappings + 1),
        _ => [],
    };

    static IEnumerable<string> In(JsonProperty member, int wrappings) => member.Name switch
    {
        "m_Head" => In(Unpack<MailHead>(member.Value), wrappings),
        "m_Content" => In(Unpack<MailModules>(member.Value), wrappings),
        _ when addresses.Contains(member.Name) => TextsIn(member.Value).Where(address => address != ""),
        _ => In(member.Value, wrappings),
    };

    static IEnumerable<string> TextsIn(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.String => [value.GetString()!],
        JsonValueKind.Object => value.EnumerateObject().SelectMany(member => TextsIn(member.Value)),
        JsonValueKind.Array => value.EnumerateArray().SelectMany(TextsIn),
        _ => [],
    };

    /// <summary>What can't be read here, clients can't read either.</summary>
    static JsonElement Parse(string text)
    {
        try
        {
            return JsonElement.Parse(text);
        }
        catch (JsonException)
        {
            return default;
        }
    }

    /// <summary>A part of a shared letter, which travels as Base64 of its encoding.</summary>
    static JsonElement Unpack<T>(JsonElement part) where T : IMessage, new()
    {
        try
        {
            return JsonSerializer.SerializeToElement(Messages.Parse<T>(part.GetBytesFromBase64()), letterFormat);
        }
        catch (Exception fault) when (fault is FormatException
            or JsonException or InvalidOperationException or InvalidProtocolBufferException)
        {
            return default;
        }
    }
}
