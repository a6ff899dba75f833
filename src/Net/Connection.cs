using System.Buffers;
using System.Net;
using Crypto;

namespace Net.Common;

/// <summary>
/// The common part of TCP and UDP connections after the key exchange: frames, ciphers, and notifying the handler once of each step.
/// </summary>
public abstract class Connection : IConnection
{
    const int FrameIndexCount = 31;

    readonly Lock life = new();
    readonly Action<IConnection> onClose;
    readonly AesEncryptor encryptor;
    readonly AesDecryptor decryptor;
    readonly byte cccFlag;
    int sendIndex;
    int receiveIndex;
    volatile bool running;
    bool closed;

    private protected Connection(
        IPEndPoint peer, byte[] key, IPack pack, byte cccFlag, IHandlerMessage handler, Action<IConnection> onClose)
    {
        EndPoint = peer;
        Pack = pack;
        Handler = handler;
        encryptor = new AesEncryptor(key, key);
        decryptor = new AesDecryptor(key, key);
        this.cccFlag = cccFlag;
        this.onClose = onClose;
    }

    public IHandlerMessage? Handler { get; private set; }
    public bool Running => running;
    public IPEndPoint EndPoint { get; }
    public IPack Pack { get; }

    private protected FrameBuffer Received { get; } = new();

    public void Initialize()
    {
        lock (life)
        {
            if (running || closed) return;

            running = true;
            try
            {
                Handler?.HandleInitialize(this);
                Handler?.HandleConnected(true);
            }
            catch (Exception error)
            {
                CloseWithError(error);
                return;
            }
        }

        StartReceiving();
    }

    public abstract void Send(ReadOnlySpan<byte> buffer);

    public void Close()
    {
        lock (life)
        {
            if (closed) return;

            var receiver = running ? Handler : null;
            closed = true;
            running = false;
            Handler = null;
            CloseTransport();
            onClose(this);
            receiver?.HandleDisconnected();
            receiver?.HandleClose();
        }
    }

    private protected virtual void StartReceiving() { }

    private protected virtual void CloseTransport() { }

    /// <summary>Frames must be sent in the order in which they are encoded, so call this under the lock that also queues them.</summary>
    private protected void WriteFrame(ReadOnlySpan<byte> body, IBufferWriter<byte> into)
    {
        Traffic.Begin();
        Pack.Encode(body, encryptor, sendIndex, cccFlag, into);
        sendIndex = (sendIndex + 1) % FrameIndexCount;
    }

    /// <summary>Passes complete frames to the handler. A bad frame or an exception in the handler closes the connection.</summary>
    private protected void DeliverFrames()
    {
        try
        {
            while (running && Received.TryTake(out var frame))
            {
                byte[] body = Pack.Decode(frame.Array!, frame.Offset, frame.Count, decryptor, receiveIndex);
                receiveIndex = (receiveIndex + 1) % FrameIndexCount;
                Handler?.Handle(body);
                Traffic.End();
            }
        }
        catch (Exception error)
        {
            CloseWithError(error);
        }
    }

    void CloseWithError(Exception error)
    {
        Log.Error($"Closing the connection to {EndPoint}: {error}");
        Close();
    }
}
