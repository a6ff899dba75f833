/*
 * Drives the TCP client against a bare listener, so that a test decides which bytes arrive, how
 * they are split and when the connection breaks. Accept starts the client and takes its socket;
 * Open also answers the key exchange and waits for the connected callback. After that, a frame is
 * a four-byte length and an encrypted body. Both directions start their key streams from the same
 * key, and the frames have to be sent in the order in which Frame made them. The handler records
 * what the client reports.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Net.Tcp.Client;

namespace Net.Tests;

/// <summary>Tests the client against a server that the test scripts byte by byte.</summary>
public class FaultyServerTests : SocketTest
{
    static readonly byte[] Key = RandomBytes(16, seed: 7);

    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly AesEncryptor encryptor = new(Key, Key);
    readonly RecordingHandler ear = new();
    readonly TCPClient client;
    Socket peer = null!;
    NetworkStream wire = null!;

    public FaultyServerTests()
    {
        client = TCPClient.Create(ear);
        client.SetPack(new SkelnPack());
        listener.Start();
        // Clean-ups run in the order of registration, so the client closes before the listener and
        // before the sockets that Accept adds later.
        Finally(client.Close);
        Finally(listener.Dispose);
    }

    /// <summary>
    /// The system picks the port when the listener starts, so this has to be read while the
    /// listener is running.
    /// </summary>
    int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    [Fact]
    public void Frames_arrive_complete_however_the_bytes_are_split()
    {
        byte[][] bodies = [RandomBytes(5), RandomBytes(10_000, 1), RandomBytes(4092, 2), [], RandomBytes(1, 3)];
        Accept();

        // The first frame follows directly after the key.
        wire.Write([.. KeyReply(), .. Frame(bodies[0])]);
        // Pieces of three bytes cut through lengths and bodies alike, and can join the end of one
        // frame to the start of the next. SelectMany encrypts the bodies in order, as the key
        // stream requires.
        foreach (byte[] piece in bodies[1..].SelectMany(Frame).Chunk(3)) wire.Write(piece);

        Assert.All(bodies, body => Assert.Equal(body, ear.Next()));
    }

    [Fact]
    public void A_frame_of_the_maximum_size_works_in_both_directions()
    {
        Open();
        byte[] body = RandomBytes(NetHelper.MaxFrameSize);
        // One frame serves both directions, because it is the first on each and both key streams
        // begin with the same key and counter.
        byte[] frame = Frame(body);

        wire.Write(frame);
        ear.Connection.Send(body);

        Assert.True(ear.Next().AsSpan().SequenceEqual(body));
        Assert.True(Read(frame.Length).AsSpan().SequenceEqual(frame));
    }

    [Theory]
    [InlineData(-1)]
    [InlineData(int.MinValue)]
    [InlineData(NetHelper.MaxFrameSize + 1)]
    [InlineData(int.MaxValue)]
    public void A_frame_of_impossible_length_closes_the_connection_before_memory_is_allocated(int length)
    {
        Open();
        long before = GC.GetTotalAllocatedBytes();

        // A valid frame comes first, to show that it is still delivered although the length behind
        // it ends the connection.
        wire.Write([.. Frame([1, 2, 3, 4]), .. NetHelper.ToBytes(length)]);

        ear.Await(RecordingHandler.Ended);
        Assert.Equal([1, 2, 3, 4], ear.Next());
        Assert.True(GC.GetTotalAllocatedBytes() - before < 32 << 20);
        // Reading zero bytes means that the client has closed its side.
        Assert.Equal(0, wire.Read(new byte[1]));
    }

    [Theory]
    [InlineData("closes at once")]
    [InlineData("resets at once")]
    [InlineData("closes in the middle of its key")]
    [InlineData("sends 15 bytes")]
    [InlineData("announces a huge key")]
    [InlineData("announces a negative key")]
    [InlineData("says nothing")]
    public void The_connection_attempt_is_reported_as_failed_when_the_server(string fault)
    {
        // Only the silent server gets the short timeout, since nothing else would end that
        // attempt.
        Accept(timeout: fault == "says nothing" ? 1 : 60);

        // The full reply has 20 bytes, four for the length and 16 for the key, so this stops after
        // six bytes of the key.
        if (fault == "closes in the middle of its key") wire.Write(KeyReply()[..10]);
        if (fault == "sends 15 bytes") wire.Write([.. NetHelper.ToBytes(15), .. new byte[15]]);
        if (fault == "announces a huge key") wire.Write(NetHelper.ToBytes(int.MaxValue));
        if (fault == "announces a negative key") wire.Write(NetHelper.ToBytes(-16));
        if (fault.StartsWith("closes") || fault.StartsWith("resets")) Cut(reset: fault.StartsWith("resets"));

        ear.Await(RecordingHandler.Failed);
        Assert.False(client.Running);
        AssertNoThreadsLeft();
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(2, true)]
    [InlineData(50, false)]
    [InlineData(50, true)]
    public void A_broken_connection_ends_once_and_delivers_no_partial_frame(int bytesOfFrame, bool reset)
    {
        Open();
        // The whole frame has 104 bytes. Two bytes end inside its length and 50 inside its body,
        // while zero is a break between frames.
        wire.Write(Frame(RandomBytes(100))[..bytesOfFrame]);

        Cut(reset);
        ear.Await(RecordingHandler.Ended);
        AssertNoThreadsLeft();
        // Using a connection that has already ended must neither throw nor add another callback.
        ear.Connection.Send([1]);
        ear.Connection.Close();

        Assert.Equal(RecordingHandler.Ended, ear.Events);
        Assert.Equal(0, ear.Waiting);
        Assert.False(client.Running);
    }

    [Fact]
    public void A_closed_port_fails_the_attempt_or_throws_when_blocking()
    {
        // The port is read before the listener stops, because the system's choice can't be queried
        // afterwards.
        int port = Port;
        listener.Stop();

        // A blocking attempt throws to its caller, whereas the default one below reports the
        // failure through the handler.
        Assert.Throws<SocketException>(() => client.Connect("127.0.0.1", port, PublicKey, async: false, 0, timeout: 30));
        Assert.False(client.Running);

        client.Connect("127.0.0.1", port, PublicKey, timeout: 30);
        ear.Await(RecordingHandler.Failed);
    }

    [Fact]
    public void A_private_key_is_refused_and_not_repeated()
    {
        var error = Assert.Throws<ArgumentException>(() => client.Connect("127.0.0.1", Port, PrivateKey, timeout: 1));

        // Modulus is an element of the key's XML, so finding it in the message would mean that the
        // key was quoted.
        Assert.DoesNotContain("Modulus", error.Message);
    }

    [Fact]
    public void A_replaced_attempt_closes_its_socket_silently()
    {
        Accept();
        // The reply is dropped, but making it reads the client's key from the socket. Without
        // that, the poll below would find unread data instead of the end of the stream.
        KeyReply();
        var stale = wire;

        Open();

        // Readable with nothing available means that the other side has closed.
        Assert.True(stale.Socket.Poll(TimeSpan.FromSeconds(30), SelectMode.SelectRead) && stale.Socket.Available == 0);
        client.Close();
        AssertNoThreadsLeft();
        // The first attempt must leave no trace: a second initialize or a failed callback would
        // change this text.
        Assert.Equal(RecordingHandler.Ended, ear.Events);
    }

    [Fact]
    public void A_slow_reader_holds_up_no_sender_and_gets_every_frame_in_order()
    {
        const int Senders = 2, Frames = 2000, Size = 8000;
        Open();

        // Sends far more than the system buffers while the server doesn't read yet.
        Parallel.For(0, Senders, sender =>
        {
            for (int i = 0; i < Frames; i++)
                ear.Connection.Send([(byte)sender, .. NetHelper.ToBytes(i), .. new byte[Size - 5]]);
        });

        var decryptor = new AesDecryptor(Key, Key);
        int[] next = new int[Senders];
        for (int i = 0; i < Senders * Frames; i++)
        {
            Assert.Equal(Size, NetHelper.ToInt32(Read(4), 0));
            // Decrypting in order of arrival only works if the client encrypts frames in the order
            // in which it sends them. The two senders may interleave freely, but the counter of
            // each must rise by one.
            byte[] body = decryptor.Decrypt(Read(Size));
            Assert.Equal(next[body[0]]++, NetHelper.ToInt32(body, 1));
        }
    }

    [Fact]
    public void A_reader_that_has_stopped_is_dropped_before_memory_runs_out()
    {
        Open();
        byte[] body = new byte[16 << 20];

        // This offers 320 MiB that the server never reads. The client has to give up the
        // connection, and Send must not throw meanwhile.
        for (int i = 0; i < 20; i++) ear.Connection.Send(body);

        ear.Await(RecordingHandler.Ended);
    }

    void Accept(int timeout = 60)
    {
        // The attempt runs in the background, so this same thread can go on to accept it.
        client.Connect("127.0.0.1", Port, PublicKey, timeout);
        peer = listener.AcceptSocket();
        // Without this, the system could merge small writes and undo the splitting that a test
        // relies on.
        peer.NoDelay = true;
        wire = new NetworkStream(peer) { ReadTimeout = 30_000 };
        // The delegate is bound to the current socket, so it is still disposed when a second call
        // replaces the field.
        Finally(peer.Dispose);
    }

    void Open()
    {
        Accept();
        wire.Write(KeyReply());
        ear.Await(RecordingHandler.Opened);
    }

    /// <summary>Reads the client's key with the class library alone, and returns the answer.</summary>
    byte[] KeyReply()
    {
        using var rsa = RSA.Create();
        rsa.FromXmlString(PrivateKey);
        byte[] clientKey = rsa.Decrypt(Read(BitConverter.ToInt32(Read(4))), RSAEncryptionPadding.OaepSHA1);
        using var aes = Aes.Create();
        aes.Key = clientKey;
        // The answer is the server's key in counter mode, with the client's key as both key and
        // first counter. As it fills just one block, encrypting that counter once gives the whole
        // mask.
        return [16, 0, 0, 0, .. aes.EncryptEcb(clientKey, PaddingMode.None).Zip(Key, (mask, plain) => (byte)(mask ^ plain))];
    }

    /// <summary>
    /// Each call advances the key stream, so a frame that is made but not sent would garble those
    /// after it.
    /// </summary>
    byte[] Frame(byte[] body) => [.. NetHelper.ToBytes(body.Length), .. encryptor.Encrypt(body)];

    byte[] Read(int count)
    {
        byte[] bytes = new byte[count];
        wire.ReadExactly(bytes);
        return bytes;
    }

    void Cut(bool reset)
    {
        // A linger time of zero makes closing send a reset instead of an orderly end.
        if (reset) peer.LingerState = new LingerOption(true, 0);
        peer.Dispose();
    }
}
