using System.Globalization;
using System.Text.Json;
using System.Xml.Linq;
using Net.Xmpp;

namespace LocalServer;

/// <summary>A chat message.</summary>
/// <param name="Time">In server milliseconds. It is unique among the saved messages of a conversation, because clients page through them by
/// time.</param>
/// <param name="Content">The XML elements of the message, as clients send them.</param>
sealed record ChatLine(long Time, long Speaker, string Id, string Content)
{
    /// <summary>A field that only notices have, in addition to the information about the speaker.</summary>
    const string NoticeField = "typ";

    /// <summary>The field with the number by which the speaker's client identifies the message.</summary>
    const string NumberField = "uniqueMessageID";

    static readonly XName[] parts = [Ns.Client + "body", Ns.Client + "refer_message", Ns.Client + "refer_character_id"];

    /// <summary>The <see cref="Time"/> of the first message in the thread that this one answers; empty if it isn't an answer.</summary>
    public string Answered { get; init; } = "";

    /// <summary>How many times neighbours answer it.</summary>
    public int Answers { get; init; }

    /// <summary>The neighbours who answer. They are chosen in advance, regardless of who is there later.</summary>
    public IReadOnlyList<long> AnsweredBy { get; init; } = [];

    /// <summary>The mood of the neighbours' answers.</summary>
    public Mood Mood { get; init; }

    /// <summary>Number of earlier answers by neighbours in this conversation.</summary>
    public int AnswersBefore { get; init; }

    /// <summary>True if nobody has said anything, but a new player is to be welcomed.</summary>
    public bool IsSilent => Content == "";

    /// <summary>The time in the chat's format, so that a message has the same one live and in the archive.</summary>
    public string Stamp =>
        DateTimeOffset.FromUnixTimeMilliseconds(Time).UtcDateTime.ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture);

    /// <summary>Returns the message as a listener gets it. In a room it is sent by the room, otherwise by the speaker.</summary>
    public XElement ToStanza(string talk, string to)
    {
        bool isRoom = ChatAddress.IsRoom(talk);
        return new XElement(Ns.Client + "message",
            new XAttribute("type", isRoom ? "groupchat" : "chat"),
            new XAttribute("id", Id),
            new XAttribute("from", isRoom ? $"{talk}/{ChatAddress.NameOf(Speaker)}" : ChatAddress.OfPlayer(Speaker)),
            new XAttribute("to", to),
            new XAttribute("dbid", Time),
            Answered == "" ? null : new XAttribute("tid", Answered),
            new XElement(Ns.Delay + "delay", new XAttribute("stamp", Stamp)),
            XElement.Parse($"<message xmlns='{Ns.Client}'>{Content}</message>").Elements());
    }

    /// <summary>Returns the content of a message as a player's client would send it.</summary>
    /// <param name="translations">The text in each language.</param>
    /// <param name="meta">Information about the speaker.</param>
    public static string Write(string text, Dictionary<string, string> translations, object meta)
    {
        string body = JsonSerializer.Serialize(new
        {
            payloadTypeInString = "text",
            payloadTypeInEnum = 0,
            meta = JsonSerializer.Serialize(meta),
            textPayloadValue = new
            {
                payloadTypeInString = "text",
                payloadTypeInEnum = 0,
                content = text,
                contentTranslated = translations,
            },
            source = "player",
        });
        return $"{new XElement(Ns.Client + "body", body)}";
    }

    /// <summary>Returns the elements that belong to a message. Clients could misinterpret others.</summary>
    public static IEnumerable<XElement> PartsOf(XElement stanza) => stanza.Elements().Where(element => parts.Contains(element.Name));

    /// <summary>Returns the content of a message as clients will read it; null if it isn't a valid message.</summary>
    public static Words? Read(XElement stanza)
    {
        try
        {
            var payload = JsonElement.Parse((string?)stanza.Element(Ns.Client + "body") ?? "null");
            var meta = JsonElement.Parse(TextIn(payload, "meta") ?? "null");
            var card = TextIn(meta, "chatServerPlayer") is { } packed ? JsonSerializer.Deserialize<SpeakerCard>(packed) : null;
            var files = PartsOf(stanza).SelectMany(part => SharedFiles.FindAddresses(part.Value));
            return new Words(meta.GetProperty("playerID").GetInt64(), WordsIn(payload), card, [.. files])
            {
                IsNotice = meta.TryGetProperty(NoticeField, out _),
                Number = NumberIn(meta),
            };
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException or KeyNotFoundException)
        {
            return null;
        }
    }

    static string WordsIn(JsonElement payload)
    {
        bool hasWords = payload.TryGetProperty("textPayloadValue", out var text) && text.ValueKind == JsonValueKind.Object;
        return hasWords ? TextIn(text, "content") ?? "" : "";
    }

    static string NumberIn(JsonElement meta)
    {
        bool hasNumber = meta.TryGetProperty(NumberField, out var number) && number.ValueKind == JsonValueKind.String;
        return hasNumber ? number.GetString()! : "";
    }

    static string? TextIn(JsonElement record, string name) => record.TryGetProperty(name, out var text) ? text.GetString() : null;
}

/// <param name="Speaker">The person whom the message names, which is what readers see.</param>
/// <param name="Files">Addresses of the files that readers' clients will download.</param>
sealed record Words(long Speaker, string Text, SpeakerCard? Card, string[] Files)
{
    /// <summary>Whether the message has the field that marks notices by the room itself.</summary>
    public bool IsNotice { get; init; }

    /// <summary>The number by which the speaker's client identifies the message; empty if there is none.</summary>
    public string Number { get; init; } = "";
}

/// <summary>Information about the speaker for readers on other servers, who can't look them up.</summary>
sealed record SpeakerCard(long playerID, string? playerName, string? uniNickName, string? customHead, int kingWarOfficial);
