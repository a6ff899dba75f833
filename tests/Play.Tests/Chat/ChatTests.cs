using Plorn.Chat;

namespace Testing;

/// <summary>The chat strip on the main screen, as a player uses it.</summary>
public sealed class ChatTests
{
    const string Bubble = "Root/ChatButton/Msg/Bg/lab", Button = "Root/ChatButton/Button";

    static string World => LChatRoomMgr.I.SelfWorldChatRoomID!;
    static IReadOnlyList<WrapedMessage> Lines => LChatMessageMgr.I.GetChannelRecord(World);

    [Fact]
    public void The_chat_strip_appears_after_stage_15_with_a_welcome_message() => Play.AtStage(15, game =>
    {
        game.Seconds(60);
        Assert.False(game.IsShown(Button));

        game.Player.Progress.Stage = 16;
        game.Restart();
        game.UntilHud();

        // The strip only shows the latest message, and a neighbour may write something else at the same time.
        string[] welcomes =
        [
            "A new face. Good. Mine is only paper.",
            $"Welcome, {LPlayer.I.PlayerName}. We neighbours are played by the game, but ask whatever you like.",
        ];
        game.Within(
            30, () => game.IsShown(Bubble) && Lines.Any(line => welcomes.Contains(line.rawMessage.payload?.textPayloadValue?.content)));
        Assert.NotEmpty(game.Text(Bubble));
        Tour.Add("chat-strip");
    }, window: true);

    [Fact]
    public void A_players_message_arrives_once_is_answered_and_survives_a_restart() => Play.AtStage(16, game =>
    {
        game.Within(10, () => LChatRoomMgr.I.IsRoomConnected(World));
        LChatMessageMgr.I.SendTextMessage(World, MsgType.PeerToGroup, "Hello all");
        game.Within(40, () => Lines.Count(line => !line.isSelfSend) >= 3);
        string[] heard = [.. Lines.Select(line => line.uniqueID)];

        game.Restart();
        game.Within(30, () => heard.All(id => Lines.Any(line => line.uniqueID == id)));

        Assert.Equal(Lines.Select(line => line.uniqueID).Distinct(), Lines.Select(line => line.uniqueID));
        Assert.Single(Lines, line => line.isSelfSend);
    });

    [Fact]
    public void A_tap_on_a_message_from_another_server_opens_the_cross_server_chat() => Play.AtStage(46, game =>
    {
        const string words = "Ahoy over there";
        game.Within(20, () => LChatRoomMgr.I.IsRoomConnected(LChatRoomMgr.I.SelfCrossServerChatRoomID));
        var speaker = new { playerID = 1_000_001L, uniqueMessageID = "ahoy" };
        game.Feature<ChatFeature>().Announce(LChatRoomMgr.I.SelfCrossServerChatRoomID!, ChatLine.Write(words, [], speaker));
        game.Within(10, () => game.IsShown(Bubble) && game.Text(Bubble) == words);

        game.ChooseName();
        game.Click(Button);

        game.Within(10, () => WndMgr.IsUIShow<UIChat>());
        Assert.Equal(ChatTabs.CrossServer, WndMgr.Get<UIChat>()!.CurrentTab);
    });

    [Fact]
    public void The_chat_reconnects_when_the_server_is_back() => Play.AtStage(16, game =>
    {
        game.Within(10, () => LChatRoomMgr.I.IsRoomConnected(World));

        game.StopServer();
        game.Within(30, () => !LChat.I.IsOnline);
        game.StartServer();

        game.Within(60, () => LChat.I.IsOnline && LChatRoomMgr.I.IsRoomConnected(World));
    });
}
