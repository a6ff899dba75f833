using System.Net.Security;
using System.Text;
using System.Threading.Channels;
using System.Xml;
using System.Xml.Linq;
using Helper;
using Net.Common;

namespace Net.Xmpp;

/// <summary>
/// One end of an XML stream: elements both ways over one connection. Any thread may send, and none waits for the peer; only one may read.
/// </summary>
public sealed class XmppStream : IDisposable
{
    /// <summary>In bytes. Nobody writes a line of this length, so whoever sends a longer element means harm.</summary>
    const int LongestElement = 1 << 20;

    /// <summary>No program nests its elements so far, and whoever reads deeper ones runs out of stack.</summary>
    const int MostLevels = 32;

    /// <summary>The names of elements and attributes. The class library never forgets one, so nobody may go on inventing them.</summary>
    const int MostNames = 1000;

    /// <summary>A peer that leaves this many elements unread has stopped reading.</summary>
    const int MaxBacklog = 1000;

    static readonly XmlReaderSettings settings = new()
    {
        Async = true,
        ConformanceLevel = ConformanceLevel.Fragment,
        DtdProcessing = DtdProcessing.Prohibit,
        XmlResolver = null,
        IgnoreComments = true,
        IgnoreProcessingInstructions = true,
        IgnoreWhitespace = true,
    };

    readonly Channel<string> outbox = Channel.CreateBounded<string>(new BoundedChannelOptions(MaxBacklog) { SingleReader = true });
    readonly HashSet<string> names = [];
    readonly Task sending;
    LimitedStream transport;
    XmlReader? reader;
    volatile bool closed;

    public XmppStream(Stream connection)
    {
        transport = new LimitedStream(connection, LongestElement);
        sending = Task.Run(SendAll);
    }

    public bool IsEncrypted => transport.Inner is SslStream;

    /// <summary>
    /// Hears of every element that is sent or handed over by <see cref="ReadAll"/>, so never of a sign-in that was read before.
    /// </summary>
    public Action<string, XElement>? Passing { get; set; }

    /// <summary>Begins the stream, and again after encryption and sign-in.</summary>
    public void Open(string attributes) =>
        Post($"<?xml version='1.0'?><stream:stream xmlns='{Ns.Client}' xmlns:stream='{Ns.Streams}' version='1.0' {attributes}>");

    /// <summary>Waits until the peer has begun its stream.</summary>
    public async Task ReadOpening(CancellationToken limit)
    {
        // What an eavesdropper may have sent ahead of the encryption goes with the old reader.
        reader = XmlReader.Create(transport, settings);
        using var stop = limit.Register(Dispose);
        if (await reader.MoveToContentAsync() != XmlNodeType.Element || reader.LocalName != "stream")
            throw new IOException("The peer speaks another protocol.");
    }

    /// <summary>The next element; throws when there is none.</summary>
    public async Task<XElement> Read(CancellationToken limit)
    {
        using var stop = limit.Register(Dispose);
        var element = await ReadElement() ?? throw new IOException("The peer has ended the stream.");
        Traffic.End();
        return element;
    }

    /// <summary>Hands over each element until the stream ends, from whichever side.</summary>
    public async Task ReadAll(Action<XElement> take)
    {
        try
        {
            while (await ReadElement() is { } element)
            {
                Passing?.Invoke("RECV", element);
                take(element);
                Traffic.End();
            }
        }
        catch (Exception error) when (IsLost(error))
        {
            if (!closed) Log.Warning($"Lost an XML stream: {error.Message}");
        }

        Dispose();
    }

    /// <summary>On a closed stream it does nothing.</summary>
    public void Send(XElement element)
    {
        if (closed) return;

        Passing?.Invoke("SEND", element);
        string text = element.ToString(SaveOptions.DisableFormatting);
        Traffic.Begin();
        Post(text);
    }

    /// <summary>Goes on encrypted. Both sides have agreed on it, and nothing is under way.</summary>
    public async Task Encrypt(Func<SslStream, Task> authenticate)
    {
        var encrypted = new SslStream(transport.Inner);
        await authenticate(encrypted);
        transport = new LimitedStream(encrypted, LongestElement);
    }

    /// <summary>Says goodbye once everything has left, or drops it when that takes too long.</summary>
    public async Task Close(TimeSpan patience)
    {
        Post("</stream:stream>");
        outbox.Writer.TryComplete();
        await Task.WhenAny(sending, Task.Delay(patience));
        Dispose();
    }

    public void Dispose()
    {
        closed = true;
        outbox.Writer.TryComplete();
        transport.Dispose();
    }

    /// <summary>What a cut cable, a foreign certificate or a peer that talks nonsense throws.</summary>
    internal static bool IsLost(Exception error) =>
        NetHelper.IsLinkFailure(error) || error is XmlException or System.Security.Authentication.AuthenticationException;

    void Post(string text)
    {
        if (!outbox.Writer.TryWrite(text)) Dispose();
    }

    async Task SendAll()
    {
        try
        {
            await foreach (string text in outbox.Reader.ReadAllAsync())
                await transport.WriteAsync(Encoding.UTF8.GetBytes(text));
        }
        catch (Exception error) when (IsLost(error))
        {
            Dispose();
        }
    }

    /// <summary>
    /// Null at the end of the stream. Unlike the class library's reader it doesn't wait for what comes after the element.
    /// </summary>
    async Task<XElement?> ReadElement()
    {
        transport.Allow(LongestElement);
        XElement? open = null;
        while (await Advance())
        {
            switch (reader!.NodeType)
            {
                case XmlNodeType.Element when reader.Depth > MostLevels:
                    throw new IOException("The peer nests its elements too far.");

                case XmlNodeType.Element:
                    bool isWhole = reader.IsEmptyElement;
                    var element = ReadTag();
                    open?.Add(element);
                    if (!isWhole)
                        open = element;
                    else if (open == null)
                        return element;
                    break;

                case XmlNodeType.Text or XmlNodeType.CDATA or XmlNodeType.SignificantWhitespace:
                    open?.Add(new XText(await reader.GetValueAsync()));
                    break;

                case XmlNodeType.EndElement when open == null:
                    return null;

                case XmlNodeType.EndElement when open.Parent == null:
                    return open;

                case XmlNodeType.EndElement:
                    open = open.Parent;
                    break;
            }
        }

        return null;
    }

    async Task<bool> Advance()
    {
        try
        {
            return await reader!.ReadAsync();
        }
        catch (XmlException) when (transport.IsAtEnd)
        {
            // The peer left without closing the outer element.
            return false;
        }
    }

    XElement ReadTag()
    {
        var element = new XElement(ReadName());
        while (reader!.MoveToNextAttribute())
        {
            if (reader.NamespaceURI != XNamespace.Xmlns.NamespaceName)
                element.SetAttributeValue(ReadName(), reader.Value);
        }

        reader.MoveToElement();
        return element;
    }

    XName ReadName()
    {
        if (names.Add(reader!.LocalName) && names.Count > MostNames)
            throw new IOException("The peer goes on inventing names.");

        return XName.Get(reader.LocalName, reader.NamespaceURI);
    }
}
