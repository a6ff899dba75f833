using System.Xml.Linq;
using Net.Xmpp;

namespace Client.Tests;

/// <summary>A chat service that accepts every login and lets the test decide what it answers and sends.</summary>
sealed class ScriptedPeer : IXmppHost, IXmppGuest, IDisposable
{
    readonly XmppServer server;
    XmppStream stream = null!;

    public ScriptedPeer() => server = new XmppServer(Domain, 0, this);

    public static string Domain => LocalServer.ChatAddress.Domain;

    public XmppAccount Account => new(LocalServer.ChatAddress.OfPlayer(100_001), () => "token", "127.0.0.1", server.Port);

    /// <summary>Returns the answer to a stanza from the client. Requests without one get an empty result.</summary>
    public Func<XElement, XElement[]> Answer { get; set; } = _ => [];

    public void Send(XElement stanza) => stream.Send(stanza);

    public void Dispose() => server.Dispose();

    Task<bool> IXmppHost.CanSignIn(string name, string password) => Task.FromResult(true);

    IXmppGuest IXmppHost.Welcome(string address, XmppStream opened)
    {
        stream = opened;
        return this;
    }

    void IXmppGuest.Handle(XElement stanza)
    {
        var answers = Answer(stanza);
        foreach (var answer in answers) Send(answer);
        if (answers is [] && stanza.Type is "get" or "set") Send(stanza.ToResult());
    }

    void IXmppGuest.Leave() { }
}
