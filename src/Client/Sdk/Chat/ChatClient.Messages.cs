using System.Xml.Linq;
using Net.Xmpp;
using static Plorn.V3SDKManager;

namespace Plorn.Chat;

public sealed partial class ChatClient
{
    const string Muted = "405";

    /// <summary>Sends a message. Without a connection, this fails immediately, but the message remains in its conversation.</summary>
    /// <returns>The id that identifies the message if it is refused or, in a room, echoed.</returns>
    /// <param name="meta">JSON data of the game about the sender.</param>
    /// <param name="answered">The message that this is a reply to.</param>
    public string SendMessage(string to, MsgType messageType, PayloadValueBase payloadValue, string meta, ChatMessage? answered = null)
    {
        var message = CreateChatMessage(to, messageType, PayloadHelper.CreatePayload(payloadValue, meta)) with
        {
            tid = answered == null ? null : ThreadOf(answered),
            referPayload = answered?.payload,
        };
        sessions?.Note(message);
        if (!IsOnline)
        {
            handler.OnSendMessageFailed(message, "NetWorkOffLine");
            return message.id;
        }

        Send(ToStanza(message));
        handler.OnSendMessageComplete(message);
        return message.id;
    }

    /// <summary>Returns the id of the first message in the thread.</summary>
    static string? ThreadOf(ChatMessage answered) => answered.tid is null or "" or "0" ? answered.dbid : answered.tid;

    /// <summary>Creates a message from this account without sending it.</summary>
    public ChatMessage CreateChatMessage(string to, MsgType messageType, Payload payload) => new()
    {
        id = Stanza.NewId(),
        from = BareJID,
        to = to,
        payload = payload,
        messageType = messageType,
        timeStamp = GameTime.UtcTicks,
    };

    XElement ToStanza(ChatMessage message) => new(Ns.Client + "message",
        new XAttribute("type", message.messageType == MsgType.PeerToPeer ? "chat" : "groupchat"),
        new XAttribute("bundle_id", Foundation.BundleIdentifier()),
        new XAttribute("to", message.to),
        new XAttribute("from", message.from),
        new XAttribute("dbid", ""),
        string.IsNullOrEmpty(message.tid) ? null : new XAttribute("tid", message.tid),
        new XAttribute("id", message.id),
        new XElement(Ns.Client + "body", message.payload!.ToJson()),
        new XElement(Ns.Client + "refer_message", message.referPayload?.ToJson()),
        new XElement(Ns.Client + "refer_character_id", SenderIdOf(message.referPayload)));

    static string SenderIdOf(Payload? payload) => JsonMembers.Of(payload?.meta)?.Text("playerID") ?? "";

    void OnReceiveStanza(XElement stanza)
    {
        connection.OnReceived(stanza.Id);
        switch (stanza.Name.LocalName)
        {
            case "presence": OnReceivePresence(stanza); break;
            case "message": OnReceiveMessage(stanza); break;
            case "iq": OnReceiveIq(stanza); break;
        }

        // Players can choose the ids of their messages, so these don't count as answers.
        bool isPlayers = stanza.Name.LocalName == "message" && ChatAddress.IsFromPlayer(stanza.From);
        if (isPlayers || stanza.Id is not { } id) return;

        if (stanzaCallbacks.Remove(id, out var answered))
            answered(stanza);
        else if (id == "topping_notice_changed")
            ReportSticky(stanza.From ?? "");
    }

    /// <summary>Answers a request from the server. Only pings and notices about the block list are supported.</summary>
    void OnReceiveIq(XElement iq)
    {
        if (iq.Type is not ("get" or "set")) return;

        bool isKnown = iq.Element(Ns.Ping + "ping") != null || iq.Element(Ns.Privacy + "query") != null;
        Send(isKnown ? iq.ToResult() : iq.ToError("service-unavailable"));
    }

    void OnReceiveMessage(XElement stanza)
    {
        if (stanza.IsError)
            OnRefused(stanza);
        else if (stanza.Element(MamExtensions.Sticky + "result") is { } sticky && !ChatAddress.IsFromPlayer(stanza.From))
            OnReceiveStickyAnnouncementMessage(stanza, sticky);
        else if ((stanza.Element(Ns.Archive + "result") ?? stanza.Element(MamExtensions.Replies + "result")) is { } result)
            OnReceiveArchived(stanza, result);
        else if (stanza.Element(Ns.Client + "body") is { } body)
            OnReceiveNewMessage(stanza, body.Value);
        else if (stanza.Type == "groupchat" && stanza.From is { } room && !room.Contains("mailgroup"))
            sessions?.AddRoom(Stanza.Bare(room));
    }

