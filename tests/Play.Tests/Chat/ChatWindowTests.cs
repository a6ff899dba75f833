using Logic;
using UI;

namespace Testing.Chat;

/// <summary>The chat window, as a player meets it.</summary>
public sealed class ChatWindowTests
{
    const string Strip = "Root/ChatButton/Button", Middle = "animation/middle/";
    const string Input = Middle + "cont_input/inputRoot/row/lab_describe", Send = Middle + "cont_input/btn_send";

    static IReadOnlyList<WrapedMessage> World => LChatMessageMgr.I.GetChannelRecord(LChatRoomMgr.I.SelfWorldChatRoomID!);

    [Fact]
    public void Who_says_hello_in_World_is_answered_twice() => Play.AtStage(16, game =>
    {
        OpenChat(game);
        Tour.Add("chat-world");

        game.Type(Input, "Hello all");
        game.Click(Send);
        game.Within(40, () => World.SkipWhile(line => !line.isSelfSend).Count() >= 3);

        Assert.Equal("", game.Text(Input));
        game.Seconds(1);
        Tour.Add("chat-answered");
    }, window: true);

    /// <summary>From the strip on the main screen, and through the question for a name.</summary>
    static void OpenChat(PlayDriver game)
    {
        game.UntilHud();
        game.Within(10, () => game.IsShown(Strip) && LChatRoomMgr.I.SelfWorldChatRoomID != null);
        game.Click(Strip);
        game.Within(10, () => game.IsShown("Root/Content/FreeBtn"));

        game.Type("Root/Content/Input", "Marigold");
        game.Click("Root/Content/FreeBtn");
        game.Within(10, () => LPlayer.I.PlayerName == "Marigold");
        game.Seconds(1);
    }
}
