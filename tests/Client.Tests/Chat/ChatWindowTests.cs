using Logic;
using UI;

namespace Testing.Chat;

public sealed class ChatWindowTests
{
    const string Home = "animation/middle_left/", Talk = "animation/middle/normalChatCanvas";

    [Fact]
    public void The_alliances_talk_makes_room_for_all_that_the_alliance_offers() => RunInAlliance(stage =>
    {
        float top = stage.PlaceOf(Home + "bg/AllianceBtnPanel/NoticeBtn").Y;

        stage.Click(Home + "bg/Button_flex");
        stage.Frames();
        Assert.False(stage.IsShown(Home + "bg/Menu_flex"));
        Assert.True(stage.PlaceOf(Home + "bg/AllianceBtnPanel/NoticeBtn").Y > top);

        stage.Click(Home + "bg/Top/ListBtn/Btn");
        stage.Frames();
        Assert.True(stage.IsShown(Home + "BtnList/ExitBtn"));
        Assert.False(stage.IsShown("animation/middle"));
    });

    [Fact]
    public void Tour() => RunInAlliance(stage =>
    {
        Testing.Tour.Add("alliance-home");
        stage.Click(Home + "bg/AllianceBtnPanel/NoticeBtn");
        stage.Settle();
        Testing.Tour.Add("alliance-notice");
        stage.Click(Home + "bg/Top/ListBtn/Btn");
        stage.Settle();
        Testing.Tour.Add("alliance-menu");
    }, window: true);

    static void RunInAlliance(Action<WindowStage> test, bool window = false) => WindowStage.Run(stage =>
    {
        LPlayer.I.PlayerID = 1;
        LPlayer.I.UnionID = 1001;
        stage.OpenWindow<UIChat>(new UIChatData { CurrChatTab = ChatTabs.Alliance });
        test(stage);
    }, window);
}
