/*
 * Runs the TCP and UDP servers on the loopback address with real clients, and tests the Kcp layer
 * alone on a simulated line. Start has to come first, since it creates the server and the table of
 * sessions and the clients need its port. Sessions are served by Echo handlers, which are
 * collected so that a test can inspect the server's side as well. Connect waits until a client is
 * open, while Begin only starts it.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Net.Tcp.Client;
using Net.Tcp.Server;
using Net.Udp.Client;
using Net.Udp.Common;
using Net.Udp.Server;

namespace Net.Tests;

public class ServerTests : SocketTest
{
    readonly ConcurrentQueue<Echo> served = [];
    ServerHandler table = null!;
    NetServer server = null!;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Two_clients_get_their_own_frames_back_and_a_stop_ends_both(bool udp)
    {
        Start(udp);
        RecordingHandler[] ears = [Connect(udp), Connect(udp)];

        // The frame index wraps around in between, and one frame needs many datagrams.
        byte[] Body(int client, int i) => RandomBytes(i == 20 ? 100_000 : i + 1, seed: client * 100 + i);
        for (int i = 0; i < 70; i++) ears[i % 2].Connection.Send(Body(i % 2, i));
        for (int i = 0; i < 70; i++) Assert.Equal(Body(i % 2, i), ears[i % 2].Next());

        server.Stop();
        // There is no waiting here: when Stop returns, both sessions must have had their last
        // callback.
        Assert.Equal([RecordingHandler.Ended, RecordingHandler.Ended], served.Select(echo => echo.Events));
        Assert.Equal(0, table.Count);
    }

    /// <summary>
    /// The cases are a visitor who sends nothing and ends, a length of int.MaxValue, a length of
    /// -1, and a fitting length whose four bytes are no encrypted key.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("FFFFFF7F")]
    [InlineData("FFFFFFFF")]
    [InlineData("0400000001020304")]
    public void A_visitor_who_fails_the_key_exchange_is_dropped_and_the_next_is_served(string hex)
    {
        Start(udp: false);
        using var visitor = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveTimeout = 5000 };
        visitor.Connect(server.EndPoint);

        visitor.Send(Convert.FromHexString(hex));
        if (hex == "") visitor.Shutdown(SocketShutdown.Send);

        // Zero bytes mean that the server has closed the connection. If it kept the visitor, the
        // receive timeout would throw.
        Assert.Equal(0, visitor.Receive(new byte[1]));
        Connect(udp: false);
        Until(() => table.Count == 1);
        // The failed visitor must not have been given a handler.
        Assert.Single(served);
    }

    [Fact]
    public void Stopping_the_server_also_ends_a_running_key_exchange()
    {
        Start(udp: false);
        using var visitor = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveTimeout = 5000 };
        visitor.Connect(server.EndPoint);
        // This client is served after the visitor has connected, so the visitor's key exchange is
        // under way when the server stops.
        Connect(udp: false);

        server.Stop();

        // This is well before the timeout of the key exchange.
        Assert.True(visitor.Poll(TimeSpan.FromSeconds(5), SelectMode.SelectRead));
    }

    [Fact]
    public void A_taken_port_and_a_public_key_are_refused()
    {
        Start(udp: false);
        // Creating a server on a taken port succeeds; only starting it fails. A public key, in
        // contrast, is refused on creation.
        var second = TCPServer.Create<Echo>(IPAddress.Loopback, server.EndPoint.Port, PrivateKey);

        Assert.True(NetHelper.PortInUse(server.EndPoint.Port));
        Assert.Throws<SocketException>(second.Start);
        Assert.False(second.Running);
        Assert.StartsWith("RasKey error", Assert.Throws<ArgumentException>(() => TCPServer.Create<Echo>(0, PublicKey)).Message);
    }

    [Fact]
    public void A_reset_marker_ends_only_its_senders_session_and_invalid_data_ends_none()
    {
        Start(udp: true);
        var bystander = Connect(udp: true);
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Connect(server.EndPoint);
        void Offer(byte[] message)
        {
            // A new Kcp for each message starts its numbering at zero again, as a new visitor
            // would.
            var kcp = new Kcp(10086, datagram => socket.Send(datagram));
            kcp.Send(message);
            kcp.Flush(0);
        }

        // First come bytes that are no Kcp packet, then a proper packet with a useless key offer.
        // Only the third message is a real offer and opens the second session.
        socket.Send(RandomBytes(100));
        Offer(RandomBytes(256));
        Offer(AesKeyIV.Offer(PublicKey, out _));
        Until(() => table.Count == 2);
        socket.Send(new byte[4]);

        // The bystander connected first, so the last handler belongs to the raw socket.
        served.Last().Await(RecordingHandler.Ended);
        bystander.Connection.Send([7]);
        Assert.Equal([7], bystander.Next());
    }

    [Fact]
    public void A_handler_that_fails_at_once_ends_only_its_own_session()
    {
        Start(udp: true);
        var faulty = new Faulty();
        table.H(connect => connect(faulty));
        // Connect would wait for an opening that may not come, so the client is only started.
        Begin(new RecordingHandler(), udp: true);
        faulty.Await("initialize disconnected close");

        table.H(connect => connect(new Echo()));
        var next = Connect(udp: true);
        next.Connection.Send([7]);
        Assert.Equal([7], next.Next());
    }

    [Fact]
    public void Kcp_writes_the_published_header()
    {
        string sent = "";
        var kcp = new Kcp(10086, datagram => sent = Convert.ToHexString(datagram));

        kcp.Send([0xAB]);
        kcp.Flush(now: 5);

        // Numbers are written lowest byte first: 10086 is 0x2766 and becomes 66270000. The time 5
        // and the length 1 can be found in the same way.
        Assert.Equal("66270000 51 00 2000 05000000 00000000 00000000 01000000 AB".Replace(" ", ""), sent);
    }

    [Fact]
    public void Kcp_keeps_the_stream_intact_despite_lost_duplicated_and_reordered_packets()
    {
        var random = new Random(1);
        var line = new PriorityQueue<(int To, byte[] Bytes), long>();
        long time = 0;
        Kcp End(int to) => new(10086, datagram =>
        {
            // Zero, one or two copies are sent, so about a third of the packets are lost and a
            // third doubled. The random delay of 10 to 119 ms lets later packets overtake earlier
            // ones.
            for (int copies = random.Next(3); copies > 0; copies--)
                line.Enqueue((to, datagram.ToArray()), time + random.Next(10, 120));
        });
        Kcp[] ends = [End(to: 1), End(to: 0)];
        byte[] stream = RandomBytes(300_000);
        List<byte> arrived = [];
        ends[0].Send(stream);

        // The loop runs until everything is acknowledged, at most for an hour of simulated time in
        // steps of 10 ms.
        for (; ends[0].WaitSnd > 0 && time < 3_600_000; time += 10)
        {
            // The clock overflows after a second.
            uint now = (uint)(time - 1000);
            // Packets that are due go in before the update, so that it can react to them. Even
            // duplicates and late packets must be accepted as valid.
            while (line.TryPeek(out var datagram, out long due) && due <= time)
                Assert.True(ends[datagram.To].Input(line.Dequeue().Bytes, now));
            foreach (var end in ends) end.Update(now);
            while (ends[1].Receive() is { } piece) arrived.AddRange(piece);
        }

        Assert.True(stream.SequenceEqual(arrived));
        // This tells a finished transfer from one that ran into the time limit.
        Assert.Equal(0, ends[0].WaitSnd);
    }

    void Start(bool udp)
    {
        table = udp ? new UDPServerHandler() : new TCPServerHandler();
        table.H(connect =>
        {
            var echo = new Echo();
            // The handler is stored before its session begins, so a test that sees the session can
            // also find the handler.
            served.Enqueue(echo);
            return connect(echo);
        });
        server = udp
            ? UDPServer.Create(table, IPAddress.Loopback, 0, PrivateKey)
            : TCPServer.Create(table, IPAddress.Loopback, 0, PrivateKey);
        server.Start();
        // This is registered before any client, so the server stops first and the clients then
        // close connections that have already ended.
        Finally(server.Stop);
    }

    RecordingHandler Connect(bool udp)
    {
        var ear = new RecordingHandler();
        Begin(ear, udp);
        ear.Await(RecordingHandler.Opened);
        return ear;
    }

    void Begin(RecordingHandler ear, bool udp)
    {
        NetClient client = udp ? UDPClient.Create(ear) : TCPClient.Create(ear);
        Finally(client.Close);
        client.Connect("127.0.0.1", server.EndPoint.Port, PublicKey, timeout: 30);
    }
}
