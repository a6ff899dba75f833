using System.Xml.Linq;

namespace Net.Xmpp;

/// <summary>The elements that are exchanged: message, presence and iq. An iq is a request whose answer has the same id.</summary>
public static class Stanza
{
    /// <summary>A unique id of 22 characters.</summary>
    public static string NewId() => Convert.ToBase64String(Guid.NewGuid().ToByteArray())[..22];

    public static XElement Iq(string type, string id, params object?[] content) =>
        new(Ns.Client + "iq", new XAttribute("type", type), new XAttribute("id", id), content);

    /// <summary>The answer that reports success, addressed to the sender of the request.</summary>
    public static XElement ToResult(this XElement request, params object?[] content) => ToAnswer(request, "result", content);

    /// <param name="condition">The protocol's name for the error, such as "forbidden".</param>
    public static XElement ToError(this XElement request, string condition, string text = "", int code = 0) => ToAnswer(request, "error",
        new XElement(Ns.Client + "error",
            new XAttribute("type", "cancel"),
            code == 0 ? null : new XAttribute("code", code),
            new XElement(Ns.Stanzas + condition),
            text == "" ? null : new XElement(Ns.Stanzas + "text", text)));

    /// <summary>The address without the part after the slash, which is the resource or the nick in a room.</summary>
    public static string Bare(string address) => address.Split('/', 2)[0];

    public static string Nick(string address) => address.Split('/', 2) is [_, var nick] ? nick : "";

    /// <summary>Ignores case, because some servers return addresses in lower case.</summary>
    public static bool IsSame(string? address, string? other) => string.Equals(address, other, StringComparison.OrdinalIgnoreCase);

    extension(XElement stanza)
    {
        public string? Id => (string?)stanza.Attribute("id");
        public string? Type => (string?)stanza.Attribute("type");
        public string? From => (string?)stanza.Attribute("from");
        public string? To => (string?)stanza.Attribute("to");
        public bool IsError => stanza.Type == "error";
    }

    static XElement ToAnswer(XElement request, string type, params object?[] content) => new(request.Name,
        new XAttribute("type", type),
        request.Attribute("id"),
        request.To is { } to ? new XAttribute("from", to) : null,
        request.From is { } from ? new XAttribute("to", from) : null,
        content);
}
