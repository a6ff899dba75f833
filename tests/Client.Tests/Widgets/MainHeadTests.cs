namespace Client.Tests;

public class MainHeadTests
{
    [Fact]
    public void A_tap_on_the_picture_or_on_its_rim_is_one_click() => WindowStage.Run(stage =>
    {
        int clicks = 0;
        var head = stage.OpenTemplate("MainCity/UIMainCityOld").FindBelow<Text>()!.SceneObject;
        while (head.Name != "Head") head = head.Parent!;
        new MainHeadWidget(head).SetClickHead(_ => clicks++);

        stage.Click("Head/Bg/Mask/Head_q5");
        Assert.Equal(1, clicks);
        stage.Seconds(1);
        stage.Click("Head/Bg");

        Assert.Equal(2, clicks);
    });
}
