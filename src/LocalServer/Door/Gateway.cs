using System.Net;
using System.Security.Cryptography;
using Crypto;
using Helper;
using Net.Common;
using Net.Tcp.Server;
using Skeln;

namespace LocalServer;

/// <summary>The game's socket. Requests are decoded on the threads of their connections and queued for the world's loop.</summary>
sealed class Gateway : IDisposable
{
    /// <summary>Maximum number of connections without a character. Each one uses a thread, so above this the oldest is closed.</summary>
    const int MaxVisitorsWithoutPlayer = 100;

    readonly TCPServer server;

    /// <summary>Oldest first.</summary>
    readonly List<Visitor> visitors = [];

    /// <summary>Uses any free port if the wanted one is 0 or taken.</summary>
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
            var strangers = visitors.Where(other => other.HasNoPlayer);
            if (strangers.Count() <= MaxVisitorsWithoutPlayer) return;

            var oldest = strangers.First();
            visitors.Remove(oldest);
            oldest.Disconnect();
        }
    }

    void Remove(Visitor visitor)
    {
        lock (visitors) visitors.Remove(visitor);
    }

    sealed class Visitor(Gateway gateway, World world) : IHandlerMessage
    {
        /// <summary>In bytes.</summary>
        const int maxRequestSize = 1 << 20;

        readonly CodedInputStream reader = new([]);
        readonly Inbox inbox = new(world);
        Session session = null!;

        public bool HasNoPlayer => session.Player == null;

        /// <summary>Queued like everything that changes a session, because this is called on the thread of another connection.</summary>
        public void Disconnect() => world.Post(session.Close);

        public void HandleInitialize(IConnection conn)
        {
            session = new Session(world, conn.Send, conn.Close);
            gateway.Admit(this);
        }

        public void HandleConnected(bool success) => Log.Info("Local server: a client has connected.");

        /// <summary>Throws if the message is too long or invalid, or if too many are pending. This closes the connection.</summary>
        public void Handle(byte[] message)
        {
            if (message.Length > maxRequestSize)
                throw new InvalidDataException("The client sent a request of excessive length.");

            var request = Messages.FromBody(message, reader);
            inbox.Post(() => world.Handle(session, request));
        }

        public void HandleDisconnected() => Log.Info("Local server: a client has disconnected.");

        public void HandleClose()
        {
            gateway.Remove(this);
            world.Post(session.Close);
        }
    }
}
