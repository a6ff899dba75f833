namespace Client.Tests;

public class MainHeadTests
{
    static SceneObject OwnHead(WindowStage stage)
    {
        var head = stage.OpenTemplate("MainCity/UIMainCityOld").FindBelow<Text>()!.SceneObject;
        while (head.Name != "Head") head = head.Parent!;
        return head;
    }

    [Fact]
    public void The_lasting_card_frames_the_own_picture_at_once() => WindowStage.Run(stage =>
    {
        MonthCardMgr.I.InitData();
        var head = OwnHead(stage);
        new MainHeadWidget(head).ShowPlayer();
        var frame = head.Get<Image>("Bg/Mask/Head_q5/Frame");
        Assert.False(frame.Enabled);

        Holders.Hear(new MonthCardNtf { cards = [new() { id = 2, invalidTime = GameTime.Time / 1000 + 60 }] });

        Assert.True(frame.Enabled);
    });

    [Fact]
    public void Nobody_wears_a_strangers_face_until_his_own_is_there() => WindowStage.Run(stage =>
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
    public void A_tap_on_the_picture_or_on_its_rim_is_one_click() => WindowStage.Run(stage =>
    {
        int clicks = 0;
        new MainHeadWidget(OwnHead(stage)).SetClickHead(_ => clicks++);

        stage.Click("Head/Bg/Mask/Head_q5");
        Assert.Equal(1, clicks);
        stage.Seconds(1);
        stage.Click("Head/Bg");

        Assert.Equal(2, clicks);
    });
}
