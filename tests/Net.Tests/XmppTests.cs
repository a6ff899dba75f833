using System.Xml.Linq;
using Net.Xmpp;
using Testing;

namespace Net.Tests;

public sealed class XmppTests
{
    [Fact]
    public async Task Try()
    {
        using var server = new Prosody(["gateway2|7|1", "b"]);
        using var stream = await XmppClient.SignIn(new($"gateway2|7|1@{Prosody.Domain}", () => Prosody.Password, "127.0.0.1", server.Port), default);
        stream.Send(Stanza.Iq("get", "x1", new XElement(Ns.Ping + "ping")));
        var answer = await stream.Read(default);
        Console.WriteLine(answer);
        Assert.Equal("result", answer.Type);
    }
}
