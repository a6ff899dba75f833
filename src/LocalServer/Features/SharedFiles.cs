using System.Text.Json;
using System.Text.Json.Serialization;

namespace LocalServer;

/// <summary>
/// Finds the files in what players show each other. They have to be checked, because the client of every reader downloads them.
/// </summary>
static class SharedFiles
{
    /// <summary>Members whose texts are addresses, either directly or by language.</summary>
    static readonly string[] addressMembers = ["mediaUrl", "mediaUrlTranslated", "customHead"];

    /// <summary>Letters may also contain numbers that are written as words, such as NaN.</summary>
    static readonly JsonSerializerOptions letterFormat = new() { NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals };

    /// <summary>Clients put texts inside other texts, but never this deep.</summary>
    const int MaxNesting = 8;

    /// <summary>Clients read JSON up to this depth, so files must be found there, too.</summary>
    static readonly JsonDocumentOptions clientDepth = new() { MaxDepth = Skeln.MiniJSON.MaxDepth };

    /// <summary>Returns the addresses of all files in a post or a chat message, at any depth.</summary>
    /// <exception cref="InvalidOperationException">A text contains half a surrogate pair, or too many texts are inside each
    /// other.</exception>
    public static IEnumerable<string> FindAddresses(string json) => FindAddresses(json, wrappings: 0);

    static IEnumerable<string> FindAddresses(string json, int wrappings)
    {
        if (wrappings > MaxNesting) throw new InvalidOperationException("Too many texts are inside each other.");

        return FindAddresses(Parse(json), wrappings);
    }

    static IEnumerable<string> FindAddresses(JsonElement content, int wrappings) => content.ValueKind switch
    {
        JsonValueKind.Array => content.EnumerateArray().SelectMany(element => FindAddresses(element, wrappings)),
        JsonValueKind.Object => content.EnumerateObject().SelectMany(member => FindAddresses(member, wrappings)),
        JsonValueKind.String when content.GetString()!.TrimStart() is ['{' or '[', ..] packed => FindAddresses(packed, wrappings + 1),
        _ => [],
    };

    static IEnumerable<string> FindAddresses(JsonProperty member, int wrappings) => member.Name switch
    {
        "m_Head" => FindAddresses(Unpack<MailHead>(member.Value), wrappings),
        "m_Content" => FindAddresses(Unpack<MailModules>(member.Value), wrappings),
        _ when addressMembers.Contains(member.Name) => TextsIn(member.Value).Where(address => address != ""),
        _ => FindAddresses(member.Value, wrappings),
    };

    static IEnumerable<string> TextsIn(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.String => [value.GetString()!],
        JsonValueKind.Object => value.EnumerateObject().SelectMany(member => TextsIn(member.Value)),
        JsonValueKind.Array => value.EnumerateArray().SelectMany(TextsIn),
        _ => [],
    };

    /// <summary>Returns an undefined element for text that is invalid or nested too deeply.</summary>
    static JsonElement Parse(string text)
    {
        try
        {
            return JsonElement.Parse(text, clientDepth);
        }
        catch (JsonException)
        {
            return default;
        }
    }

    /// <summary>Decodes a part of a shared letter, which is an encoded message in Base64.</summary>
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
