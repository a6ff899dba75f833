using System.Net.Security;
using System.Text;
using System.Threading.Channels;
using System.Xml;
using System.Xml.Linq;
using Helper;
using Net.Common;

namespace Net.Xmpp;

/// <summary>
/// One end of a two-way stream of XML elements. Any thread may send, and sending never waits for the peer. Only one thread may read.
/// </summary>
public sealed class XmppStream : IDisposable
{
    /// <summary>In bytes. Genuine elements are much smaller.</summary>
    const int MaxElementSize = 1 << 20;

    /// <summary>Maximum nesting depth. Copying much deeper elements could overflow the stack.</summary>
    const int MaxDepth = 32;

    /// <summary>Limits a peer's distinct element and attribute names, as the class library keeps each as long as its namespace.</summary>
    const int MaxNames = 1000;

    /// <summary>If this many elements are waiting, the next send closes the stream, since the peer has probably stopped reading.</summary>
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
        transport = new LimitedStream(connection, MaxElementSize);
        sending = Task.Run(SendAll);
    }

    public bool IsEncrypted => transport.Inner is SslStream;

    /// <summary>
    /// Called for each element that is sent, or received by <see cref="ReadAll"/>. Elements received during the sign-in aren't reported.
    /// </summary>
    public Action<string, XElement>? Passing { get; set; }

    /// <summary>Opens the stream. Must be called again after encryption and after the sign-in.</summary>
    public void Open(string attributes) =>
        Post($"<?xml version='1.0'?><stream:stream xmlns='{Ns.Client}' xmlns:stream='{Ns.Streams}' version='1.0' {attributes}>");

    /// <summary>Waits until the peer has opened its stream.</summary>
    public async Task ReadOpening(CancellationToken limit)
    {
        // A new reader discards anything that an attacker may have injected before the encryption started.
        reader = XmlReader.Create(transport, settings);
        using var stop = limit.Register(Dispose);
        if (await reader.MoveToContentAsync() != XmlNodeType.Element || reader.LocalName != "stream")
            throw new IOException("The peer uses a different protocol.");
    }

    /// <summary>Returns the next element. Throws if the stream has ended.</summary>
    public async Task<XElement> Read(CancellationToken limit)
    {
        using var stop = limit.Register(Dispose);
        var element = await ReadElement() ?? throw new IOException("The peer has closed the stream.");
        Traffic.End();
        return element;
    }

    /// <summary>Passes on each element until either side ends the stream.</summary>
    public async Task ReadAll(Action<XElement> onElement)
    {
        try
        {
            while (await ReadElement() is { } element)
            {
                Passing?.Invoke("RECV", element);
                onElement(element);
                Traffic.End();
            }
        }
        catch (Exception error) when (IsStreamError(error))
        {
            if (!closed) Log.Warning($"Lost an XML stream: {error.Message}");
        }

        Dispose();
    }

    /// <summary>Does nothing on a closed stream.</summary>
    public void Send(XElement element)
    {
        if (closed) return;

        Passing?.Invoke("SEND", element);
        string text = element.ToString(SaveOptions.DisableFormatting);
        Traffic.Begin();
        Post(text);
    }

    /// <summary>Switches to encryption. Both sides must have agreed on it, and no element may be in transit.</summary>
    public async Task Encrypt(Func<SslStream, Task> authenticate)
    {
        var encrypted = new SslStream(transport.Inner);
        await authenticate(encrypted);
        transport = new LimitedStream(encrypted, MaxElementSize);
    }

    /// <summary>Sends everything that is queued and ends the stream, or drops the connection if that takes too long.</summary>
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

    /// <summary>Whether the exception means a broken link, an untrusted certificate or an invalid message.</summary>
    internal static bool IsStreamError(Exception error) =>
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
        catch (Exception error) when (IsStreamError(error))
        {
            Dispose();
        }
    }

    /// <summary>
    /// Returns null at the end of the stream. Unlike the class library's reader, it doesn't wait for the data after the element.
    /// </summary>
    async Task<XElement?> ReadElement()
    {
        transport.Allow(MaxElementSize);
        XElement? open = null;
        while (await Advance())
        {
            switch (reader!.NodeType)
            {
                case XmlNodeType.Element when reader.Depth > MaxDepth:
                    throw new IOException("The peer's elements are nested too deeply.");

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
        if (names.Add(reader!.LocalName) && names.Count > MaxNames)
            throw new IOException("The peer uses too many different names.");

        return XName.Get(reader.LocalName, reader.NamespaceURI);
    }
}
