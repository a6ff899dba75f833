/*
 * Prepares a loaded chat window for the scrolling measurements of the base class. Prepare
 * announces one world channel, feeds 5,000 messages into the message manager, and only then opens
 * the window on that channel. It ends by storing the window's list view in the inherited list.
 */
using Common;
using cspb;
using Logic;
using Plorn.Chat;
using Skeln.UI;
using Testing;
using UI;

namespace Benchmarks;

/// <summary>The chat window with a channel of thousands of messages.</summary>
public class ChatScrollBenchmarks : ScrollBenchmarks
{
    const string World = "reserved|world|1@muc.chat.localhost";
    const int Lines = 5000;

    protected override void Prepare()
    {
        LPlayer.I.PlayerID = 1;
        LChatRoomMgr.I.Init();
        MessageMgr.Notify(typeof(ChatRoomNtf), new ChatRoomNtf { rooms = [new() { roomName = World, groupType = ChatRoomType.server }] });
        for (int i = 1; i <= Lines; i++)
        {
            // The loop number is both time stamp and unique ID, so messages are distinct and
            // arrive in order of time.
            LChatMessageMgr.I.OnReceiveMessage(new()
            {
                from = World,
                timeStamp = i,
                messageType = MsgType.PeerToGroup,
                payload = PayloadHelper.CreatePayload(PayloadHelper.CreateTextPayloadValue($"Line {i}, and some words more."),
                    $"{{\"playerID\":2,\"uniqueMessageID\":\"{i}\"}}"),
            });
        }

        var window = WndMgr.Show<UIChat>(new UIChatData { CurrChatTab = ChatTabs.World });
        while (window.IsLoading) Stage.Step();
        // Runs ten more frames after loading before the list is looked up.
        for (int i = 0; i < 10; i++) Stage.Step();
        list = window.sceneObject.Get<SkelnLoopListView>("animation/middle/chatCanvas/scroll_rect");
    }
}
