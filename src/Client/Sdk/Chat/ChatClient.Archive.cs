using System.Xml.Linq;
using Net.Xmpp;

namespace Plorn.Chat;

public sealed partial class ChatClient
{
    /// <summary>Results received so far, by query id.</summary>
    readonly Dictionary<string, Query> queries = [];

    int queryIDCounter = -1;
    StickyAnnounceMsg? sticky;

    delegate void Report(string with, ChatMessage[] messages, bool success, string error);

    /// <summary>Requests the page of messages before or after the given time.</summary>
    /// <param name="with">A room or the account of another player.</param>
    public void GetHistoryMessageByTimeStamp(string with, DateTime timeStamp, bool afterTimeStamp, int count) =>
        QueryArchive(
            with, handler.OnHistoryMessage,
            (queryId, id) => MamExtensions.CreateQueryArchiveIq(with, timeStamp, afterTimeStamp, count, queryId, id));

    /// <summary>Requests the page of messages before or after the given one.</summary>
    /// <param name="messageID">The message's <see cref="ChatMessage.historyId"/>.</param>
    public void GetHistoryMessage(string with, string messageID, bool afterThisMessage, int count) =>
        QueryArchive(
            with, handler.OnHistoryMessage,
            (queryId, id) => MamExtensions.CreateQueryArchiveIq(with, messageID, afterThisMessage, count, queryId, id));

    /// <summary>Requests the replies to a message.</summary>
    public void GetReferenceMessage(string with, string dbid, int offset, int count) => QueryArchive(
        with, handler.OnReferenceMessage,
        (queryId, id) => MamExtensions.CreateQueryArchiveReply(BareJID, with, dbid, offset, count, queryId, id));

    public void GetStickyAnnouncementMessage(string with) =>
        Ask(MamExtensions.CreateQueryStickyAnnouncementIq(with, BareJID, Stanza.NewId()), _ => ReportSticky(with));

    void QueryArchive(string with, Report report, Func<string, string, XElement> question)
    {
        string queryId = $"queryID{++queryIDCounter}";
        var query = queries[queryId] = new Query(with);
        Ask(question(queryId, Stanza.NewId()), answer =>
        {
            queries.Remove(queryId);
            report(with, answer.IsError ? [] : [.. query.Found], !answer.IsError, ErrorIn(answer));
        });
    }

    /// <summary>Called for each message from the archive. They arrive before the response to the query.</summary>
    void OnReceiveArchived(XElement stanza, XElement result)
    {
        string queryId = (string?)result.Attribute("queryid") ?? "";
        if (!queries.TryGetValue(queryId, out var query) || !IsArchiveOf(query.With, stanza.From)) return;

        var forwarded = result.Element(Ns.Forward + "forwarded");
        if (forwarded?.Element(Ns.Client + "message") is not { } archived) return;
        if (TimeOf(forwarded.Element(Ns.Delay + "delay")) is not { } time) return;
        if (Payload.Read((string?)archived.Element(Ns.Client + "body") ?? "null") is not { } payload) return;

        var message = ToRecord(archived, payload, time) with { id = stanza.Id ?? "", historyId = (string?)result.Attribute("id") };
        query.Found.Add(message);
        sessions?.Note(message);
    }

    /// <summary>Whether the sender owns the archive. Any player could send messages that look like archived ones.</summary>
    bool IsArchiveOf(string with, string? sender) =>
        string.IsNullOrEmpty(sender) || Stanza.IsSame(Stanza.Bare(sender), ChatAddress.IsRoom(with) ? with : BareJID);

    void OnReceiveStickyAnnouncementMessage(XElement stanza, XElement result)
    {
        bool exists = (string?)result.Element(result.Name.Namespace + "exist") == "true";
        var payload = exists ? Payload.Read((string?)result.Element(result.Name.Namespace + "body") ?? "null") : null;
        sticky = payload == null ? null : new(Stanza.Bare(stanza.From ?? ""), Stanza.Bare(stanza.To ?? ""), payload);
    }

    void ReportSticky(string with) => handler.OnStickyAnnouncementMessage(with, sticky, success: true, "");

    /// <summary>Returns the protocol's name for the error, "error" if it has none, or an empty string after a success.</summary>
    static string ErrorIn(XElement answer)
    {
        if (!answer.IsError) return "";

        var details = answer.Element(Ns.Client + "error")?.Elements();
        return details?.FirstOrDefault(detail => detail.Name.Namespace == Ns.Stanzas)?.Name.LocalName ?? "error";
    }

    sealed record Query(string With)
    {
        public List<ChatMessage> Found { get; } = [];
    }
}
