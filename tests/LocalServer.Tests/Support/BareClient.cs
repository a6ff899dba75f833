/*
 * Connects to the server as a client would: it asks the entrance address for the gate and a sign,
 * opens a TCP connection with them and exchanges messages. Incoming messages are put into a queue
 * by the connection's callbacks, and Next takes them out on the test's side. All waiting goes
 * through Until, which also steps a server that has no thread of its own. The constructor returns
 * only once a connection exists, so sending may start right after it.
 */
using System.Collections.Concurrent;
using System.Text.Json;
using cspb;
using Net.Common;
using Net.Tcp.Client;
using ProtoBuf;
using Skeln;

namespace LocalServer.Tests;

/// <summary>Speaks the real protocol over a real socket, without a game behind it.</summary>
sealed class BareClient : IHandlerMessage, IDisposable
{
    /// <summary>
    /// The queue and the volatile fields are filled by the client's callbacks, which may run on
    /// another thread than the one waiting in Until.
    /// </summary>
    readonly ConcurrentQueue<IMessage> received = [];
    readonly CodedOutputStream writer = new();
    readonly Action stepServer;
    readonly TCPClient client;
    volatile IConnection? connection;
    volatile bool closed;

    /// <param name="stepServer">Called while waiting, for a server that has no thread of its own.</param>
    public BareClient(string entranceUrl, Action? stepServer = null)
    {
        PType.RegisterAll();
        this.stepServer = stepServer ?? (() => { });

        using var http = new HttpClient();
        // Runs in the background because a server driven by stepServer can only answer while Until
        // is stepping it. Blocking on the reply here would wait forever.
        var reply = Task.Run(() => http.GetStringAsync(entranceUrl));
        Until(() => reply.IsCompleted);
        var entrance = JsonDocument.Parse(reply.Result).RootElement;
        string[] gate = $"{entrance.GetProperty("gate_addr")}".Split(':');

        client = TCPClient.Create(this);
        client.SetPack(new SkelnPack());
        client.Connect(gate[0], int.Parse(gate[1]), $"{entrance.GetProperty("sign")}", timeout: 30);
        Until(() => connection != null);
    }

    public bool IsClosed => closed;

    public void Send(IMessage request) => SendBody(request.ToBody(writer));

    public void SendBody(ReadOnlySpan<byte> body) => connection!.Send(body);

    /// <summary>Waits for the next message of this class, and drops those before it.</summary>
    public T Next<T>() where T : IMessage
    {
        IMessage? next = null;
        // One message is taken per round, and those of other classes are lost. Messages must
        // therefore be awaited in the order in which they arrive.
        Until(() => received.TryDequeue(out next) && next is T);
        return (T)next!;
    }

    /// <summary>
    /// The cast picks the overload below; without it this method would call itself.
    /// </summary>
    public T Ask<T>(IRequest<T> request) where T : IMessage => Ask<T>((IMessage)request);

    /// <summary>For requests whose answer has another name.</summary>
    public T Ask<T>(IMessage request) where T : IMessage
    {
        // The queue is not emptied first, so an older T still waiting in it would be taken for the
        // answer.
        Send(request);
        return Next<T>();
    }

    /// <summary>Logs in with the device's first character, and creates it if there is none.</summary>
    public LoginAck LogIn(string device, string? name = null)
    {
        var auth = Ask(new AuthReq { userType = AuthFeature.Anonymous, userName = device });
        // Both requests are answered by a LoginAck. The name counts only for a new character;
        // without one, account 7 would get monkey_7.
        return Ask<LoginAck>(auth.characters is [var known, ..]
            ? new CharacterLoginReq { accountID = auth.accountID, accessToken = auth.accessToken, playerID = known.playerID }
            : new CharacterCreateReq
            {
                accountID = auth.accountID,
                accessToken = auth.accessToken,
                serverID = auth.recommandServer,
                name = name ?? $"monkey_{auth.accountID}",
            });
    }

    public void Until(Func<bool> condition)
    {
        // The condition is tested before the time limit and before the first step, so one that
        // already holds returns at once. It runs once per round and may have side effects, as in
        // Next. RealTimeout is in seconds.
        for (long end = Environment.TickCount64 + (long)(1000 * Stage.RealTimeout); !condition(); Thread.Sleep(1))
        {
            Assert.True(Environment.TickCount64 < end, "Timed out.");
            stepServer();
        }
    }

    public void Dispose() => client.Close();

    void IHandlerMessage.HandleInitialize(IConnection conn) => connection = conn;
    void IHandlerMessage.HandleConnected(bool success) => closed = !success;
    /// <summary>
    /// Messages are decoded on arrival, so the queue holds finished objects.
    /// </summary>
    void IHandlerMessage.Handle(byte[] message) => received.Enqueue(Messages.FromBody(message));
    void IHandlerMessage.HandleDisconnected() => closed = true;
    void IHandlerMessage.HandleClose() => closed = true;
}
