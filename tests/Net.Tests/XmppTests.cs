/*
 * Tests the chat protocol from both sides: the limits of XmppStream on what it reads, and the
 * sign-in of XmppClient. The client meets a real Prosody server, the XmppServer of the program,
 * and a plain listener that plays a server with fixed text. EchoHost stands behind XmppServer,
 * admits one password and returns what it is sent. Network operations get a time limit, so that a
 * missing answer fails the test instead of blocking it.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using System.Xml.Linq;
using Net.Xmpp;
using Testing;

namespace Net.Tests;

public sealed class XmppTests : IDisposable
{
    readonly TempFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// Each case pairs an element with whether it may be read. The last two have equally many
    /// children and differ in the number of distinct names, so it is the names that are limited and
    /// not the children.
    /// </summary>
    public static TheoryData<string, bool> Elements => new()
    {
        { Nested(30), true },
        { Nested(100_000), false }, // Writing it out again would overflow the stack.
        { $"<a>{string.Concat(Enumerable.Repeat("<b/>", 5000))}</a>", true },
        { $"<a>{string.Concat(Enumerable.Range(0, 5000).Select(number => $"<b{number}/>"))}</a>",
        false }, // All these names would stay in memory forever.
    };

    static string Nested(int levels) => string.Concat(Enumerable.Repeat("<a>", levels)) + string.Concat(Enumerable.Repeat("</a>", levels));

    [Theory]
    [MemberData(nameof(Elements))]
    public async Task A_malicious_element_ends_the_stream(string element, bool isRead)
    {
        // The outer element stays open, as in a live connection, so the inner one has to be
        // returned at its own end tag. The opening must be read first.
        using var stream = new XmppStream(new MemoryStream(Encoding.UTF8.GetBytes($"<stream>{element}")));
        await stream.ReadOpening(TestContext.Current.CancellationToken);

        var read = await Record.ExceptionAsync(() => stream.Read(TestContext.Current.CancellationToken));

        Assert.Equal(isRead, read == null);
    }

    /// <summary>
    /// The case with the certificate uses the right password, so that only the certificate can be
    /// the reason for the refusal. Unencrypted sign-in is possible here because the server is on
    /// the same machine.
    /// </summary>
    [Theory]
    [InlineData(false, Prosody.Password, null)]
    [InlineData(false, "wrong", "The sign-in failed: not-authorized")]
    [InlineData(true, Prosody.Password, "certificate")] // self-signed
    public async Task A_real_server_accepts_the_right_password_but_is_refused_without_a_valid_certificate(
        bool isEncrypted, string password, string? problem)
    {
        Assert.SkipUnless(Prosody.IsInstalled, "./test fetches the server on Debian only.");
        using var server = new Prosody(["ann"], isEncrypted ? NewCertificate() : null);
        var account = new XmppAccount($"ann@{Prosody.Domain}", () => password, "127.0.0.1", server.Port);

        // A successful sign-in returns a stream, which is closed at once because only the outcome
        // matters.
        var failure = await Record.ExceptionAsync(async () => (await XmppClient.SignIn(account, TimeoutToken)).Dispose());

        if (problem == null)
            Assert.Null(failure);
        else
            Assert.Contains(problem, Assert.IsType<IOException>(failure).Message);
    }

    [Fact]
    public async Task No_password_is_sent_unencrypted_to_another_machine()
    {
        // Every loopback address counts as this machine, so one of its other addresses has to stand in for a remote host.
        var own = OwnAddresses()
            .FirstOrDefault(address => address.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(address));
        Assert.SkipWhen(own == null, "This machine only has the loopback address.");
        var listener = new TcpListener(own!, 0);
        listener.Start();
        var account = new XmppAccount("ann@chat", () => "secret", $"{own}", ((IPEndPoint)listener.LocalEndpoint).Port);
        // The task is not awaited yet: it has to wait for the client while the sign-in runs below.
        var serving = Serve(listener, "<mechanisms xmlns='urn:ietf:params:xml:ns:xmpp-sasl'><mechanism>PLAIN</mechanism></mechanisms>");

        await Assert.ThrowsAsync<IOException>(() => XmppClient.SignIn(account, TimeoutToken));

        // The task ends when the client closes its connection. The test looks for the element
        // because PLAIN sends the password in Base64, where the word itself wouldn't be found.
        Assert.DoesNotContain("<auth", await serving);
        listener.Stop();
    }

    [Fact]
    public async Task An_element_is_handed_over_when_it_ends_and_an_endless_one_ends_the_stream()
    {
        using var server = new XmppServer("chat", 0, new EchoHost());
        using var stream = await XmppClient.SignIn(new XmppAccount("ann@chat", () => "secret", "127.0.0.1", server.Port), TimeoutToken);
        // The text needs escaping and characters of several bytes, and the last child has a
        // foreign namespace. All of it must survive being written and read on both sides.
        var message = new XElement(Ns.Client + "message", new XAttribute("id", "1"), new XElement(Ns.Client + "body", "<b> & 你好 👋 "),
            new XElement("{urn:other}empty"));

        stream.Send(message);
        // The answer arrives while the stream is still open, so the server can't have waited for
        // more input.
        Assert.Equal($"{message}", $"{await stream.Read(TimeoutToken)}");

        // These three million characters exceed what the server accepts for one element. It ends
        // the stream instead of echoing them, and the client's next read fails.
        stream.Send(new XElement(Ns.Client + "message", new string('x', 3 << 20)));
        await Assert.ThrowsAsync<IOException>(() => stream.Read(TimeoutToken));
    }

    [Fact]
    public async Task A_client_with_a_wrong_password_is_refused()
    {
        using var server = new XmppServer("chat", 0, new EchoHost());

        await Assert.ThrowsAsync<IOException>(() =>
            XmppClient.SignIn(new XmppAccount("ann@chat", () => "guess", "127.0.0.1", server.Port), TimeoutToken));
    }

    /// <summary>
    /// Each use creates a new source, so the 20 seconds start afresh for each operation.
    /// </summary>
    static CancellationToken TimeoutToken => new CancellationTokenSource(TimeSpan.FromSeconds(20)).Token;

    static IPAddress[] OwnAddresses()
    {
        try
        {
            return Dns.GetHostAddresses(Dns.GetHostName());
        }
        catch (SocketException)
        {
            return []; // Not every machine can resolve its own name.
        }
    }

    /// <summary>Opens a stream, offers the given features, and returns everything that the client sends.</summary>
    static async Task<string> Serve(TcpListener listener, string features)
    {
        using var client = await listener.AcceptSocketAsync();
        // The features follow the opening at once, without waiting for the client to speak first.
        await client.SendAsync(Encoding.UTF8.GetBytes(
            "<stream:stream xmlns='jabber:client' xmlns:stream='http://etherx.jabber.org/streams'>"
            + $"<stream:features>{features}</stream:features>"));
        // The loop collects what arrives until the client closes, which is signalled by a count of
        // zero.
        byte[] heard = new byte[10_000];
        int length = 0;
        while (await client.ReceiveAsync(heard.AsMemory(length)) is > 0 and int count) length += count;
        return Encoding.UTF8.GetString(heard, 0, length);
    }

    string NewCertificate()
    {
        using var key = RSA.Create(2048);
        // The name matches the server's domain and the dates include today, so what the
        // certificate lacks is a trusted issuer.
        var request = new CertificateRequest($"CN={Prosody.Domain}", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        using var certificate = request.CreateSelfSigned(DateTimeOffset.Now.AddDays(-1), DateTimeOffset.Now.AddDays(1));
        // Key and certificate go into one file, whose path is returned for the server.
        File.WriteAllText(folder["server.pem"], key.ExportPkcs8PrivateKeyPem() + "\n" + certificate.ExportCertificatePem());
        return folder["server.pem"];
    }

    /// <summary>Sends every stanza back.</summary>
    sealed class EchoHost : IXmppHost
    {
        /// <summary>
        /// The name plays no role; only the password decides.
        /// </summary>
        public Task<bool> CanSignIn(string name, string password) => Task.FromResult(password == "secret");

        public IXmppGuest Welcome(string address, XmppStream stream) => new Guest(stream);

        sealed class Guest(XmppStream stream) : IXmppGuest
        {
            public void Handle(XElement stanza) => stream.Send(stanza);
            public void Leave() { }
        }
    }
}
