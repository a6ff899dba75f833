using System.Net;
using System.Security.Cryptography;
using Crypto;
using Helper;
using Net.Common;
using Net.Tcp.Server;
using Skeln;

namespace LocalServer;

/// <summary>The game's socket. It decodes on the connections' threads and queues each request for the world's loop.</summary>
sealed class Gateway : IDisposable
{
    /// <summary>How many connections may play no character. Each takes a thread, so the next one takes the place of the oldest.</summary>
    const int MostStrangers = 100;

    readonly TCPServer server;

    /// <summary>The oldest first.</summary>
    readonly List<Visitor> visitors = [];

    /// <summary>Takes any free port when the wanted one is 0 or taken.</summary>
    public Gateway(World world, int wantedPort, string privateKey)
    {
        using var rsa = RSA.Create();
        rsa.fromXmlString(privateKey);
        PublicKey = rsa.toXmlString(includePrivateParameters: false);
        server = NetHelper.OpenAt(wantedPort, port => Listen(world, port, privateKey));
    }

    public int Port => server.EndPoint.Port;
    public string PublicKey { get; }

    public void Dispose() => server.Stop();

    TCPServer Listen(World world, int port, string privateKey)
    {
        var welcome = new TCPServerHandler().H(connect => connect(new Visitor(this, world)));
        var opened = TCPServer.Create(welcome, IPAddress.Loopback, port, privateKey);
        opened.SetPack(new SkelnPack());
        opened.Start();
        return opened;
    }

    void Admit(Visitor visitor)
    {
        lock (visitors)
        {
            visitors.Add(visitor);
            var strangers = visitors.Where(other => other.IsStranger);
            if (strangers.Count() <= MostStrangers) return;

            var oldest = strangers.First();
            visitors.Remove(oldest);
            oldest.SendAway();
        }
    }

    void Forget(Visitor visitor)
    {
        lock (visitors) visitors.Remove(visitor);
    }

    sealed class Visitor(Gateway gateway, World world) : IHandlerMessage
    {
        /// <summary>In bytes. The client's longest are a hundredth of it.</summary>
        const int longestRequest = 1 << 20;

        readonly CodedInputStream reader = new([]);
        readonly Inbox inbox = new(world);
        Session session = null!;

        public bool IsStranger => session.Player == null;

        /// <summary>Queued like all that changes a session: this is called on the thread of another connection.</summary>
        public void SendAway() => world.Post(session.Close);

        public void HandleInitialize(IConnection conn)
        {
            session = new Session(world, conn.Send, conn.Close);
            gateway.Admit(this);
        }

        public void HandleConnected(bool success) => Log.Info("Local server: a client has connected.");

        /// <summary>What can't be decoded throws, and that ends the connection.</summary>
        public void Handle(byte[] message)
        {
            if (message.Length > longestRequest)
                throw new InvalidDataException("The client sent a request of excessive length.");

            var request = Messages.FromBody(message, reader);
            inbox.Post(() => world.Handle(session, request));
        }

        public void HandleDisconnected() => Log.Info("Local server: a client has gone.");

        public void HandleClose()
        {
            gateway.Forget(this);
            world.Post(session.Close);
        }
    }
}
