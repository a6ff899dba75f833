namespace Client.Tests;

/// <summary>The bubble on the main screen with the latest chat message.</summary>
public sealed class StripTests
{
    const string Bubble = "Root/ChatButton/Msg/Bg/lab", World = "reserved|world|1@muc.chat.localhost";

    [Theory]
    [InlineData("Nobody reads so many letters here", "Nobody reads so many")]
    [InlineData("[1#Annoyed][1#Cringing]twelve letters", "[1#Annoyed][1#Cringing]twelve lette")]
    [InlineData("at [-1#X:12 Y:34] now, all of you", "at [-1#X:12 Y:34] now, a")]
    [InlineData("Before the first emoji [1#Smile]", "Before the first emo")]
    [InlineData("1234567890123456789👋", "1234567890123456789")]
    public void A_long_message_is_cut_between_letters_and_emoji(string text, string shown) => WindowStage.Run(stage =>
    {
        stage.Resize(1080, 1920);
        Assert.Equal(shown, UIMainChatMsg.LimitText(text));
    });

    [Theory]
    [InlineData(MainChatMsgState.Open, true, false)]
    [InlineData(MainChatMsgState.Forever, true, true)]
    [InlineData(MainChatMsgState.Close, false, false)]
    public void The_chat_setting_decides_whether_and_how_long_messages_are_shown(MainChatMsgState state, bool atFirst, bool later) =>
        Run((stage, strip) =>
    {
        Choose(strip, state);

        Hear("Two more draws, then bed.");
        stage.Seconds(1);
        Assert.Equal(atFirst, stage.IsShown(Bubble));

        stage.Seconds(20);
        Assert.Equal(later, stage.IsShown(Bubble));

        // A message that would have stayed disappears, too.
        Choose(strip, MainChatMsgState.Open);
        stage.Seconds(21);
        Assert.False(stage.IsShown(Bubble));
    });

    [Fact]
    public void Own_messages_and_pictures_dont_open_the_bubble() => Run((stage, strip) =>
    {
        Hear("Mine", LPlayer.I.PlayerID);
        Hear(null);

        stage.Seconds(1);
        Assert.False(stage.IsShown(Bubble));
    });

    [Fact]
    public void A_click_on_a_coordinate_link_reaches_the_bubble() => Run((stage, strip) =>
    {
        bool isReached = false;
        Choose(strip, MainChatMsgState.Open);
        strip.sceneObject.Child("Root/ChatButton/Msg/Bg").OnClick(() => isReached = true);
        Hear("at [-1#512,733]");
        stage.Seconds(1);

        var line = stage.Node(Bubble).Get<SkelnRichText>();
        var link = line.BoxesOf(line.HrefInfo(1)!).First().Center;
        stage.Tap(Game.Config.GameInstance.UICamera!.WorldToScreen(line.Transform.ToWorld(new(link, 0))).XY);

        Assert.True(isReached);
    });

    static void Run(Action<WindowStage, UIMainChatMsg> test) => WindowStage.Run(stage =>
    {
        LPlayer.I.PlayerID = 1;
        test(stage, stage.OpenWindow<UIMainChatMsg>());
    });

    /// <summary>Changes the setting as the settings window does.</summary>
    static void Choose(UIMainChatMsg strip, MainChatMsgState state)
    {
        LSetting.I.Init().SetSetting(LSetting.NotifiSettingType.ChatMsg, (int)state);
        strip.ChatMsgState(state);
    }

    static void Hear(string? text, long speaker = 2)
    {
        PayloadValueBase value = text == null
            ? PayloadHelper.CreateImagePayloadValue("picture")
            : PayloadHelper.CreateTextPayloadValue(text);
        var message = new ChatMessage { from = World, payload = PayloadHelper.CreatePayload(value, $"{{\"playerID\":{speaker}}}") };
        EventMgr.FireEvent(TEventType.ChatReceiveNewMsgWithAdditionalDataReady, World, new WrapedMessage(message));
    }
}
