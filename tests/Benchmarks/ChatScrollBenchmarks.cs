using BenchmarkDotNet.Attributes;
using Common;
using cspb;
using Logic;
using Plorn.Chat;
using Skeln.UI;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>A frame of the open chat window: at rest, and while it scrolls through a channel of thousands.</summary>
public class ChatScrollBenchmarks : InterfaceBenchmarks
{
    const string World = "reserved|world|1@muc.chat.localhost";
    const int Lines = 5000, FramesEachWay = 1200;

    SkelnLoopListView list = null!;
    int frame;

    [Benchmark(Baseline = true)]
    public void RestingFrame() => Stage.Step();

    [Benchmark]
    public void ScrollingFrame()
    {
        list.ContainerTrans.AnchoredPosition += new Vector2(0, frame++ / FramesEachWay % 2 == 0 ? -40 : 40);
        Stage.Step();
    }

    protected override void Prepare()
    {
        LPlayer.I.PlayerID = 1;
        LChatRoomMgr.I.Init();
        MessageMgr.Notify(typeof(ChatRoomNtf), new ChatRoomNtf { rooms = [new() { roomName = World, groupType = ChatRoomType.server }] });
        for (int i = 1; i <= Lines; i++)
        {
            LChatMessageMgr.I.OnReceiveMessage(new()
            {
                from = World,
                timeStamp = i,
                messageType = MsgType.PeerToGroup,
                payload = PayloadHelper.CreatePayload(PayloadHelper.CreateTextPayloadValue($"Line {i}, and some words more."), $"{{\"playerID\":2,\"uniqueMessageID\":\"{i}\"}}"),
            });
        }

        var window = WndMgr.Show<UIChat>(new UIChatData { CurrChatTab = ChatTabs.World });
        while (window.IsLoading) Stage.Step();
        for (int i = 0; i < 10; i++) Stage.Step();
        list = window.sceneObject.Get<SkelnLoopListView>("animation/middle/chatCanvas/scroll_rect");
    }
}
