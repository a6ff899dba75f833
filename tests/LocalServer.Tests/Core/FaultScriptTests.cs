/*
 * Checks the faults that a test can script for messages between client and server: losing,
 * repeating, replacing, delaying or changing an answer, or cutting the connection. The fault is
 * set on Script for a message class before the request is sent. Afterwards the tests compare what
 * the client received, what the recorder noted and whether the connection held.
 */
namespace LocalServer.Tests;

public class FaultScriptTests
{
    readonly TestPlayer player = TestPlayer.Stranger(TestTables.Of());

    FaultScript Script => player.World.Script;

    [Theory]
    [InlineData("drop", "", true)]
    [InlineData("double", "ServersAck ServersAck", true)]
    [InlineData("replace", "KickoutNtf", true)]
    [InlineData("cut before", "", false)]
    [InlineData("cut after", "ServersAck", false)]
    public void A_fault_hits_the_next_answer_only(string fault, string expected, bool staysConnected)
    {
        if (fault == "drop") Script.Drop<ServersAck>();
        if (fault == "double") Script.Double<ServersAck>();
        if (fault == "replace") Script.Replace<ServersAck>(_ => new KickoutNtf());
        if (fault == "cut before") Script.CutBefore<ServersAck>();
        if (fault == "cut after") Script.CutAfter<ServersAck>();

        player.Send(new ServersReq());

        Assert.Equal((expected, staysConnected), (string.Join(' ', player.Names), player.IsConnected));
        // The recorder also notes the request. Trim removes the space left over when no answer is
        // expected.
        Assert.Equal($"ServersReq {expected}".Trim(), string.Join(' ', player.World.Recorder.Names));
        // Another client gets a normal answer, so the fault was used up by the first one.
        Assert.NotEmpty(player.Another().Ask(new ServersReq()).servers);
    }

    [Fact]
    public void A_delayed_answer_arrives_unchanged()
    {
        Script.Delay<ServersAck>(seconds: 5);
        player.Send(new ServersReq());
        // Emptying the list after the request shows that the delayed answer keeps the content it
        // had when it was made.
        player.Feature<AuthFeature>().Servers.Clear();

        player.Pass(4.9);
        Assert.Empty(player.Received);
        player.Pass(.1);
        Assert.Single(player.Got<ServersAck>().servers);
    }

    [Fact]
    public void Changing_an_answer_doesnt_change_the_servers_state()
    {
        Script.Change<ServersAck>(answer => answer.servers[0].inWhiteList = true);

        Assert.True(player.Ask(new ServersReq()).servers[0].inWhiteList);
        Assert.False(player.Ask(new ServersReq()).servers[0].inWhiteList);
    }

    [Fact]
    public void A_disconnect_before_a_request_keeps_it_from_the_feature()
    {
        Script.CutBefore<AuthReq>();

        player.Send(new AuthReq { userType = "anonymous", userName = "device" });

        Assert.False(player.IsConnected);
        // The cut is set on the request's class, so no account may have been made.
        Assert.Empty(player.World.Accounts.All);
    }
}
