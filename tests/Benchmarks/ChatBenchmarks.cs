using BenchmarkDotNet.Attributes;
using Client.Tests;
using Logic;
using Plorn.Chat;
using Testing;

namespace Benchmarks;

/// <summary>
/// The chat's share of an idle frame, and the cost of a message in a channel of thousands. The baseline adds the message to a plain list.
/// </summary>
public class ChatBenchmarks : InterfaceBenchmarks
{
    const string World = "reserved|world|1@muc.chat.localhost";

    readonly List<ChatMessage> bare = [];
    ScriptedPeer peer = null!;
    int said;

    [Benchmark(Baseline = true)]
    public void BareList() => bare.Add(NewLine());

    [Benchmark]
    public void LineAmongThousands() => LChatMessageMgr.I.OnReceiveMessage(NewLine());

    [Benchmark]
    public void IdleFrame() => LChat.I.Update();

    public override void Close()
    {
        GameState.SessionManagers.LogOut();
        peer.Dispose();
        base.Close();
    }

    protected override void Prepare()
    {
        peer = new ScriptedPeer();
        LSocial.Init();
        LChat.I.Login(peer.Account);
        while (!LChat.I.IsOnline)
        {
            Stage.Step();
            Thread.Sleep(1);
        }

        for (int i = 0; i < 5000; i++) LChatMessageMgr.I.OnReceiveMessage(NewLine());
    }

    ChatMessage NewLine() => new()
    {
        from = World,
        timeStamp = ++said,
        messageType = MsgType.PeerToGroup,
        payload = PayloadHelper.CreatePayload(
            PayloadHelper.CreateTextPayloadValue("Two more draws, then bed."), $"{{\"playerID\":2,\"uniqueMessageID\":\"2_{said}\"}}"),
    };
}
