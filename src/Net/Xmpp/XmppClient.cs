/*
 * Connects to an XMPP server and returns a stream that is ready for stanzas. SignIn fixes the
 * order: open, encrypt and reopen if offered, authenticate, reopen, bind an address and start a
 * session if required. Open returns the features offered at that stage, which decide the next
 * step. The helpers share only the stream and read their answers from it directly, so nothing else
 * may read until SignIn returns.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Xml.Linq;

namespace Net.Xmpp;

/// <param name="Address">name@domain.</param>
/// <param name="Password">Called at each sign-in, since the password may be a token that expires.</param>
public sealed record XmppAccount(string Address, Func<string> Password, string Host, int Port)
{
    public string Name => Address.Split('@')[0];
    public string Domain => Address.Split('@')[^1];
}

/// <summary>
/// Opens a stream and signs in. It encrypts if the server supports it. Unencrypted passwords are only sent to this machine.
/// </summary>
public static class XmppClient
{
    /// <summary>
    /// In order of preference: the first one that the server offers is used.
    /// </summary>
    static readonly (string Name, HashAlgorithmName Hash)[] scrams =
    [
        ("SCRAM-SHA-256", HashAlgorithmName.SHA256), ("SCRAM-SHA-1", HashAlgorithmName.SHA1),
    ];

    /// <exception cref="IOException">The server can't be reached or trusted, or refuses the sign-in.</exception>
    public static async Task<XmppStream> SignIn(XmppAccount account, CancellationToken limit)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        XmppStream? stream = null;
        try
        {
            await socket.ConnectAsync(account.Host, account.Port, limit);
            stream = new XmppStream(new NetworkStream(socket, ownsSocket: true));
            var features = await Open(stream, account, limit);
            if (features.Element(Ns.Tls + "starttls") != null)
            {
                await Encrypt(stream, account, limit);
                // Replaces the features read before the encryption, which could have been altered
                // on the way and may differ now.
                features = await Open(stream, account, limit);
            }

            // Checks the address actually connected to, not the configured host name.
            bool isPrivate = stream.IsEncrypted || IPAddress.IsLoopback(((IPEndPoint)socket.RemoteEndPoint!).Address);
            await Authenticate(stream, account, features, isPrivate, limit);
            features = await Open(stream, account, limit);

            await Ask(stream, new XElement(Ns.Bind + "bind"), limit);
            // Some servers require this extra step after binding; it is skipped if not offered or
            // marked as optional.
            if (features.Element(Ns.Session + "session") is { } session && session.Element(Ns.Session + "optional") == null)
                await Ask(stream, new XElement(Ns.Session + "session"), limit);
            return stream;
        }
        catch (Exception error)
        {
            // The stream is null if connecting failed, so the socket is disposed too. Disposing it
            // twice does no harm.
            stream?.Dispose();
            socket.Dispose();
            // Comes first because a timeout disposes the stream during a read, which can surface
            // as an unrelated error.
            if (limit.IsCancellationRequested) throw new IOException("The server doesn't answer.", error);
            if (XmppStream.IsStreamError(error) || error is FormatException)
                throw new IOException(error.Message, error);
            throw;
        }
    }

    static async Task<XElement> Open(XmppStream stream, XmppAccount account, CancellationToken limit)
    {
        stream.Open($"to='{account.Domain}'");
        await stream.ReadOpening(limit);
        return await stream.Read(limit);
    }

    static async Task Encrypt(XmppStream stream, XmppAccount account, CancellationToken limit)
    {
        stream.Send(new XElement(Ns.Tls + "starttls"));
        if ((await stream.Read(limit)).Name != Ns.Tls + "proceed")
            throw new IOException("The server offers encryption, but then refuses it.");

        // The certificate must match the account's domain, which may differ from the host
        // connected to.
        await stream.Encrypt(encrypted => encrypted.AuthenticateAsClientAsync(new() { TargetHost = account.Domain }, limit));
    }

    static async Task Authenticate(XmppStream stream, XmppAccount account, XElement features, bool isPrivate, CancellationToken limit)
    {
        string[] offered = [.. features.Descendants(Ns.Sasl + "mechanism").Select(mechanism => mechanism.Value)];
        // Without a match, Find returns a default tuple whose Name is null, hence the pattern.
        if (Array.Find(scrams, candidate => offered.Contains(candidate.Name)) is { Name: not null } scram)
            await AuthenticateScram(stream, account, scram.Name, scram.Hash, limit);
        else if (isPrivate && offered.Contains("PLAIN"))
            await AuthenticatePlain(stream, account, limit);
        else
            throw new IOException("The server offers no secure way to sign in.");
    }

    static async Task AuthenticatePlain(XmppStream stream, XmppAccount account, CancellationToken limit)
    {
        // PLAIN expects three parts separated by zero characters. The first, an identity to act
        // as, stays empty.
        stream.Send(FirstStep("PLAIN", $"\0{account.Name}\0{account.Password()}"));
        EnsureSuccess(await stream.Read(limit));
    }

    static async Task AuthenticateScram(
        XmppStream stream, XmppAccount account, string mechanism, HashAlgorithmName hash, CancellationToken limit)
    {
        // One object serves the whole exchange, since it keeps the nonce and the signature
        // expected from the server.
        var scram = new Scram(hash, account.Name, account.Password());
        stream.Send(FirstStep(mechanism, scram.First));
        var answer = await stream.Read(limit);
        if (answer.Name == Ns.Sasl + "challenge")
        {
            stream.Send(Step("response", scram.Respond(TextOf(answer))));
            answer = await stream.Read(limit);
        }

        // Must precede the signature check, so that a refusal is reported as such.
        EnsureSuccess(answer);
        if (!scram.VerifyServer(TextOf(answer)))
            throw new IOException("The server couldn't prove that it knows the account.");
    }

    /// <exception cref="IOException">The server has refused the sign-in.</exception>
    static void EnsureSuccess(XElement answer)
    {
        // The first child of a refusal names the reason, such as not-authorized.
        if (answer.Name != Ns.Sasl + "success")
            throw new IOException($"The sign-in failed: {answer.Elements().FirstOrDefault()?.Name.LocalName}");
    }

    static async Task Ask(XmppStream stream, XElement question, CancellationToken limit)
    {
        stream.Send(Stanza.Iq("set", Stanza.NewId(), question));
        if ((await stream.Read(limit)).Type != "result")
            throw new IOException($"The server refused the {question.Name.LocalName}.");
    }

    static XElement FirstStep(string mechanism, string text) => Step("auth", text, new XAttribute("mechanism", mechanism));

    static XElement Step(string name, string text, params object[] content) =>
        new(Ns.Sasl + name, content, Convert.ToBase64String(Encoding.UTF8.GetBytes(text)));

    /// <summary>
    /// Reverses Step. Invalid base64 throws a FormatException, which SignIn turns into an
    /// IOException.
    /// </summary>
    static string TextOf(XElement step) => Encoding.UTF8.GetString(Convert.FromBase64String(step.Value));
}
