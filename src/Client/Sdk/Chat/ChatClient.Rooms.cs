/*
 * Enters and leaves chat rooms and queries or changes their members and titles through XMPP
 * stanzas. Entering, leaving and listing go through Ask, so their results arrive later, when
 * OnReceiveStanza gets a stanza with the same id; title and role changes are only sent. The stored
 * passwords link the parts: entering adds one, leaving removes it, and OnReceivePresence needs it
 * to re-enter a room that reports this player as gone.
 */
using System.Xml.Linq;
using Net.Xmpp;

namespace Plorn.Chat;

public sealed partial class ChatClient
{
    /// <summary>Passwords by room, for rejoining automatically.</summary>
    readonly Dictionary<string, string> roomPasswords = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Doesn't request the latest messages from the room, since they are in the archive.</summary>
    public void EnterMucRoom(string roomID, string password)
    {
        roomPasswords.TryAdd(roomID, password);
        Enter(roomID, password, handler.OnEnterMucRoom, InternalChatHandler.ChatHandlerOnEnterMucRoom);
    }

    public void LeaveMucRoom(string roomID)
    {
        // Forgotten before the request goes out, so that an unavailable presence without the
        // request's id can't make OnReceivePresence enter the room again.
        roomPasswords.Remove(roomID);
        Ask(PresenceIn(roomID, "unavailable"),
            _ => ReportResult(handler.OnLeaveMucRoom, InternalChatHandler.ChatHandlerOnLeaveMucRoom, roomID, success: true, error: ""));
    }

    public void GetMucRoomMember(string roomID)
    {
        var item = new XElement(Ns.RoomAdmin + "item", new XAttribute("affiliation", "member"));
        var question = Stanza.Iq("get", Stanza.NewId(), new XElement(Ns.RoomAdmin + "query", item));
        question.SetAttributeValue("to", roomID);
        Ask(question, answer =>
        {
            var members = answer.Descendants(Ns.RoomAdmin + "item").Select(ToMember);
            handler.OnGetMucRoomMember(roomID, [.. members], !answer.IsError, ErrorIn(answer));
        });
    }

    /// <summary>
    /// A subject without a body marks a title change rather than a chat message. No callback is
    /// registered, so an error reply ends up in OnRefused like that of any message.
    /// </summary>
    public void ChangeMucRoomTitle(string roomID, string title) => Send(new XElement(Ns.Client + "message",
        new XAttribute("type", "groupchat"),
        new XAttribute("id", Stanza.NewId()),
        new XAttribute("to", roomID),
        new XElement(Ns.Client + "subject", title)));

    /// <param name="role">The role in the protocol: "moderator", "participant", "visitor" or "none", which removes the member.</param>
    public void ChangeRoleOfMucRoomMember(string roomID, string memberNickName, string role)
    {
        var item = new XElement(Ns.RoomAdmin + "item", new XAttribute("nick", memberNickName), new XAttribute("role", role));
        var request = Stanza.Iq("set", Stanza.NewId(), new XElement(Ns.RoomAdmin + "query", item));
        request.SetAttributeValue("to", roomID);
        Send(request);
    }

    static MucRoomMemberInfo ToMember(XElement item)
    {
        // Missing attributes become empty strings, so the record holds no nulls.
        string Value(string name) => (string?)item.Attribute(name) ?? "";
        return new(Value("jid"), Value("nick"), Value("affiliation"), Value("role"));
    }

    void OnReceivePresence(XElement presence)
    {
        // OnReceiveStanza calls this before it removes the callback, so an answer to Enter or
        // LeaveMucRoom is still recognizable by its id and is left to that callback.
        bool isAnswer = presence.Id is { } id && stanzaCallbacks.ContainsKey(id);
        if (isAnswer || presence.Type != "unavailable" || presence.From is not { } from) return;

        // For a room, the sender is "room/nickname": the bare part is the key for the password,
        // and the nickname tells whether this player is gone or someone else.
        string sender = Stanza.Bare(from);
        if (Stanza.IsSame(sender, BareJID))
            SendPresence();
        else if (Stanza.IsSame(Stanza.Nick(from), account?.Name) && roomPasswords.TryGetValue(sender, out string? password))
            Enter(sender, password, handler.OnReEnterMucRoom, InternalChatHandler.ChatHandlerOnReEnterMucRoom);
    }

    /// <param name="callback">Gets the room, whether it could be entered, and the error.</param>
    /// <param name="eventName">Event to fire with the same arguments.</param>
    void Enter(string room, string password, Action<string, bool, string> callback, string eventName)
    {
        // A presence without a type means available, which together with the element below
        // requests entry.
        var presence = PresenceIn(room, null);
        presence.Add(new XElement(Ns.Room + "x",
            new XElement(Ns.Room + "password", password),
            new XElement(Ns.Room + "history", new XAttribute("maxchars", 0))));
        // Relies on the room repeating the id of this presence in its answer.
        Ask(presence, answer => ReportResult(callback, eventName, room, !answer.IsError, ErrorIn(answer)));
    }

    /// <summary>Members of a room always use their account name as nickname.</summary>
    XElement PresenceIn(string room, string? type) => new(Ns.Client + "presence",
        type == null ? null : new XAttribute("type", type),
        new XAttribute("id", Stanza.NewId()),
        new XAttribute("to", $"{room}/{account?.Name}"));

    static void ReportResult(Action<string, bool, string> callback, string eventName, string room, bool success, string error)
    {
        callback(room, success, error);
        V3SDKManager.Instance.FireEvent(eventName, room, success, error);
    }
}
