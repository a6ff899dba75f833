namespace Client.Tests;

public class MainHeadTests
{
    static SceneObject OpenOwnAvatar(WindowStage stage)
    {
        var head = stage.OpenTemplate("MainCity/UIMainCityOld").FindBelow<Text>()!.SceneObject;
        while (head.Name != "Head") head = head.Parent!;
        return head;
    }

    [Fact]
    public void A_lasting_month_card_frames_the_players_portrait_at_once() => WindowStage.Run(stage =>
    {
        MonthCardMgr.I.InitData();
        var head = OpenOwnAvatar(stage);
        new MainHeadWidget(head).ShowPlayer();
        var frame = head.Get<Image>("Bg/Mask/Head_q5/Frame");
        Assert.False(frame.Enabled);

        TestClient.Hear(new MonthCardNtf { cards = [new() { id = 2, invalidTime = GameTime.Time / 1000 + 60 }] });

        Assert.True(frame.Enabled);
    });

    [Fact]
    public void A_portrait_stays_empty_until_its_own_picture_is_loaded() => WindowStage.Run(stage =>
    {
        var head = stage.OpenTemplate("Alliance/UI5023AllianceApprovalsList_q5").Child("Animation/Cont1/ScrollRect/Grid/ItemList/Head_q5");
        var face = head.Get<Image>("Mask/Icon");
        Assert.NotNull(face.Picture);

        var widget = new PlayerIconWidget(head);
        Assert.Null(face.Picture);

        widget.InitData(CH<CPlayerAvatar>.RawList()[^1].Id);
        stage.Settle();
        Assert.NotNull(face.Picture);
    });

    [Fact]
    public void A_tap_on_the_portrait_or_its_frame_counts_as_one_click() => WindowStage.Run(stage =>
    {
        int clicks = 0;
        new MainHeadWidget(OpenOwnAvatar(stage)).SetClickHead(_ => clicks++);

        stage.Click("Head/Bg/Mask/Head_q5");
        Assert.Equal(1, clicks);
        stage.Seconds(1);
        stage.Click("Head/Bg");

        Assert.Equal(2, clicks);
    });
}
