using System.Net;
using System.Net.Sockets;
using Net.Common;
using Net.Tcp.Server;

namespace Client.Tests;

public class GameServerTests
{
    [Fact]
    public void A_message_makes_a_round_trip_and_a_disconnect_fires_an_event() => Modules.Run(() =>
    {
        Crypto.Rsa.Key(out string keys, out string publicKey);
        var server = TCPServer.Create<Echo>(IPAddress.Loopback, 0, keys);
        server.SetPack(new SkelnPack());
        server.Start();
        int port = server.EndPoint.Port;
        Entrance.SetEntranceInfo(EntranceKey.rsaPK, publicKey);
        PType.RegisterAll();
        GameServer.Init();
        List<string> heard = [];
        MessageMgr.RegisterMsg<AuthAck>(this, answer => heard.Add(answer.accessToken));
        EventMgr.RegisterEvent(TEventType.GatewayDisconnect, (SocketError code) => heard.Add($"{code}"), this);

        MessageMgr.Send(new GMReq(), _ => heard.Add("a callback of the connection before"));
        MessageMgr.ConnectGate("127.0.0.1", port, code => heard.Add($"{code}"));
        Stage.Until(() => heard.Count == 1);
        MessageMgr.Send(new GMAck());
        MessageMgr.Send(new AuthAck { accessToken = "echo" });
        Stage.Until(() => heard.Count >= 2);
        server.Stop();
        Stage.Until(() => heard.Count >= 3);
        NetMgr.DestroyConnectorAll();

        Assert.Equal(["Success", "echo", "Disconnecting"], heard);
        Assert.False(GameServer.IsConnected);
        Assert.Equal($"127.0.0.1:{port}", GameServer.SocketAddress);
    });

    sealed class Echo : IHandlerMessage
    {
        IConnection? connection;

        public void HandleInitialize(IConnection conn) => connection = conn;
        public void Handle(byte[] message) => connection?.Send(message);
        public void HandleConnected(bool success) { }
        public void HandleDisconnected() { }
        public void HandleClose() { }
    }
}
