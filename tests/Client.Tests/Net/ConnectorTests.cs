/*
 * Runs NetConnector against a local server and checks what reaches the game, and in which frame.
 * Connect prepares the static message queue and starts an attempt; Hear then runs frames until
 * enough has arrived. Connection results, disconnects and message names all go into one list, so
 * their order is checked too. The list grows through a test, so each Hear names everything since
 * the beginning.
 */
using System.Net;

namespace Client.Tests;

public class ConnectorTests
{
    readonly List<string> heard = [];

    [Fact]
    public void A_request_is_answered_and_a_disconnect_is_reported_in_a_later_frame() => Stage.Run(() =>
    {
        using var entrance = new EntranceFixture();
        var connector = Connect(entrance);
        Assert.True(connector.IsConnecting || connector.IsConnected);
        Hear("Success");

        Assert.True(connector.SendToServerRaw(PType.MsgName2ID(nameof(ServersReq))));
        Hear("Success", nameof(ServersAck));
        Assert.True(connector.IsConnectedByTest);

        connector.DisconnectFromServer();
        // Still two entries: the disconnect takes effect at once, but its callback waits for a
        // later frame.
        Assert.Equal(2, heard.Count);
        Assert.False(connector.IsConnectedByTest);
        Assert.False(connector.SendToServerRaw(1));
        Hear("Success", nameof(ServersAck), "Disconnecting");
    });

    [Fact]
    public void Messages_received_before_a_disconnect_are_still_delivered() => Stage.Run(() =>
    {
        using var entrance = new EntranceFixture();
        entrance.Server.World.Script.CutAfter<ServersAck>();
        var connector = Connect(entrance);
        Hear("Success");

        connector.SendToServerRaw(PType.MsgName2ID(nameof(ServersReq)));
        // The connection is gone before Hear adds its listener again, so the answer has to survive
        // in the queue and still come ahead of the disconnect.
        Stage.Until(() => !connector.IsConnected);

        Hear("Success", nameof(ServersAck), "Disconnecting");
    });

    [Fact]
    public void A_wrong_key_makes_the_attempt_fail_with_a_result() => Stage.Run(() =>
    {
        using var entrance = new EntranceFixture();
        // A well-formed key of another pair lets the attempt start, so the failure only comes
        // after some frames.
        Crypto.Rsa.Key(out _, out string otherKey);

        var connector = Connect(entrance, otherKey);

        Hear("NotConnected");
        Assert.False(connector.IsConnecting);
        Assert.NotEmpty(Stage.TakeErrors());
    });

    [Fact]
    public void An_attempt_that_cannot_start_reports_it_before_returning() => Stage.Run(() =>
    {
        using var entrance = new EntranceFixture();

        // Text that can't be read as a key fails inside ConnectToServer, so the result is there
        // before any frame has run.
        var connector = Connect(entrance, key: "no key");

        Assert.Equal(["NotConnected"], heard);
        Assert.False(connector.IsConnecting);
    });

    [Theory]
    [InlineData("localhost", "Success")]
    [InlineData("nowhere.invalid", "NotConnected")]
    public void Looking_up_a_host_name_doesnt_block_the_game(string name, string result) => Stage.Run(() =>
    {
        using var entrance = new EntranceFixture();

        var connector = Connect(entrance, host: name);
        // Even for a name that can't be resolved, the call returns with the attempt still open.
        Assert.Empty(heard);
        Assert.True(connector.IsConnecting);

        Hear(result);
        Assert.False(connector.IsConnecting);
        connector.DisconnectFromServer();
    });

    [Fact]
    public void A_frame_hands_out_at_most_fifty_messages_and_a_failing_listener_hides_none() => Stage.Run(() =>
    {
        List<uint> taken = [];
        NetMsgMgr.ClearMsgQueue();
        NetMsgMgr.RemoveListener("HotMsgListener");
        // Returning true consumes a message, so the odd ids stop here. The even ones go on to the
        // next listener, and so must 60, whose exception may not swallow it.
        NetMsgMgr.AddListener("failing", data => data.MsgID == 60 ? throw new InvalidOperationException() : data.MsgID % 2 == 1);
        NetMsgMgr.AddListener("last", data =>
        {
            taken.Add(data.MsgID);
            return true;
        });
        for (uint id = 0; id < 120; id++) NetMsgMgr.AddMsg(NetMsgData.FromByte(NetMsgData.MakeByte(id, [])));

        NetMsgMgr.Update();
        // With 120 queued and at most 50 handed out, at least 70 remain; 119 is the limit if the
        // frame stopped after one.
        Assert.InRange(NetMsgMgr.GetMsgQueueSize(), 70, 119);
        while (NetMsgMgr.GetMsgQueueSize() > 0) NetMsgMgr.Update();
        NetMsgMgr.RemoveListener("failing");
        NetMsgMgr.RemoveListener("last");

        Assert.Equal(Enumerable.Range(0, 60).Select(half => (uint)half * 2), taken);
        Assert.Single(Stage.TakeErrors());
    });

    NetConnector Connect(EntranceFixture entrance, string? key = null, string host = "127.0.0.1")
    {
        var addresses = entrance.Server.World.Addresses;
        Entrance.SetEntranceInfo(EntranceKey.rsaPK, key ?? addresses.PublicKey);
        // Queue and listeners are static. Leftover messages would be heard as this test's own, and
        // another listener could consume them first.
        NetMsgMgr.ClearMsgQueue();
        NetMsgMgr.RemoveListener("HotMsgListener");

        var connector = NetConnector.Create("test");
        connector.RegisterConnectResult(code => heard.Add($"{code}"));
        connector.RegisterDisconnected(code => heard.Add($"{code}"));
        connector.ConnectToServer(host, IPEndPoint.Parse(addresses.Gate).Port);
        return connector;
    }

    /// <summary>Runs the network's share of the frames until as many results and messages as expected have arrived.</summary>
    void Hear(params string[] expected)
    {
        NetMsgMgr.AddListener("test", data =>
        {
            heard.Add(Messages.FromBody(data.Body).GetType().Name);
            return true;
        });
        Stage.Until(() =>
        {
            NetMgr.Update();
            ThreadMgr.FixedUpdate();
            // Comparing with >= lets a surplus entry end the wait and fail the comparison below,
            // where == could wait on past it.
            return heard.Count >= expected.Length;
        });
        NetMsgMgr.RemoveListener("test");
        Assert.Equal(expected, heard);
    }
}
