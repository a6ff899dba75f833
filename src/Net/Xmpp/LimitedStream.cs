/*
 * Passes data to and from a connection, but counts the bytes read against a budget that Allow
 * renews. XmppStream renews it before each element, which bounds how much a peer can send for one.
 * Synchronous reads and writes throw, and disposing this stream disposes the inner one.
 */
namespace Net.Xmpp;

/// <summary>A connection that refuses to read once the last allowed number of bytes is used up.</summary>
sealed class LimitedStream(Stream inner, int allowed) : Stream
{
    int left = allowed;

    public Stream Inner => inner;
    public bool IsAtEnd { get; private set; }

    public override bool CanRead => true;
    public override bool CanSeek => false;
    public override bool CanWrite => true;
    public override long Length => throw new NotSupportedException();
    public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }

    /// <summary>
    /// Replaces the budget instead of adding to it, so unused bytes don't accumulate.
    /// </summary>
    public void Allow(int bytes) => left = bytes;

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellationToken = default)
    {
        // The check precedes the read, so the last read may overshoot: with 10 left, a read of
        // 4,096 bytes succeeds, leaves -4,086, and the next one throws.
        if (left <= 0) throw new IOException("The peer sent an element of excessive length.");

        int count = await inner.ReadAsync(buffer, cancellationToken);
        left -= count;
        // Lets XmppStream tell a peer that has left from malformed XML.
        IsAtEnd = count == 0;
        return count;
    }

    public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default) =>
        inner.WriteAsync(buffer, cancellationToken);

    public override Task<int> ReadAsync(byte[] buffer, int offset, int count, CancellationToken cancellationToken) =>
        ReadAsync(buffer.AsMemory(offset, count), cancellationToken).AsTask();

    public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    public override void Flush() { }
    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
    public override void SetLength(long value) => throw new NotSupportedException();

    protected override void Dispose(bool disposing)
    {
        if (disposing) inner.Dispose();
        base.Dispose(disposing);
    }
}