    void OnReceiveNewMessage(XElement stanza, string body)
    {
        if (Payload.Read(body) is not { } payload) return;

        // Ignore commands from players. Otherwise they could make others enter rooms or fetch letters.
        bool isCommand = payload.payloadTypeInEnum is PayloadType.ChatType or PayloadType.MailType;
        if (isCommand && ChatAddress.IsFromPlayer(stanza.From)) return;

        switch (payload.payloadTypeInEnum)
        {
            case PayloadType.ChatType:
                V3SDKManager.Instance.FireEvent("Plorn.ChatUI.Notification", body);
                break;

            case PayloadType.MailType:
                FireMailEvent(payload);
                break;

            default:
                var message = ToRecord(stanza, payload, TimeOf(stanza.Element(Ns.Delay + "delay")) ?? GameTime.UtcTicks);
                handler.OnReceiveMessage(message);
                sessions?.Note(message);
                break;
        }
    }

    static void FireMailEvent(Payload payload)
    {
        var manager = V3SDKManager.Instance;
        var news = payload.mailAnnouncePayloadValue;
        switch (news?.message_type)
        {
            case MailAnnouncePayloadValue.NewMailToUser: manager.FireEvent(V3EventType.RefreshMail, payload); break;
            case MailAnnouncePayloadValue.GroupMemberLeave: manager.FireEvent(V3EventType.GroupMemberLeave, payload); break;
            case MailAnnouncePayloadValue.GroupMemberAdd: manager.FireEvent(V3EventType.GroupMemberAdd, payload); break;
            case MailAnnouncePayloadValue.NewMailToGroup:
                manager.FireEvent(V3EventType.NewMailToGroup, [new[] { news.need_copy_mail_group_id, news.need_copy_mail_group_type }]);
                break;
        }
    }

    /// <summary>Called when the service has refused a message. Only its id identifies the message.</summary>
    void OnRefused(XElement stanza)
    {
        var error = stanza.Element(Ns.Client + "error");
        string text = (string?)error?.Element(Ns.Stanzas + "text") ?? "";
        var message = ToRecord(stanza, Payload.Read((string?)stanza.Element(Ns.Client + "body") ?? "null"), GameTime.UtcTicks);
        if ((string?)error?.Attribute("code") == Muted)
            handler.OnSendMessageFailedWithMute(message, (string?)error.Element(error.Name.Namespace + "text") ?? text, error);
        handler.OnSendMessageFailedWithError(message, error);
        handler.OnSendMessageFailed(message, text);
    }

    static ChatMessage ToRecord(XElement stanza, Payload? payload, long time) => new()
    {
        id = stanza.Id ?? "",
        from = Stanza.Bare(stanza.From ?? ""),
        to = Stanza.Bare(stanza.To ?? ""),
        dbid = (string?)stanza.Attribute("dbid") ?? "",
        tid = (string?)stanza.Attribute("tid"),
        payload = payload,
        referPayload = QuotedMessageIn(stanza),
        messageType = stanza.Type switch
        {
            "chat" => MsgType.PeerToPeer,
            "groupchat" => MsgType.PeerToGroup,
            "error" => MsgType.Error,
            _ => MsgType.Invalid,
        },
        timeStamp = time,
    };

    /// <summary>Returns the contents of the message that this is a reply to, or null if it isn't a reply.</summary>
    static Payload? QuotedMessageIn(XElement stanza)
    {
        string? answered = (string?)stanza.Element(Ns.Client + "refer_message");
        return string.IsNullOrEmpty(answered) ? null : Payload.Read(answered);
    }

    /// <summary>Returns the time at which the service received a message, in UTC ticks; null if it isn't specified.</summary>
    static long? TimeOf(XElement? delay) =>
        DateTimeOffset.TryParse((string?)delay?.Attribute("stamp"), out var time) ? time.UtcTicks : null;
}
