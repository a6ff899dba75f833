using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Xml.Linq;
using Net.Xmpp;

namespace LocalServer;

/// <summary>Something that was said.</summary>
/// <param name="Time">In server milliseconds. No two lines of a talk share it, because clients page through them by time.</param>
/// <param name="Content">The elements that the speaker's program sent, as they came.</param>
sealed record ChatLine(long Time, long Speaker, string Id, string Content)
{
    /// <summary>The number of the line that this one answers.</summary>
    public string Answered { get; init; } = "";

    /// <summary>How many neighbours take it up, and how.</summary>
    public int Answers { get; init; }

    /// <inheritdoc cref="Answers"/>
    public Mood Mood { get; init; }

    /// <summary>How many answers this talk has had, so that none follows itself.</summary>
    public int AnswersBefore { get; init; }

    /// <summary>Nobody has said it: a player has come, and is welcomed.</summary>
    public bool IsSilent => Content == "";

    /// <summary>Its time as the chat writes it, so that a line has the same one live and in the archive.</summary>
    public string Stamp => DateTimeOffset.FromUnixTimeMilliseconds(Time).UtcDateTime.ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture);

    /// <summary>As it reaches a listener. Of two, only one other can hear it; in a room it comes from the room.</summary>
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

    /// <summary>Words as a program would send them.</summary>
    /// <param name="translations">By language.</param>
    /// <param name="meta">What is said of the speaker.</param>
    public static string Write(string text, Dictionary<string, string> translations, object meta)
    {
        string body = JsonSerializer.Serialize(new
        {
            payloadTypeInString = "text",
            payloadTypeInEnum = 0,
            meta = JsonSerializer.Serialize(meta),
            textPayloadValue = new { payloadTypeInString = "text", payloadTypeInEnum = 0, content = text, contentTranslated = translations },
            source = "player",
        });
        return $"{new XElement(Ns.Client + "body", body)}";
    }

    /// <summary>Whom a line names as its speaker, which is what readers see, and its words. 0 and nothing for what is no line.</summary>
    public static (long Speaker, string Text) Read(XElement stanza)
    {
        try
        {
            var payload = JsonNode.Parse((string?)stanza.Element(Ns.Client + "body") ?? "null");
            var meta = JsonNode.Parse((string?)payload?["meta"] ?? "null");
            return ((long?)meta?["playerID"] ?? 0, (string?)payload?["textPayloadValue"]?["content"] ?? "");
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException)
        {
            return (0, "");
        }
    }
}
