using System.Globalization;
using System.Text.Json;
using System.Xml.Linq;
using Net.Xmpp;

namespace LocalServer;

/// <summary>Something that was said.</summary>
/// <param name="Time">In server milliseconds. No two lines of a talk share it, because clients page through them by time.</param>
/// <param name="Content">What the speaker's program sent, as it came.</param>
sealed record ChatLine(long Time, long Speaker, string Id, string Content)
{
    /// <summary>Only notices have this field besides what a line says of its speaker.</summary>
    const string NoticeMark = "typ";

    /// <summary>The field with the number by which the speaker's program knows the line.</summary>
    const string NumberMark = "uniqueMessageID";

    static readonly XName[] parts = [Ns.Client + "body", Ns.Client + "refer_message", Ns.Client + "refer_character_id"];

    /// <summary>The number of the line that this one answers.</summary>
    public string Answered { get; init; } = "";

    /// <summary>How many answers neighbours give to it.</summary>
    public int Answers { get; init; }

    /// <summary>The neighbours who give the answers, whoever is there by then.</summary>
    public IReadOnlyList<long> AnsweredBy { get; init; } = [];

    /// <summary>What the neighbours' answers are like.</summary>
    public Mood Mood { get; init; }

    /// <summary>How many answers this talk has had, so that none follows itself.</summary>
    public int AnswersBefore { get; init; }

    /// <summary>Nobody has said it: a player has come, and is welcomed.</summary>
    public bool IsSilent => Content == "";

    /// <summary>Its time as the chat writes it, so that a line has the same one live and in the archive.</summary>
    public string Stamp =>
        DateTimeOffset.FromUnixTimeMilliseconds(Time).UtcDateTime.ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture);

    /// <summary>The line as it reaches a listener. In a room it comes from the room, else from its speaker.</summary>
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

    /// <summary>The content of a line as a player's program would send it.</summary>
    /// <param name="translations">The text in each language.</param>
    /// <param name="meta">What is said of the speaker.</param>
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

    /// <summary>What belongs to a line. Clients would take any other element for something else.</summary>
    public static IEnumerable<XElement> PartsOf(XElement stanza) => stanza.Elements().Where(element => parts.Contains(element.Name));

    /// <summary>What a line says, as clients will read it; null for what is no line.</summary>
    public static Words? Read(XElement stanza)
    {
        try
        {
            var payload = JsonElement.Parse((string?)stanza.Element(Ns.Client + "body") ?? "null");
            var meta = JsonElement.Parse(TextIn(payload, "meta") ?? "null");
            var card = TextIn(meta, "chatServerPlayer") is { } packed ? JsonSerializer.Deserialize<SpeakerCard>(packed) : null;
            var files = PartsOf(stanza).SelectMany(part => SharedFiles.In(part.Value));
            return new Words(meta.GetProperty("playerID").GetInt64(), WordsIn(payload), card, [.. files])
            {
                IsNotice = meta.TryGetProperty(NoticeMark, out _),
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
        bool hasNumber = meta.TryGetProperty(NumberMark, out var number) && number.ValueKind == JsonValueKind.String;
        return hasNumber ? number.GetString()! : "";
    }

    static string? TextIn(JsonElement record, string name) => record.TryGetProperty(name, out var text) ? text.GetString() : null;
}

/// <param name="Speaker">Whom the line names, which is what readers see.</param>
/// <param name="Files">The addresses that readers will fetch.</param>
sealed record Words(long Speaker, string Text, SpeakerCard? Card, string[] Files)
{
    /// <summary>Clients show it as the room's own.</summary>
    public bool IsNotice { get; init; }

    /// <summary>The number by which the speaker's program knows the line; empty when it gives none.</summary>
    public string Number { get; init; } = "";
}

/// <summary>What the speaker says of himself to readers of other servers, who can't look him up.</summary>
sealed record SpeakerCard(long playerID, string? playerName, string? uniNickName, string? customHead, int kingWarOfficial);
