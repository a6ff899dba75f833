namespace Testing;

public sealed class PushSwitchTests
{
    [Fact]
    public void Changed_push_settings_are_sent_to_the_server_once_and_saved_there() => Play.AtStage(6, game =>
    {
        Open(game);
        game.Click("Content/Attacked/Switch");
        game.Click("Content/Gather/Switch");
        game.Click("Content/Gather/Switch");
        game.Click("Root/Title/CloseBtn");
        game.Seconds(1);

        Open(game);
        game.Click("Content/Rally/Switch");
        game.Click("Content/Rally/Switch");
        game.Click("Root/Title/CloseBtn");
        game.Seconds(1);
        var told = Assert.Single(game.Recorder.All<MessagePushSwitchReq>()).state!.funcSwitch;
        Assert.Equal([(int)EPushType.ATTACKED_PERSONAL, (int)EPushType.ATTACKED_UNION],
            told.Where(push => !push.Value).Select(push => push.Key).Order());

        // The server's settings win, even if the settings file is lost.
        File.Delete(LSetting.I.GetSettingSavePath("Setting"));
        game.Restart();
        Open(game);
        Assert.False(game.Node("Content/Attacked/Switch").Get<Toggle>().On);
        Assert.True(game.Node("Content/Gather/Switch").Get<Toggle>().On);

        // Closing the game while the window is open must still save the change.
        game.Click("Content/Gather/Switch");
        game.Restart();
        Open(game);
        Assert.False(game.Node("Content/Gather/Switch").Get<Toggle>().On);
    });

    static void Open(PlayDriver game)
    {
        PopupManager.I.ShowPanel<UIMessagePushSwitch>();
        game.Within(2, () => game.IsShown("Content/Attacked/Switch"));
        game.Seconds(.5f);
    }
}
