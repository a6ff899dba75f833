using Logic;
using Plorn.Chat;
using UI;

namespace Testing.Chat;

public sealed class ChatTests
{
    [Fact]
    public void A_newcomer_is_welcomed_in_the_strip() => Play.AtStage(16, game =>
    {
        game.Within(30, () => game.IsShown("Root/ChatButton/Msg/Bg/lab"));
        game.Seconds(1);
        Tour.Add("chat-strip");
        game.Within(1600, () => LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfWorldChatRoomID!).Count > 3);
        foreach (var l in LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfWorldChatRoomID!)) System.IO.File.AppendAllText("/tmp/lines.txt", new DateTime(l.rawMessage.timeStamp) + " " + l.uniqueID + " " + l.rawMessage.payload!.textPayloadValue!.content + "\n");
    }, window: true);

    [Fact]
    public void The_chat_connects_and_says_what_the_player_writes() => Play.AtStage(16, game =>
    {
        game.Within(10, () => LChatRoomMgr.I.IsRoomConnected(LChatRoomMgr.I.SelfWorldChatRoomID));
        string world = LChatRoomMgr.I.SelfWorldChatRoomID!;
        LChatMessageMgr.I.SendTextMessage(world, MsgType.PeerToGroup, "Hello <b>there</b>");
        game.Within(10, () => LChatMessageMgr.I.GetChannelRecord(world).Count > 0);

        Assert.Contains(LChatMessageMgr.I.GetChannelRecord(world), line => line.rawMessage.payload!.textPayloadValue!.content == "Hello there");
        Assert.Empty(LChatMessageMgr.I.GetUnAckedMessages(world));
    });
}
