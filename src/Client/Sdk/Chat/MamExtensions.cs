using System.Xml.Linq;
using Net.Xmpp;

namespace Plorn.Chat;

/// <summary>Creates queries to the archive, including the service's own extensions of the protocol.</summary>
static class MamExtensions
{
    public static readonly XNamespace Replies = "urn:xmpp:mam:2:reply";
    public static readonly XNamespace Sticky = "urn:xmpp:toping_notice";

    /// <summary>Rooms with this prefix have their own archive. Everything else is in the player's archive.</summary>
    const string RoomPrefix = "reserved|";

    /// <summary>Creates a request for the page of a conversation before or after the given time.</summary>
    public static XElement CreateQueryArchiveIq(
        string with, DateTime timeStamp, bool afterTimeStamp, int count, string queryID, string stanzaID) =>
        ArchiveIq(with, queryID, stanzaID,
            Field(afterTimeStamp ? "start" : "end", timeStamp.ToString("yyyy-MM-ddTHH:mm:ss.fffZ")),
            Page(count, afterTimeStamp ? null : PagePart("before", "")));

    /// <summary>Creates a request for the page of a conversation before or after the given message.</summary>
    /// <param name="messageID">The message's id in the archive.</param>
    public static XElement CreateQueryArchiveIq(
        string with, string messageID, bool afterThisMessage, int count, string queryID, string stanzaID) =>
        ArchiveIq(with, queryID, stanzaID, time: null, Page(count, PagePart(afterThisMessage ? "after" : "before", messageID)));

    /// <summary>Creates a request for the replies to an archived message.</summary>
    public static XElement CreateQueryArchiveReply(
        string ownId, string with, string dbid, int offset, int count, string queryID, string stanzaID)
    {
        var query = new XElement(Replies + "query",
            new XAttribute("queryid", queryID),
            SubmitForm(Replies, Field("with", dbid)),
            Page(count, PagePart("offset", $"{offset}")));
        return WithAddresses(Stanza.Iq("get", stanzaID, query), HasOwnArchive(with) ? with : ownId, ownId);
    }

    public static XElement CreateQueryStickyAnnouncementIq(string with, string from, string stanzaId) =>
        WithAddresses(Stanza.Iq("get", stanzaId, new XElement(Sticky + "query")), with, from);

    static XElement ArchiveIq(string with, string queryID, string stanzaID, XElement? time, XElement page)
    {
        var form = SubmitForm(Ns.Archive, HasOwnArchive(with) ? null : Field("with", with), time);
        var iq = Stanza.Iq("set", stanzaID, new XElement(Ns.Archive + "query", new XAttribute("queryid", queryID), form, page));
        if (HasOwnArchive(with)) iq.SetAttributeValue("to", with);
        return iq;
    }

    static bool HasOwnArchive(string with) => with.StartsWith(RoomPrefix, StringComparison.Ordinal);

    static XElement WithAddresses(XElement iq, string to, string from)
    {
        iq.SetAttributeValue("to", to);
        iq.SetAttributeValue("from", from);
        return iq;
    }

    static XElement SubmitForm(XNamespace kind, params XElement?[] fields) => new(Ns.Form + "x",
        new XAttribute("type", "submit"),
        new XElement(Ns.Form + "field", new XAttribute("var", "FORM_TYPE"), new XAttribute("type", "hidden"),
            new XElement(Ns.Form + "value", kind.NamespaceName)),
        fields);

    static XElement Field(string name, string value) =>
        new(Ns.Form + "field", new XAttribute("var", name), new XElement(Ns.Form + "value", value));

    /// <param name="place">Start or end of the page; null for the first page.</param>
    static XElement Page(int count, XElement? place) => new(Ns.Page + "set", PagePart("max", $"{count}"), place);

    static XElement PagePart(string name, string value) => new(Ns.Page + name, value);
}
