using System.Collections.Concurrent;
using System.Text.Json;
using System.Xml.Linq;
using Net.Xmpp;

namespace Client.Tests;

/// <summary>Another chat user, with or without a room. Speaks the protocol directly, without a game behind it.</summary>
sealed class ChatUser : IDisposable
{
    readonly XmppAccount account;
    readonly XmppStream stream;
    readonly BlockingCollection<XElement> heard = [];
    readonly string? room;
    int said;

    public ChatUser(XmppAccount account, string? room = null)
    {
        this.account = account;
        this.room = room;
        stream = Task.Run(() => XmppClient.SignIn(account, default)).Result;
        _ = Task.Run(() => stream.ReadAll(heard.Add));
        stream.Send(new XElement(Ns.Client + "presence"));
        if (room == null) return;

        string id = Stanza.NewId();
        stream.Send(new XElement(
            Ns.Client + "presence", new XAttribute("id", id), new XAttribute("to", $"{room}/{account.Name}"), new XElement(Ns.Room + "x")));
        Next(stanza => stanza.Id == id);
    }

    long PlayerId => long.Parse(account.Name.Split('|')[^1]);

    /// <summary>
    /// Sends a message in the game's format. Returns its unique id once the room has repeated it or, for a private message, the server
    /// has passed it on.
    /// </summary>
    public string Say(string text, string? to = null)
    {
        string id = Stanza.NewId(), uniqueId = $"{PlayerId}_{++said}";
        string meta = JsonSerializer.Serialize(new { playerID = PlayerId, uniqueMessageID = uniqueId });
        string body = JsonSerializer.Serialize(new { payloadTypeInEnum = 0, meta, textPayloadValue = new { content = text } });
        stream.Send(new XElement(Ns.Client + "message", new XAttribute("id", id), new XAttribute("to", to
            ?? room!), new XAttribute("type", to == null ? "groupchat" : "chat"),
            new XElement(Ns.Client + "body", body)));
        if (to == null)
            Next(stanza => stanza.Id == id);
        else
            Ask(Stanza.Iq("get", Stanza.NewId(), new XElement(Ns.Ping + "ping")), account.Domain);
        return uniqueId;
    }

    public XElement Ask(XElement iq, string to)
    {
        iq.SetAttributeValue("to", to);
        stream.Send(iq);
        return Next(stanza => stanza.Id == iq.Id);
    }

    /// <summary>Waits for the next stanza that matches, and drops those before it.</summary>
    public XElement Next(Predicate<XElement> fits)
    {
        while (heard.TryTake(out var stanza, TimeSpan.FromSeconds(20)))
            if (fits(stanza)) return stanza;

        throw new TimeoutException("No further message arrived.");
    }

    public void Dispose() => stream.Dispose();
}
